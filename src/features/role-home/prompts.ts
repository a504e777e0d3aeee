import type { Role } from '@/api/records/role'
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

export interface RoleInfoQuestion {
  role: Pick<Role, 'id' | 'name' | 'descr' | 'headIcon'>
  /** What the face is chosen for: a `RoleChooserMode`. */
  cb?: number
}

export const roleInfo = createPrompt<RoleInfoQuestion, { headIcon: string; headIconid: string }>()
/** Shows a character of the catalogue. Answers with which face the user wants it, or nothing. */
export const openRoleInfo = (question: RoleInfoQuestion) => roleInfo.raise(question)
