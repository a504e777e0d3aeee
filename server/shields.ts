import type { Database } from './database'

/** The first role refuses the second one's messages. */
export const isShielded = (database: Database, userRoleId: string, target: string) =>
  Boolean(
    database.one(
      "select 1 from blocks where userRoleId = ? and targetUserRoleId = ? and kind = 'shield'",
      userRoleId,
      target,
    ),
  )
