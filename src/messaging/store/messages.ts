/*
 * Reads, counts and updates the signed-in user's one-to-one messages. An operation opens the
 * user's tables, builds its SQL around fixed conditions and binds the caller's values. Reads that
 * want the end of a conversation share one helper, which selects newest first and then turns the
 * rows round. The two orders and the reference check also serve group messages.
 */
import { kindsWhere } from '@/messages/kinds'
import { rowsOf } from './rows'
import { changeSteps, list, listOf, type Values } from './steps'
import type { MessageRow } from './tables'
import { IS_UNREAD, NOT_DELETED } from './unread'
import type { OpenTables } from './user-tables'

/**
 * Sequences are stored as text, where "10" would sort before "9"; the cast compares them as
 * numbers, and they decide between messages of the same second.
 */
export const TIME_ORDER = 'time, cast(sequence as integer)'
/**
 * Must stay the exact reverse of TIME_ORDER: rows read in this order and turned round have to come
 * out in that one.
 */
export const NEWEST_BY_TIME = 'time desc, cast(sequence as integer) desc'

export type Direction = 1 | -1

/**
 * Zero, an empty string and a missing time are refused alike, and the direction has to be a
 * number: "1" fails.
 */
export function checkReference(time: unknown, direction: unknown) {
  if (!time) throw new Error('指定参考的时间点')
  if (direction !== 1 && direction !== -1) throw new Error('必须指定加载更新, 或更旧的数据')
}

const quoted = (kinds: string[]) => kinds.map(kind => `'${kind}'`).join(', ')
const MARKING = quoted(kindsWhere(({ label }) => label !== null && label.until !== 'claimed'))
const MARKING_UNTIL_CLAIMED = quoted(kindsWhere(({ label }) => label?.until === 'claimed'))

/** One-to-one messages; `sid` is the role pair's conversation id. */
export function messageOperations(open: OpenTables) {
  /** The newest messages that fit the condition, oldest first. */
  async function newest(condition: string, args: unknown[], limit: number) {
    // The limit has to cut off the oldest rows, so the query runs newest first: of seconds 1 to 5
    // with limit 2 it reads 5, 4 and answers 4, 5.
    const user = open()
    const rows = await user.query<MessageRow>(
      `select * from ${user.table('message')} where ${condition} order by ${NEWEST_BY_TIME} limit ?`,
      [...(args as string[]), limit],
    )
    return rowsOf(rows.reverse())
  }

  return {
    // An insert stores a missing isRevoke as empty text, which passes "!= 1"; a null would make
    // the comparison null and drop the row.
    queryRecentnodelMessageList: ({ sid, limit = 50 }: { sid: string; limit?: number }) =>
      newest(`roleSessionId = ? and ${NOT_DELETED} and isRevoke != 1`, [sid], limit),

    /** Deleted and revoked ones included. */
    queryRecentMessageList: ({ sid, limit = 50 }: { sid: string; limit?: number }) =>
      newest('roleSessionId = ?', [sid], limit),

    /** The newest message, deleted and revoked ones included. */
    queryMessageisRevoke: ({ id }: { id: string }) => newest('roleSessionId = ?', [id], 1),

    /**
     * From a time on, later ones for 1 and earlier ones for -1, nearest first. `condition` is text of the app's own code
     * that begins with "and".
     */
    async queryMessageListBySid({
      sid,
      limit = 50,
      time = 0,
      direction = 1,
      condition = '',
    }: {
      sid: string
      limit?: number
      time?: number
      direction?: number
      condition?: string
    }) {
      const user = open()
      // A direction other than 1 reads backwards, and those rows stay newest first. No value is
      // bound for `condition`, so a placeholder in it would take the one meant for the limit.
      const [bound, order] = direction === 1 ? ['>=', TIME_ORDER] : ['<=', NEWEST_BY_TIME]
      return rowsOf(
        await user.query<MessageRow>(
          `select * from ${user.table('message')} where roleSessionId = ? and time ${bound} ? ${condition}
          order by ${order} limit ?`,
          [sid, time, limit],
        ),
      )
    },

    /** The messages next to a second, that second included: later ones for 1, earlier ones for -1. Oldest first. */
    async queryMessageListByTime({
      sid,
      limit = 50,
      time,
      direction,
    }: {
      sid: string
      limit?: number
      time: number
      direction: Direction
    }) {
      const user = open()
      checkReference(time, direction)
      if (direction === -1) return newest(`roleSessionId = ? and ${NOT_DELETED} and time <= ?`, [sid, time], limit)
      return rowsOf(
        await user.query<MessageRow>(
          `select * from ${user.table('message')} where roleSessionId = ? and ${NOT_DELETED} and time >= ?
          order by ${TIME_ORDER} limit ?`,
          [sid, time, limit],
        ),
      )
    },

    // Kinds that count until claimed drop out once the text isClaimed occurs anywhere in `extra`;
    // coalesce lets a null `extra` count as unclaimed. `minTime` itself is excluded.
    async queryUnreadGiftMessages({ conversationIds, minTime }: { conversationIds?: string[]; minTime: number }) {
      if (!conversationIds?.length) return rowsOf<MessageRow>([])
      const user = open()
      return rowsOf(
        await user.query<MessageRow>(
          `select * from ${user.table('message')}
          where roleSessionId in (${list}) and flow = 'in' and ${NOT_DELETED} and time > ?
            and (imMsgZovType in (${MARKING})
              or imMsgZovType in (${MARKING_UNTIL_CLAIMED}) and coalesce(extra, '') not like '%isClaimed%')
          order by ${NEWEST_BY_TIME}`,
          [listOf(conversationIds), minTime],
        ),
      )
    },

    async queryMessageUnreadCount({ id }: { id: string }) {
      const user = open()
      const [row] = await user.query<{ count: number }>(
        `select count(*) as count from ${user.table('message')} where roleSessionId = ? and ${IS_UNREAD}`,
        [id, user.userId],
      )
      return row?.count ?? 0
    },

    /** Later entries for the same message win. */
    async updateMessagesByRoleSessionIdAndSequence({
      ids,
      kvs,
    }: {
      ids: { conversationID: string; sequence: string | number }[]
      kvs: Values[]
    }) {
      // For conversation C and sequence 7 the range runs from "C-7-" to "C-7.": it takes in the id
      // "C-7-100-5" but not "C-70-100-5", because "0" sorts after ".".
      const user = open()
      if (ids.length !== kvs.length) throw new Error('SQL入参更新id和kv的数量不匹配')
      // A row's id begins with its conversation and sequence: "." follows "-" in the index.
      const steps = ids.flatMap(({ conversationID, sequence }, index) =>
        changeSteps(user, 'message', kvs[index]!, 'id > ? and id < ?', [
          `${conversationID}-${sequence}-`,
          `${conversationID}-${sequence}.`,
        ]),
      )
      if (steps.length) await user.batch(steps)
    },
  }
}
