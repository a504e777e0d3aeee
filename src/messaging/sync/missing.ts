import type { Step } from '@/host/database'
import { conversationIdOf } from '@/messages/filing'
import { messageRowId, type ChatMessage } from '@/messages/message'
import type { ChatState } from '../client/types'
import { chatRows, IS_UNREAD, READ_SEQUENCE, SEQUENCE, unreadSteps, type ChatTable } from '../store/unread'
import type { UserTables } from '../store/user-tables'

// Which messages the device lacks, by chat: one range of sequences each. `fill.ts` brings them.

export interface Range {
  id: string
  conversationID: string
  /** The sequence of the first missing message. */
  first: number
  /** That of the message behind the last missing one. */
  before: number
}

export const rangeOf = (message: ChatMessage, first = message.sequence): Range => ({
  id: conversationIdOf(message),
  conversationID: message.conversationID,
  first,
  before: message.sequence + 1,
})

/**
 * Notes ranges. Two of one chat become one, and what lies between them is read again; one that is filled counts no
 * more.
 */
export const missingStep = (user: UserTables, ranges: Range[]): Step => ({
  sql: `insert into ${user.table('missing')} (id, conversationID, first, before, unread) select ?1, ?2, ?3, ?4, 0 where ?3 < ?4
    on conflict (id) do update set first = iif(first < before, min(first, excluded.first), excluded.first), before = max(before, excluded.before)`,
  many: ranges.map(({ id, conversationID, first, before }) => [id, conversationID, first, before]),
})

/**
 * When the service can only guess what the device has: the chats whose last message is missing here, each from behind
 * the newest message that is stored. What the user has cleared stays away.
 */
export async function findLacking(user: UserTables, name: ChatTable, chats: ChatState[]) {
  const { messages, chat } = chatRows[name]
  const [table, rows] = [user.table(name), user.table(messages)]
  const newest = `select ${SEQUENCE} + 1 from ${rows} where ${chat} = given.id and flow = 'in'
    order by time desc, ${SEQUENCE} desc limit 1`
  const states = chats.map(({ chat: id, lastMessage }) => ({
    id,
    time: lastMessage.time,
    row: messageRowId(lastMessage),
  }))
  const found = await user.query<{ id: string; behindOwn: number | null; behindRead: number | null }>(
    `with given as (select value ->> 'id' as id, value ->> 'time' as time, value ->> 'row' as row from json_each(?))
    select id, (${newest}) as behindOwn,
      (select cast(lastReadSequence as integer) + 1 from ${table} where id = given.id) as behindRead
    from given
    where not exists (select 1 from ${rows} where id = row) and not exists (
      select 1 from ${table} where id = given.id and (cast(lastTime as integer) > time
        or cast(lastTime as integer) = time and not exists (select 1 from ${rows} where ${chat} = given.id)))`,
    [JSON.stringify(states)],
  )
  const places = new Map(found.map(row => [row.id, row]))
  return chats.flatMap(state => {
    const place = places.get(state.chat)
    return place ? { ...state, from: place.behindOwn ?? Math.max(state.from, place.behindRead ?? 0) } : []
  })
}

/** Notes how many missing messages are unread: all that the service has counted, less those that the device has. */
export function unreadMissingStep(user: UserTables, name: ChatTable, chats: ChatState[]): Step {
  const { messages, chat } = chatRows[name]
  return {
    sql: `update ${user.table('missing')} as missing set unread = max(0, ? - (
        select count(*) from ${user.table(messages)} where ${chat} = missing.id and ${IS_UNREAD}
          and not (${SEQUENCE} >= first and ${SEQUENCE} < before)))
      where id = ?`,
    many: chats.map(({ chat: id, unreadCount }) => [unreadCount, user.userId, id]),
  }
}

/**
 * Messages of a range have been stored, from a sequence up to its end. The service may have counted more unread ones
 * than have come: these are older than what a new device gets. Where the device has older messages that are read, there
 * can't be any, and the count is dropped.
 */
export function arrivedSteps(user: UserTables, name: ChatTable, id: string, from: number): Step[] {
  const { messages, chat } = chatRows[name]
  const [missing, rows] = [user.table('missing'), user.table(messages)]
  const hasAllUnread = `exists (select 1 from ${rows} where ${chat} = missing.id and ${SEQUENCE} < first
    and ${SEQUENCE} <= (select ${READ_SEQUENCE} from ${user.table(name)} where id = missing.id))`
  return [
    {
      sql: `update ${missing} as missing set before = ?, unread = max(0, unread - (
          select count(*) from ${rows} where ${chat} = missing.id and ${IS_UNREAD}
            and ${SEQUENCE} >= ? and ${SEQUENCE} < before))
        where id = ?`,
      bind: [from, user.userId, from, id],
    },
    {
      sql: `delete from ${missing} as missing where id = ? and before <= first and (unread = 0 or ${hasAllUnread})`,
      bind: [id],
    },
    ...unreadSteps(user, name, [id]),
  ]
}
