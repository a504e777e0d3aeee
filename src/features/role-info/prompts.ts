import type { Role } from '@/api/records/role'
import { createPrompt } from '@/core/prompts/prompt'

/** A character, with the face that the user has chosen for it: its id in the library, empty when it is the usual one. */
export type FacedRole = Pick<Role, 'id' | 'name' | 'headIcon' | 'descr'> & Partial<Role> & { headIconid?: string }

export interface RoleInfoOptions {
  role: FacedRole
  /** A `RoleChooserMode`: what the button does; below 0 there is none. */
  cb?: number
  /** Its owner keeps it to themselves: there is nothing to do with it. */
  isPrivate?: boolean
  /** For somebody's first role: nothing leads away. */
  isFirst?: boolean
}

export const roleInfo = createPrompt<RoleInfoOptions, FacedRole>()
/** Presents a character and its faces. Answers it with the chosen one when the user takes it on. */
export const showRoleInfo = (options: RoleInfoOptions) => roleInfo.raise(options)
