import type { Conversation } from '../client/types'
import { IS_UNREAD, unreadStep } from '../store/messages'
import { list, listOf } from '../store/steps'
import type { Account } from './account'

const SEQUENCE = 'cast(sequence as integer)'

/**
 * What the user has read on another device is read here too: of the unread messages that the service knew, as many of
 * the newest are left as it counted. It counts those of two accounts together, so it can't tell what was read where
 * several of their roles talk.
 */
export async function markReadElsewhere({ tables, userId }: Account, conversations: Conversation[]) {
  const message = tables.table('message')
  const table = tables.table('conversation')
  const rows = await tables.query<{ id: string; conversationID: string }>(
    `select id, conversationID from ${table} group by conversationID
      having count(*) = 1 and exists (select 1 from ${message} where roleSessionId = ${table}.id and ${IS_UNREAD})`,
    [userId],
  )
  const known = new Map(conversations.map(conversation => [conversation.conversationID, conversation]))
  const read = rows.flatMap(({ id, conversationID }) => {
    const { lastMessage, unreadCount = 0 } = known.get(conversationID) ?? {}
    return lastMessage ? [{ id, last: lastMessage.lastSequence, unreadCount }] : []
  })
  if (!read.length) return
  const ids = read.map(({ id }) => id)
  const unread = `roleSessionId = ? and ${SEQUENCE} <= ? and ${IS_UNREAD}`
  await tables.batch([
    {
      sql: `update ${message} set isRead = 1 where ${unread}
        and id not in (select id from ${message} where ${unread} order by ${SEQUENCE} desc limit ?)`,
      many: read.map(({ id, last, unreadCount }) => [id, last, userId, id, last, userId, unreadCount]),
    },
    unreadStep(tables, ids),
    { sql: `update ${table} set lastReadTime = lastTime where unread = 0 and id in (${list})`, bind: [listOf(ids)] },
  ])
}
