import type { Step } from '@/host/database'
import { list, listOf } from './steps'
import { chatRows, SEQUENCE, unreadSteps, type ChatTable } from './unread'
import type { OpenTables, UserTables } from './user-tables'

// Messages that the user has deleted don't return when they are delivered again: each chat stores up to which sequence
// it was cleared.

export const CLEARED = 'coalesce(cast(clearedSequence as integer), 0)'

/** Messages that only this device has (`pretended.ts`) have a time for a sequence, which the service's never reach. */
const OF_SERVICE = `${SEQUENCE} < unixepoch()`

export async function newestSequence(user: UserTables, name: ChatTable, id: string) {
  const { messages, chat } = chatRows[name]
  const [row] = await user.query<{ newest: number | null }>(
    `select max(${SEQUENCE}) as newest from ${user.table(messages)} where ${chat} = ? and ${OF_SERVICE}`,
    [id],
  )
  return row?.newest ?? 0
}

/** A chat without messages leaves the lists; one that has got a message meanwhile stays, with that alone. */
export function clearSteps(user: UserTables, name: ChatTable, id: string, upTo: number): Step[] {
  const { messages, chat } = chatRows[name]
  const [table, rows] = [user.table(name), user.table(messages)]
  return [
    {
      sql: `update ${table} set clearedSequence = max(${CLEARED}, ?), isMarkedUnread = 0 where id = ?`,
      bind: [upTo, id],
    },
    { sql: `delete from ${rows} where ${chat} = ? and (${SEQUENCE} <= ? or not ${OF_SERVICE})`, bind: [id, upTo] },
    { sql: `delete from ${user.table('missing')} where id = ? and before <= ? + 1`, bind: [id, upTo] },
    {
      sql: `update ${table} set isdel = 1 where id = ? and not exists (select 1 from ${rows} where ${chat} = ?)`,
      bind: [id, id],
    },
    ...unreadSteps(user, name, [id]),
  ]
}

/** To be run after messages were inserted: deletes those that the user had cleared. */
export const dropClearedStep = (user: UserTables, name: ChatTable, ids: string[]): Step => {
  const { messages, chat } = chatRows[name]
  return {
    sql: `delete from ${user.table(messages)} as message where id in (${list})
      and ${SEQUENCE} <= (select ${CLEARED} from ${user.table(name)} where id = message.${chat})`,
    bind: [listOf(ids)],
  }
}

export function clearingOperations(open: OpenTables) {
  async function clear(name: ChatTable, id: string, upTo?: number) {
    const user = open()
    await user.batch(clearSteps(user, name, id, upTo ?? (await newestSequence(user, name, id))))
  }

  return {
    /** Up to which sequence the device has the messages of a conversation or a group. */
    queryNewestSequence: (name: ChatTable, id: string) => newestSequence(open(), name, id),
    /** All messages between two roles, or those up to a sequence. */
    clearChatMessagesByC2CSid: (sid: string, upTo?: number) => clear('conversation', sid, upTo),
    /** The same in a group. */
    clearChatMessagesByGROUPSid: (groupId: string, upTo?: number) => clear('group', groupId, upTo),
  }
}
