import { roleId } from '../ids'

/** A seeded account's role, named as in the list of friendships: the end of the phone number and the character. */
export const seededRoleId = (name: string) => roleId(`user role ${name}`)

/** The number under which users find a seeded role. */
export const publicId = (userRoleId: string) => String(10_000_000 + (parseInt(userRoleId.slice(0, 8), 16) % 89_999_999))
