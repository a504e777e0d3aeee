import { roleId } from '../ids'

/** A seeded account's role, named as in the list of friendships: the end of the phone number and the character. */
export const seededRoleId = (name: string) => roleId(`user role ${name}`)
