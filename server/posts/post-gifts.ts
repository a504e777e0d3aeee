import { pageRange } from '../arguments'
import type { Database } from '../database'
import { userRoleRecordsById } from '../roles/user-roles'

const PAGE = 20

/** Who has given to a post, the most generous first, and what the viewer gave, in the star light that it brought. */
export function postGivers(database: Database, postId: string, viewer: string, page: unknown) {
  const { pageNum, pageSize, offset } = pageRange({ pageNum: page, pageSize: PAGE })
  const given = database.all<{ id: string; amount: number }>(
    `select userRoleIdFrom as id, sum(giftCount * friendship) as amount
     from giftLogs join gifts on gifts.id = giftId where postId = ? and postId != ''
     group by userRoleIdFrom order by amount desc, id`,
    postId,
  )
  const shown = given.slice(offset, offset + pageSize)
  const roles = userRoleRecordsById(
    database,
    shown.map(({ id }) => id),
  )
  return {
    rankList: {
      dataList: shown.map(({ id, amount }) => ({ userRole: roles.get(id)!, amount })),
      pageNum,
      totalNum: given.length,
      hasMore: given.length > offset + pageSize,
    },
    myAmount: given.find(({ id }) => id === viewer)?.amount ?? 0,
  }
}
