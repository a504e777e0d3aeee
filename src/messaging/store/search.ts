import { MINUTE, SECOND } from '@/base/durations'
import { CustomMessageType as Kind } from '@/base/enums'
import { list, listOf } from './steps'
import { kindsWhere } from '@/messages/kinds'
import type { GroupMessageRow, MessageRow } from './tables'
import { chatRows, NOT_DELETED, type ChatTable } from './unread'
import type { OpenTables } from './user-tables'

/**
 * A search passes these over: the app writes their texts, with names in them, so a friend's name would find them all.
 */
const WORDLESS: number[] = [
  Kind.GIFT_MESSAGE,
  Kind.APPEARANCE_GIFT_MESSAGE,
  Kind.MATCH_QUESTION,
  Kind.CUSTOM_EXPRESSION,
  Kind.COLLECTION_INVITE_EDITOR,
  Kind.HOUSE_INVITE_VISIT,
]
const UNSAID = [...WORDLESS, ...kindsWhere(({ line }) => line !== null)].map(kind => `'${kind}'`).join(', ')

/** What somebody has said, and still stands. All columns are in the index of the texts, so that no message is read. */
const IS_SAID = `payloadText like ? escape '\\' and ${NOT_DELETED} and coalesce(isRevoke, 0) in (0, '')
  and coalesce(fromRoleType, '') != '3' and coalesce(imMsgZovType, '') not in (${UNSAID})`

/** "%" and "_" are characters like all others. */
const containing = (keyword: string) => `%${keyword.replace(/[\\%_]/g, '\\$&')}%`

/** In seconds. In every time zone midnight falls between two quarters. */
const QUARTER = (15 * MINUTE) / SECOND

/** The end of the last page: there may be more of the same second. */
export interface SearchPlace {
  time: number
  place: number
}

export interface FoundText extends SearchPlace {
  id: string
  roleSessionId: string
  payloadText: string
}

/** What a page of hits shows. */
export type FoundMessage = (MessageRow | GroupMessageRow) & SearchPlace

export function searchOperations(open: OpenTables) {
  return {
    /** In one conversation or group, newest first. */
    async searchMessages({
      table,
      id,
      keyword,
      limit,
      after = { time: Number.MAX_SAFE_INTEGER, place: 0 },
    }: {
      table: ChatTable
      id: string
      keyword: string
      limit: number
      after?: SearchPlace
    }) {
      const user = open()
      const { messages, chat } = chatRows[table]
      const rows = user.table(messages)
      return user.query<FoundMessage>(
        `select *, rowid as place from ${rows} where rowid in (
          select rowid from ${rows} where ${chat} = ? and ${IS_SAID} and time <= ? and (time < ? or rowid < ?)
          order by time desc, rowid desc limit ?)
        order by time desc, rowid desc`,
        [id, containing(keyword), after.time, after.time, after.place, limit],
      )
    },

    /** In many conversations at once, up to `limit` from each: newest first, those of a conversation together. */
    async searchConversations({ ids, keyword, limit }: { ids: string[]; keyword: string; limit: number }) {
      const user = open()
      const rows = user.table('message')
      return user.query<FoundText>(
        `select message.rowid as place, id, roleSessionId, time, payloadText
        from (${list}) as chats cross join ${rows} as message on message.rowid in (
          select rowid from ${rows} where roleSessionId = chats.value and ${IS_SAID} order by time desc limit ?)
        order by roleSessionId, time desc, message.rowid desc`,
        [listOf(ids), containing(keyword), limit],
      )
    },

    /** Times at which something was said, in order: one at least of each day that has a message. */
    async queryMessageTimes({ table, id }: { table: ChatTable; id: string }) {
      const user = open()
      const { messages, chat } = chatRows[table]
      const rows = await user.query<{ time: number }>(
        `select min(time) as time from ${user.table(messages)} where ${chat} = ? and ${NOT_DELETED}
        group by time / ${QUARTER} order by 1`,
        [id],
      )
      return rows.map(({ time }) => time)
    },
  }
}
