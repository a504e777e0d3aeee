import { createPrompt } from '@/core/prompts/prompt'

interface TextQuestion {
  title: string
  content: string
  placeholder?: string
  maxlength?: number
  /** Whose friends can be mentioned. */
  roleId: string
  /** What becomes of the text. The user goes on writing when it fails. */
  save: (text: string) => Promise<unknown>
}

export const textEdit = createPrompt<TextQuestion>()
/** Lets the user change a short text about a role. */
export const editText = (question: TextQuestion) => textEdit.raise(question)
