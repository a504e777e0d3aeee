import type { SqlValue } from '../database'

/** A part of a condition on posts with the values of its places. */
export type Condition = [sql: string, ...values: SqlValue[]]

/** What a role may find in the feeds: nothing private, nor anything of whom it refuses or who refuses it. */
export const forEverybody = (viewer: string): Condition => [
  `not isPrivate and posts.userRoleId not in (
     select id from userRoles where isHide
     union all select targetUserRoleId from blocks where userRoleId = ?
     union all select userRoleId from blocks where targetUserRoleId = ? and kind = 'shield')`,
  viewer,
  viewer,
]

/** What a role may find where posts are gathered: beside those all of its own account. */
export function visibleTo(viewer: string): Condition {
  const [sql, ...values] = forEverybody(viewer)
  return [
    `(posts.userRoleId in (select id from userRoles where userId = (select userId from userRoles where id = ?))
      or (${sql}))`,
    viewer,
    ...values,
  ]
}
