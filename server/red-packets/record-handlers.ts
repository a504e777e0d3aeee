/*
 * Lists the red packets that a role has given or received, page by page, and sums up those of
 * today. Two queries yield rows of the same shape, and `type` picks one of them; the list adds
 * order and limits to it, the summary wraps it as a subquery. Both therefore rely on the aliases
 * `redAmount` and `time`, and on the role's id being the first parameter.
 */
import { redPacketRows } from '@/api/operations/red-packets'
import { flag, pageRange, whole } from '../arguments'
import { dateText, startOf } from '../date-text'
import { answer } from '../handler'
import { userRoleRow } from '../roles/user-roles'

interface Row {
  id: string
  subType: number
  redAmount: number
  totalNum: number
  receiveNum: number
  /**
   * When the packet was given, or, among the received ones, when this role claimed it.
   */
  time: number
  giver: string
  receiver: string | null
  groupId: string | null
}

const packet = `redPackets.id, subType, totalNum, redPackets.userRoleId as giver, groupId,
  (select count(*) from redPacketClaims as claims where claims.redPacketId = redPackets.id) as receiveNum`
/**
 * The amount is that of the whole packet, whoever has claimed from it.
 */
const given = `
  select ${packet}, totalAmount as redAmount, createdAt as time, toUserRoleId as receiver
  from redPackets where userRoleId = ?`
/**
 * The amount is the role's own share: 4 out of a packet of 10 is listed as 4.
 */
const received = `
  select ${packet}, own.amount as redAmount, own.createdAt as time, own.userRoleId as receiver
  from redPacketClaims as own join redPackets on redPackets.id = own.redPacketId where own.userRoleId = ?`

/** 1: what the role has received, 2: what it has given. */
const isGiven = (type: unknown) => whole(type, 1) === 2
const recordOf = (type: unknown) => (isGiven(type) ? given : received)

export const records = answer(redPacketRows, {
  redPacketLogList({ type, ...page }, { database, roleId }) {
    const { pageNum, pageSize, offset } = pageRange(page)
    // One row more than the page holds is read, to learn whether another page follows. With a
    // `pageSize` of 2, a third row sets `hasMore` and is cut off.
    const rows = database.all<Row>(
      `${recordOf(type)} order by time desc, redPackets.id limit ? offset ?`,
      roleId,
      pageSize + 1,
      offset,
    )
    /** Also one that has been dissolved since. */
    const groupName = (id: string | null) =>
      database.one<{ groupName: string }>('select groupName from roleGroups where id = ?', id)?.groupName ?? ''
    const named = (userRoleId: string | null) => {
      const { name = '', pid = '' } = (userRoleId && userRoleRow(database, userRoleId)) || {}
      return { name, pid }
    }
    return {
      dataList: rows.slice(0, pageSize).map(({ time, giver, receiver, groupId, ...row }) => {
        // A packet that a group shares has no receiver of its own.
        const to = receiver ? named(receiver) : { name: groupName(groupId), pid: '' }
        const from = isGiven(type) ? { name: '', pid: '' } : named(giver)
        return {
          ...row,
          optTime: dateText(time),
          roleName: to.name,
          pid: to.pid,
          toRoleName: from.name,
          toPid: from.pid,
        }
      }),
      pageNum,
      hasMore: flag(rows.length > pageSize),
    }
  },

  /** Of today. */
  redPacketLogOverview: ({ type }, { database, roleId }) =>
    database.one<{ redPacketNum: number; totalAmount: number }>(
      `select count(*) as redPacketNum, ifnull(sum(redAmount), 0) as totalAmount
       from (${recordOf(type)}) where time >= ?`,
      roleId,
      startOf('day'),
    )!,
})
