import type { CommonConfig, Dictionary, UserInfo } from './records/account'
import type { Planet } from './records/planet'
import type { UserRole } from './records/role'

/**
 * What the API modules need of the signed-in user, and what they write back. The stores lie above this layer and
 * connect themselves here when they are made. Every `set` merges: keys that the record lacks stay.
 */
export interface Session {
  userId(): string
  /** The current role's id, empty while there is none. */
  roleId(): string
  /** The id of the role inside the account record. */
  accountRoleId(): string
  /** The account comes in by an opening with a play. */
  hasOpening(): boolean
  /** The current planet's id, empty while there is none. */
  planetId(): string
  setUser(user: Partial<UserInfo>): void
  setUserRole(role: Partial<UserRole>): void
  setPlanet(planet: Partial<Planet>): void
  setDict(dictionary: Partial<Dictionary>): void
  setConfig(config: Partial<CommonConfig>): void
  /** Notes a newly taken role among the account's own. */
  addUserRoleId(id: string): void
}

const none = () => {}

export const session: Session = {
  userId: () => '',
  roleId: () => '',
  accountRoleId: () => '',
  hasOpening: () => true,
  planetId: () => '',
  setUser: none,
  setUserRole: none,
  setPlanet: none,
  setDict: none,
  setConfig: none,
  addUserRoleId: none,
}

export const connectSession = (live: Session) => void Object.assign(session, live)
