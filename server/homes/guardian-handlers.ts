/*
 * Answers the gift requests of a role's home: the board of its most generous givers with their
 * messages, and the gifts it has received, by kind or one by one. The ranking query sums the gift
 * log per giver and serves twice, for a page of the board and, with a limit of 1, to find out who
 * may write on it. Two of the lists are paged by the database and counted by a query of their own,
 * while the summary by kind is read whole and paged afterwards.
 */
import { giftRows } from '@/api/operations/gifts'
import type { Guardian, ReceivedGift, ReceivedGiftTotal } from '@/api/records/gift'
import { flag, pageOf, pageRange, text } from '../arguments'
import type { Database } from '../database'
import { dateText } from '../date-text'
import { checkNotShielded } from '../friends/shields'
import { isStrangerToTeen } from '../friends/teens'
import { answer, Refusal } from '../handler'

const LONGEST_MESSAGE = 43

/** Who has given a role most, the most generous first. */
const guardians = (database: Database, receiverId: string, limit: number, offset: number, viewer = '') =>
  database.all<Guardian>(
    `select giver.id || '-' || ?1 as id, giver.id as userRoleIdA, ?1 as userRoleIdB, roleHeadIcon as roleHeadIconA,
       name as roleNameA, pid as pidA, costTotal, iif(${isStrangerToTeen('?4', 'giver.id')}, '', ifnull(message, '')) as messageBoard
     from (select userRoleIdFrom as giverId, sum(worth) as costTotal, min(createdAt) as since from giftLogs
       where userRoleIdTo = ?1 and userRoleIdFrom != ?1 group by userRoleIdFrom) as given
     join userRoles as giver on giver.id = given.giverId join roles on roles.id = giver.roleId
     left join guardianMessages on guardianMessages.giverId = giver.id and receiverId = ?1
     where costTotal > 0 order by costTotal desc, since limit ?2 offset ?3`,
    receiverId,
    limit,
    offset,
    viewer,
  )

/**
 * With 21 rows in pages of 10 there are 3 pages, and more follows after pages 1 and 2 but not
 * after 3. No rows give 0 pages.
 */
const pageInfo = (total: number, pageNum: number, pageSize: number) => ({
  pageNum,
  totalNum: total,
  totalPage: Math.ceil(total / pageSize),
  hasMore: flag(total > pageNum * pageSize),
})

export const guardianBoard = answer(giftRows, {
  queryStarValueRank(args, { database, caller }) {
    const { pageNum, pageSize, offset } = pageRange(args)
    const receiverId = text(args.userRoleIdTo)
    // Has to leave out the same givers as the ranking, or the page count would not fit the list:
    // the role itself, and those whose gifts are worth nothing. As long as no worth is negative,
    // one row above 0 means a sum above 0.
    const { total } = database.one<{ total: number }>(
      `select count(distinct userRoleIdFrom) as total from giftLogs
       where userRoleIdTo = ?1 and userRoleIdFrom != ?1 and worth > 0`,
      receiverId,
    )!
    // A caller without a current role is an empty viewer. The query blanks the messages of givers
    // for whom the teen condition holds with this viewer.
    const dataList = guardians(database, receiverId, pageSize, offset, caller?.currentRoleId ?? '')
    return { dataList, ...pageInfo(total, pageNum, pageSize) }
  },

  /** The most generous giver writes it, the receiver may clear it. */
  updateMessageBoard({ id, messageBoard }, { database, roleId }) {
    // This is the id that the ranking builds from giver and receiver. Role ids are hexadecimal, so
    // the hyphen can only be the separator.
    const [giverId = '', receiverId = ''] = text(id).split('-')
    const message = text(messageBoard, LONGEST_MESSAGE)
    // The comparison comes first and spares the query for everybody but the named giver. Between
    // equal totals, the giver whose first gift is older leads.
    const isFirst = roleId === giverId && guardians(database, receiverId, 1, 0)[0]?.userRoleIdA === giverId
    // Stands before the check of the first place, so the receiver can clear, and so can a giver
    // who has been overtaken since. An empty message from a third role falls through and is
    // refused below.
    if (!message && [giverId, receiverId].includes(roleId)) {
      database.run('delete from guardianMessages where giverId = ? and receiverId = ?', giverId, receiverId)
      return
    }
    if (!isFirst) throw new Refusal('只有榜首可以留言')
    // Clearing has already returned, so a shield stops new messages but not the removal of an old
    // one.
    checkNotShielded(database, giverId, receiverId, '留言')
    // The values go in by position and must follow the order of the table's columns.
    database.run('insert or replace into guardianMessages values (?, ?, ?)', giverId, receiverId, message)
  },

  /** Every kind of gift that a role has got, the most first. */
  giftLogReceivedSummary(args, { database }) {
    const kinds = database.all<ReceivedGiftTotal>(
      `select icon, giftName, sum(giftCount) as totalGiftCount from giftLogs join gifts on gifts.id = giftId
       where userRoleIdTo = ? group by giftId order by totalGiftCount desc, giftName`,
      text(args.userRoleIdTo),
    )
    return pageOf(kinds, args)
  },

  queryRoleGiftLog(args, { database }) {
    const { pageNum, pageSize, offset } = pageRange(args)
    const receiverId = text(args.userRoleIdTo)
    // Gifts from the role to itself count here, unlike on the board.
    const { total } = database.one<{ total: number }>(
      'select count(*) as total from giftLogs where userRoleIdTo = ?',
      receiverId,
    )!
    // Gifts of the same moment are ordered by id, so that a page break between them stays in
    // place.
    const rows = database.all<ReceivedGift & { at: number }>(
      `select userRoleIdFrom as userRoleIdA, giver.roleHeadIcon as roleHeadIconA, name as roleNameA, pid as pidA,
         icon, giftName, giftCount, giftLogs.createdAt as at
       from giftLogs join gifts on gifts.id = giftId
       join userRoles as giver on giver.id = userRoleIdFrom join roles on roles.id = giver.roleId
       where userRoleIdTo = ? order by at desc, giftLogs.id limit ? offset ?`,
      receiverId,
      pageSize,
      offset,
    )
    // The raw time is taken out of each row and goes out as text under another name.
    return {
      dataList: rows.map(({ at, ...row }) => ({ ...row, createdAt: dateText(at) })),
      ...pageInfo(total, pageNum, pageSize),
    }
  },
})
