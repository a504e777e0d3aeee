import { createPrompt } from '@/core/prompts/prompt'

interface TextQuestion {
  title: string
  content: string
  placeholder?: string
  maxlength?: number
  /** Whose friends can be mentioned. */
  roleId: string
}

export const textEdit = createPrompt<TextQuestion, string>()
/** Lets the user change a short text about a role. Answers nothing when it stays as it was. */
export const editText = (question: TextQuestion) => textEdit.raise(question)
