import type { Database } from '../database'
import { dateText } from '../date-text'
import { LAST_PLACE } from './ranking'

interface Pair {
  one: string
  other: string
  total: number
  count: number
}

/** Two roles may be bound by several cards, which count together. */
const pairs = (database: Database) =>
  database.all<Pair>(
    `select min(userRoleId, receiverId) as one, max(userRoleId, receiverId) as other, sum(bondValue) as total,
       count(*) as count
     from bonds join userRoles as a on a.id = userRoleId join userRoles as b on b.id = receiverId
     where not a.isHide and not b.isHide group by 1, 2 order by total desc, one, other`,
  )

/** The cards of two roles, the strongest first, with who they are. */
function cardsOf(database: Database, { one, other }: Pair) {
  const rows = database.all(
    `select bonds.id as bondRelationId, 1 as bondType, 1 as positionType, 1 as status, bonds.bondValue,
       stars as drillLevel, stars as hasDrillLevel, bonds.createdAt, bondQuality,
       items.name as bondCardName, imageUrl as bondCardImage,
       one.id as userRoleId, one.userId, one.roleHeadIcon, one.pid, oneRole.name as roleName,
       two.id as receiveUserRoleId, two.userId as receiveUserId, two.roleHeadIcon as receiveRoleHeadIcon,
       two.pid as receivePid, twoRole.name as receiveRoleName
     from bonds join items on items.id = itemId
     join userRoles as one on one.id = bonds.userRoleId join roles as oneRole on oneRole.id = one.roleId
     join userRoles as two on two.id = receiverId join roles as twoRole on twoRole.id = two.roleId
     where (bonds.userRoleId, receiverId) in (values (?1, ?2), (?2, ?1)) order by bonds.bondValue desc, bonds.id`,
    one,
    other,
  )
  return rows.map(({ createdAt, ...card }) => ({ ...card, bondTime: dateText(createdAt).slice(0, 10) }))
}

function entry(database: Database, pair: Pair, place: number) {
  const bondCardList = cardsOf(database, pair)
  return { ...bondCardList[0], bondCardList, totalBondValue: pair.total, cardIndex: 0, rankNo: place + 1 }
}

/** A page of the strongest bonds, and the strongest one of a role with how many it has. */
export function bondRanking(database: Database, userRoleId: string, offset: number, limit: number) {
  const all = pairs(database)
  const isOwn = ({ one, other }: Pair) => [one, other].includes(userRoleId)
  const place = all.findIndex(isOwn)
  const bondCount = all.filter(isOwn).reduce((sum, { count }) => sum + count, 0)
  return {
    rankDetailList: all
      .slice(0, LAST_PLACE)
      .slice(offset, offset + limit)
      .map((pair, index) => entry(database, pair, offset + index)),
    selfRankDetail: place < 0 ? { bondCount } : { ...entry(database, all[place]!, place), bondCount },
  }
}
