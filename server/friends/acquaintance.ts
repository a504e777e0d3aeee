import type { Database } from '../database'
import { areFriends } from './friends'

/** Friends, or members of one group. */
export const areAcquainted = (database: Database, one: string, other: string) =>
  areFriends(database, one, other) ||
  Boolean(
    database.one(
      `select 1 from groupMembers join groupMembers as others using (groupId) join roleGroups on id = groupId
       where groupMembers.userRoleId = ? and others.userRoleId = ? and dissolvedAt is null`,
      one,
      other,
    ),
  )
