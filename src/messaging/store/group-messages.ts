import { SECOND, WEEK } from '@/base/durations'
import { LOCAL_GROUP_NOTICE } from '@/base/enums'
import { serviceTime } from '@/base/service-clock'
import { checkReference, NEWEST_BY_TIME, TIME_ORDER, type Direction } from './messages'
import { rowsOf } from './rows'
import type { GroupMessageRow } from './tables'
import { IS_UNREAD, NOT_DELETED } from './unread'
import type { OpenTables, UserTables } from './user-tables'

const SEQUENCE = 'cast(sequence as integer)'
/** Tips that the app itself writes into a group have the sequence of the message before them. */
const SEQUENCE_ORDER = `${SEQUENCE}, time`
const NEWEST_BY_SEQUENCE = `${SEQUENCE} desc, time desc`

const IS_NOTICE = `imMsgZovType = '${LOCAL_GROUP_NOTICE}'`

/** Deletes old messages of the groups that are cleaned by themselves; answers the number of these groups. */
export async function cleanOldGroupMessages(user: UserTables) {
  const cleaned = `from ${user.table('group')} where autoCleanMsg = 1`
  const before = Math.floor(serviceTime()) - WEEK / SECOND
  const [groups] = await user.batch([
    { sql: `select count(*) as count ${cleaned}` },
    {
      sql: `delete from ${user.table('groupmessage')} where groupid in (select id ${cleaned}) and time < ?`,
      bind: [before],
    },
  ])
  return Number(groups![0]!.count)
}

/** Group messages; `sid` is the group's id. */
export function groupMessageOperations(open: OpenTables) {
  async function read(condition: string, args: (string | number)[], order: string, limit: number) {
    const user = open()
    return user.query<GroupMessageRow>(
      `select * from ${user.table('groupmessage')} where ${condition} order by ${order} limit ?`,
      [...args, limit],
    )
  }

  const newestFirst = async (condition: string, args: (string | number)[], limit: number, order = NEWEST_BY_SEQUENCE) =>
    rowsOf(await read(condition, args, order, limit))

  async function newest(condition: string, args: (string | number)[], limit: number, order = NEWEST_BY_SEQUENCE) {
    const { items, count } = await newestFirst(condition, args, limit, order)
    return { items: items.reverse(), count }
  }

  return {
    queryRecentnodelGroupMessageList: ({ sid, limit = 50 }: { sid: string; limit?: number }) =>
      newest(`groupid = ? and ${NOT_DELETED} and isRevoke != 1`, [sid], limit, NEWEST_BY_TIME),

    /** Deleted and revoked ones included. */
    queryRecentGroupMessageList: ({ sid, limit = 50 }: { sid: string; limit?: number }) =>
      newest('groupid = ?', [sid], limit),

    /** The newest message, deleted and revoked ones included. */
    queryGroupMessageisRevoke: ({ id }: { id: string }) => newest('groupid = ?', [id], 1),

    /** `time` is a sequence: the messages after it for 1, before it for -1. Oldest first. */
    async queryGroupMessageListByTime({
      sid,
      limit = 50,
      time,
      direction,
    }: {
      sid: string
      limit?: number
      time: number | string
      direction: Direction
    }) {
      open()
      checkReference(time, direction)
      const inGroup = `groupid = ? and ${NOT_DELETED}`
      const reference = Number(time)
      if (direction === -1) return newest(`${inGroup} and ${SEQUENCE} < ?`, [sid, reference], limit)
      return rowsOf(await read(`${inGroup} and ${SEQUENCE} > ?`, [sid, reference], SEQUENCE_ORDER, limit))
    },

    /** The messages next to a second, that second included: later ones for 1, earlier ones for -1. Oldest first. */
    async queryGroupMessagesNear({
      sid,
      time,
      direction,
      limit,
    }: {
      sid: string
      time: number
      direction: Direction
      limit: number
    }) {
      checkReference(time, direction)
      const inGroup = `groupid = ? and ${NOT_DELETED}`
      if (direction === -1) return newest(`${inGroup} and time <= ?`, [sid, time], limit, NEWEST_BY_TIME)
      return rowsOf(await read(`${inGroup} and time >= ?`, [sid, time], TIME_ORDER, limit))
    },

    /** Newest first. */
    queryGroupMessageListByseq: ({ sid, seq, limit = 50 }: { sid: string; seq: number | string; limit?: number }) =>
      newestFirst(`groupid = ? and ${SEQUENCE} < ?`, [sid, Number(seq)], limit),

    /** The newest published notice. */
    querynoticetime: ({ id }: { id: string }) => newest(`groupid = ? and ${IS_NOTICE}`, [id], 1, NEWEST_BY_TIME),

    async queryGroupMessageUnreadCount({ id, lastReadTime }: { id: string; lastReadTime?: number | string }) {
      const user = open()
      const [row] = await user.query<{ count: number }>(
        `select count(*) as count from ${user.table('groupmessage')}
        where groupid = ? and ${IS_UNREAD} and time > ?`,
        [id, user.userId, Number(lastReadTime) || 0],
      )
      return row?.count ?? 0
    },

    async cleanAllGroupMessagesOlderThan7Days() {
      const user = open()
      return { cleanedGroups: await cleanOldGroupMessages(user).catch(() => 0) }
    },
  }
}
