import { ownsRole } from './accounts'
import type { Database } from './database'
import type { BackEnd } from './messaging/back-end'
import { isShielded } from './shields'

/** What the messaging service may ask about accounts, roles and groups. */
export const messagingBackEnd = (database: Database): BackEnd => ({
  accountExists: userID => Boolean(database.one('select 1 from accounts where id = ?', userID)),
  roleBelongsTo: (roleID, userID) => ownsRole(database, userID, roleID),
  isBlocked: (roleID, otherRoleID) =>
    isShielded(database, roleID, otherRoleID) || isShielded(database, otherRoleID, roleID),
  isMuted: () => false,
  groupMembers: () => [],
  groupsOf: () => [],
  refusesText: () => false,
  pushOffline: () => {},
})
