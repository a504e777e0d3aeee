import type { Database } from '../database'

const follows = (database: Database, from: string, to: string) =>
  database.one('select 1 from follows where fromUserRoleId = ? and toUserRoleId = ?', from, to) ? 1 : 0

/** Of a role, since it last looked at them. */
export const countNewFans = (database: Database, userRoleId: string) =>
  database.one<{ count: number }>(
    `select count(*) as count from follows join userRoles on userRoles.id = fromUserRoleId
     where toUserRoleId = ? and seenAt is null and not isHide`,
    userRoleId,
  )!.count

/** How a role stands to the one that looks at it. */
export function followState(database: Database, viewer: string, userRoleId: string) {
  const followStatus = follows(database, viewer, userRoleId)
  const fansStatus = follows(database, userRoleId, viewer)
  return { followStatus, fansStatus, mutualFollowStatus: followStatus && fansStatus } as const
}
