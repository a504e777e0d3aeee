import { FriendApplyStatus } from '@/base/enums'
import type { Database } from '../database'
import { startOf } from '../date-text'
import { Refusal } from '../handler'
import { checkNotHidden } from '../moderation/mutes'
import { selectUserRoles } from '../roles/user-roles'
import { STRANGERS } from './matches'

const { REJECTED, IGNORED } = FriendApplyStatus

/** What an account may ask for in a day, whichever roles it plays. */
export const DAILY_MATCHES = 10

export const matchesLeft = (database: Database, userId: string) =>
  Math.max(
    0,
    DAILY_MATCHES -
      database.one<{ count: number }>(
        `select count(*) as count from randomMatches join userRoles on userRoles.id = userRoleId
         where userId = ? and matchedAt >= ?`,
        userId,
        startOf('day'),
      )!.count,
  )

/** How many labels of the role's card (?2) stand on another one. */
const COMMON = `(select count(*) from roleCards as theirs, json_each(theirs.labelIds) as label
  where theirs.userRoleId = userRoles.id
    and label.value in (select value from roleCards as own, json_each(own.labelIds) where own.userRoleId = ?2))`

/**
 * Somebody to play with whose card has some of the same labels: first whom the role has not met in this way, or longest
 * ago, then who is there now (`online` accounts). Undefined when nobody fits, which costs no match.
 */
export function drawMatch(database: Database, userId: string, userRoleId: string, online: string[]) {
  checkNotHidden(database, userRoleId)
  if (!matchesLeft(database, userId)) throw new Refusal('今日扩列匹配次数用完啦')
  const [found] = selectUserRoles(
    database,
    `where ${STRANGERS} and ${COMMON} > 0
       and not exists (select 1 from friendRequests where status in (${REJECTED}, ${IGNORED})
         and (userRoleIdFrom, userRoleIdTo) in (values (userRoles.id, ?2), (?2, userRoles.id)))
     order by (select max(matchedAt) from randomMatches where userRoleId = ?2 and matchedRoleId = userRoles.id),
       userId not in (select value from json_each(?3)), ${COMMON} * abs(random() % 100) desc
     limit 1`,
    userId,
    userRoleId,
    JSON.stringify(online),
  )
  if (found) database.insert('randomMatches', { userRoleId, matchedRoleId: found.id, matchedAt: Date.now() })
  return found
}
