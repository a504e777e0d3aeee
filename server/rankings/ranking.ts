import type { RankRow } from '@/api/records/ranking'
import type { Database } from '../database'
import { startOf } from '../date-text'
import { userRolesById, wornItems } from '../roles/user-roles'

export const RANK_PAGE = 20
/** Who stands behind it is not on the board. */
export const LAST_PLACE = 200

/** Nobody rises by what he gives to himself. */
const between = (giver: string, receiver: string) =>
  `(select userId from userRoles where id = ${giver}) <> (select userId from userRoles where id = ${receiver})`
const gifts = `giftLogs where ${between('userRoleIdFrom', 'userRoleIdTo')}`
const popularity = `select userRoleIdTo as id, worth as amount, createdAt from ${gifts}`
const likes = `select posts.userRoleId as id, 1 as amount, postLikes.createdAt
  from postLikes join posts on posts.id = postId where ${between('postLikes.userRoleId', 'posts.userRoleId')}`

const masters = 'select masterId as id, worth as amount, createdAt from masterGains'

/** Where a board's amounts come from, by `rankType`. */
const boards: Record<number, string> = {
  1: popularity,
  2: likes,
  4: `select userRoleIdFrom as id, worth as amount, createdAt from ${gifts}`,
  6: popularity,
  7: likes,
  8: masters,
}

const MONTH = 2
const EVER = 3
/** Since when amounts count. */
const beginningOf = (rankTime: number) => (rankTime === EVER ? 0 : startOf(rankTime === MONTH ? 'month' : 'week'))

interface Total {
  id: string
  amount: number
}

/** `above`: so many stand before the first of them. */
function rankRows(database: Database, totals: Total[], above = 0): RankRow[] {
  const ids = totals.map(({ id }) => id)
  const roles = userRolesById(database, ids)
  const worn = wornItems(database, ids)
  return totals.flatMap(({ id, amount }, index) => {
    const role = roles.get(id)
    if (!role) return []
    const { name: roleName, roleHeadIcon, pid } = role
    const rankNo = above + index + 1
    return { userRoleId: id, roleName, roleHeadIcon, pid, amount, itemMap: worn.get(id)!, rankNo }
  })
}

/** A whole board; `roleId` limits it to those who play one role of the catalogue. */
export function ranking(database: Database, rankType: number, rankTime: number, roleId = '') {
  const board = boards[rankType]
  if (!board) return []
  const totals = database.all<Total>(
    `select board.id, sum(amount) as amount from (${board}) as board join userRoles on userRoles.id = board.id
     where board.createdAt >= ? and ? in ('', roleId) and not isHide
     group by board.id order by amount desc, board.id limit ${LAST_PLACE}`,
    beginningOf(rankTime),
    roleId,
  )
  return rankRows(database, totals)
}

/** A role's own place, also when it is not on the board. */
export const placeAmong = (database: Database, rows: RankRow[], userRoleId: string) =>
  rows.find(row => row.userRoleId === userRoleId) ??
  rankRows(database, [{ id: userRoleId, amount: 0 }], LAST_PLACE)[0] ??
  null
