import { bondRecords, IN_FORCE, selectBonds } from '../bonds/bonds'
import type { Database } from '../database'
import { LAST_PLACE } from './ranking'

interface Tie {
  /** Of all who are bound, joined by commas. */
  roles: string
  /** Of its bonds. */
  ids: string
  total: number
  count: number
}

/** The same roles may be bound by several cards, which count together. */
const ties = (database: Database) =>
  database.all<Tie>(
    `select roles, json_group_array(id) as ids, sum(bondValue) as total, count(*) as count
     from (
       select bonds.id, bondValue, group_concat(userRoles.id order by userRoles.id) as roles, max(isHide) as isHidden
       from bonds join bondMembers on bondId = bonds.id join userRoles on userRoles.id = bondMembers.userRoleId
       where ${IN_FORCE} group by bonds.id)
     where not isHidden group by roles order by total desc, roles`,
  )

/** The cards of a tie, the strongest first. */
function entry(database: Database, { ids, total }: Tie, place: number) {
  const cards = selectBonds(
    database,
    'where bonds.id in (select value from json_each(?)) order by bonds.bondValue desc, bonds.id',
    ids,
  )
  const bondCardList = bondRecords(database, cards)
  return { ...bondCardList[0], bondCardList, totalBondValue: total, cardIndex: 0, rankNo: place + 1 }
}

/** A page of the strongest bonds, and the strongest one of a role with how many it has and what they are worth together. */
export function bondRanking(database: Database, userRoleId: string, offset: number, limit: number) {
  const all = ties(database)
  const isOwn = ({ roles }: Tie) => roles.split(',').includes(userRoleId)
  const place = all.findIndex(isOwn)
  const own = all.filter(isOwn)
  const bondCount = own.reduce((sum, { count }) => sum + count, 0)
  const totalBondValue = own.reduce((sum, { total }) => sum + total, 0)
  return {
    rankDetailList: all
      .slice(0, LAST_PLACE)
      .slice(offset, offset + limit)
      .map((tie, index) => entry(database, tie, offset + index)),
    selfRankDetail: place < 0 ? { bondCount } : { ...entry(database, all[place]!, place), bondCount, totalBondValue },
  }
}
