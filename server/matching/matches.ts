import type { MatchedRole } from '@/api/records/match'
import type { Database } from '../database'
import { dateText, startOf } from '../date-text'
import { Refusal } from '../handler'
import { labelNames } from '../roles/labels'
import { IS_PLAYED, selectUserRoles, userRole } from '../roles/user-roles'

/** A day, of those that come by themselves. */
const DAILY_OFFERS = 10

const offersToday = (database: Database, userId: string) =>
  database.one<{ count: number }>(
    `select count(*) as count from matchOffers join userRoles on userRoles.id = userRoleId
     where userId = ? and offeredAt >= ?`,
    userId,
    startOf('day'),
  )!.count

/** Roles of other accounts (?1) that a role (?2) does not know yet and that nothing keeps from talking to it. */
export const STRANGERS = `userId <> ?1 and not isHide and ${IS_PLAYED}
  and userId not in (select id from accounts where adolescentStatus = 1)
  and userRoles.id not in (select friendRoleId from friends where userRoleId = ?2 and endedAt is null)
  and userRoles.id not in (select targetUserRoleId from blocks where userRoleId = ?2)
  and userRoles.id not in (select userRoleId from blocks where targetUserRoleId = ?2)`

/** Somebody new for a role; null when there is nobody left. */
export function offerMatch(database: Database, userId: string, userRoleId: string): MatchedRole | null {
  if (offersToday(database, userId) >= DAILY_OFFERS) throw new Refusal('今天的缘分用完了，明天再来吧')
  const [found] = selectUserRoles(
    database,
    `where ${STRANGERS}
       and userRoles.id not in (select offeredRoleId from matchOffers where userRoleId = ?2)
     order by random() limit 1`,
    userId,
    userRoleId,
  )
  if (!found) return null
  database.insert('matchOffers', { userRoleId, offeredRoleId: found.id, offeredAt: Date.now() })
  const category = database.one<MatchedRole['category']>(
    `select kind.id as id1, kind.name as name1, work.id as id2, work.name as name2, work.icon as icon2
     from roles join categories as work on work.id = categoryId join categories as kind on kind.id = work.parentId
     where roles.id = ?`,
    found.roleId,
  )!
  return {
    ...userRole(database, found.id)!,
    category,
    labelNames: labelNames(database, found),
    userRoleCreatedAt: dateText(found.createdAt),
  }
}

export function acceptMatch(database: Database, userRoleId: string) {
  const accepted = database.run(
    `update matchOffers set acceptedAt = ?
     where rowid = (select rowid from matchOffers where userRoleId = ? order by offeredAt desc, rowid desc limit 1)`,
    Date.now(),
    userRoleId,
  )
  if (!accepted) throw new Refusal('这次缘分已经溜走了')
}

export const wasMatched = (database: Database, userRoleId: string, peer: string) =>
  Boolean(
    database.one(
      'select 1 from matchOffers where userRoleId = ? and offeredRoleId = ? and acceptedAt is not null',
      userRoleId,
      peer,
    ),
  )
