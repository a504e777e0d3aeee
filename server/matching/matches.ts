import type { MatchedRole } from '@/api/records/match'
import type { Database } from '../database'
import { dateText, timeOf, today } from '../date-text'
import { Refusal } from '../handler'
import { IS_PLAYED, selectUserRoles, userRole } from '../roles/user-roles'

/** Random matches a day. */
export const DAILY_MATCHES = 10

const startOfDay = () => timeOf(`${today()} 00:00:00`)

export const matchesLeft = (database: Database, userId: string) =>
  Math.max(
    0,
    DAILY_MATCHES -
      database.one<{ count: number }>(
        `select count(*) as count from matchOffers join userRoles on userRoles.id = userRoleId
         where userId = ? and offeredAt >= ?`,
        userId,
        startOfDay(),
      )!.count,
  )

/** Somebody whom the role does not know yet and who refuses nothing; null when there is nobody left. */
export function offerMatch(database: Database, userId: string, userRoleId: string): MatchedRole | null {
  if (!matchesLeft(database, userId)) throw new Refusal('今天的缘分用完了，明天再来吧')
  const [found] = selectUserRoles(
    database,
    `where userId <> ?1 and not isHide and ${IS_PLAYED}
       and userRoles.id not in (select friendRoleId from friends where userRoleId = ?2 and endedAt is null)
       and userRoles.id not in (select offeredRoleId from matchOffers where userRoleId = ?2)
       and userRoles.id not in (select targetUserRoleId from blocks where userRoleId = ?2)
       and userRoles.id not in (select userRoleId from blocks where targetUserRoleId = ?2)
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
    labelNames: found.tags.split(',').filter(Boolean),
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
