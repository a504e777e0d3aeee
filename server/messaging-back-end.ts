import { ownsRole } from './accounts'
import type { Database } from './database'
import type { BackEnd } from './messaging/back-end'

/** What the messaging service asks about accounts, roles and groups. */
export const messagingBackEnd = (database: Database, log: (line: string) => void): BackEnd => ({
  accountExists: userID => Boolean(database.one('select 1 from accounts where id = ?', userID)),
  roleBelongsTo: (roleID, userID) => ownsRole(database, userID, roleID),
  isBlocked: () => false,
  isMuted: () => false,
  groupMembers: () => [],
  groupsOf: () => [],
  refusesText: () => false,
  pushOffline: (userID, { title, description }) => log(`Push to ${userID}: ${title}: ${description}`),
})
