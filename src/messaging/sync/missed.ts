import type { Step } from '@/host/database'
import { events } from '@/host/events'
import { isKept } from '@/messages/filing'
import { fromClient } from '@/messages/message'
import type { ChatState, Missed, Reading } from '../client/types'
import { messaging } from '../current-client'
import { chatTableOf, READ_SEQUENCE, unreadSteps, type ChatTable } from '../store/unread'
import type { UserTables } from '../store/user-tables'
import { isClosed, messageFilter, type Account } from './account'
import { chunksOf } from './chunks'
import { learnFriends } from './friends'
import { saveGroupMessages } from './group-messages'
import { findLacking, missingStep, rangeOf, unreadMissingStep } from './missing'
import { saveMessages } from './save-messages'

// A device that was away for long is told how its chats stand. It stores that with the last message of each, so that its
// lists are right at once, and notes what is missing.

/** A reading counts on all devices of the account. */
const readingSteps = (user: UserTables, name: ChatTable, readings: Reading[]): Step[] => [
  {
    sql: `update ${user.table(name)} set lastReadSequence = ?2,
        lastReadTime = max(coalesce(cast(lastReadTime as integer), 0), ?3)
      where id = ?1 and ${READ_SEQUENCE} < ?2`,
    many: readings.map(({ chat, sequence, time }) => [chat, sequence, time]),
  },
  ...unreadSteps(
    user,
    name,
    readings.map(({ chat }) => chat),
  ),
]

const byTable = <Item extends Reading>(items: Item[]) =>
  (['conversation', 'group'] as const).flatMap(name => {
    const own = items.filter(item => chatTableOf(item) === name)
    return own.length ? [[name, own] as const] : []
  })

/** How far the user has read on this device, where that is less or more than the readings tell. */
async function readHere({ tables }: Account, name: ChatTable, readings: Reading[], comparison: '<' | '>') {
  const rows = await tables.query<{ id: string; sequence: number }>(
    `select chat.id, ${READ_SEQUENCE} as sequence from ${tables.table(name)} as chat join json_each(?) as reading
      on chat.id = reading.value ->> 'id' where ${READ_SEQUENCE} ${comparison} reading.value ->> 'sequence'`,
    [JSON.stringify(readings.map(({ chat: id, sequence }) => ({ id, sequence })))],
  )
  return new Map(rows.map(({ id, sequence }) => [id, sequence]))
}

/** What the account has read on other devices. */
export async function applyReadings(account: Account, readings: Reading[]) {
  const { tables } = account
  for (const [name, own] of byTable(readings)) {
    const behind = await readHere(account, name, own, '<')
    const news = own.filter(({ chat }) => behind.has(chat))
    if (news.length) await tables.batch(readingSteps(tables, name, news))
  }
}

/** What was read here while the service was out of reach: its other devices count it as unread until it is told. */
async function tellReadings(account: Account, name: ChatTable, readings: Reading[]) {
  const ahead = await readHere(account, name, readings, '>')
  for (const { conversationID, chat } of readings) {
    const sequence = ahead.get(chat)
    if (sequence) messaging.client?.markRead(conversationID, chat, sequence).catch(() => {}) // the next sync does
  }
}

async function storeChats(account: Account, name: ChatTable, chats: ChatState[]) {
  const { tables, userId } = account
  const lastOf = (chat: ChatState) => fromClient(chat.lastMessage, userId)
  const filter = await messageFilter(account, chats.map(lastOf))
  const shown = name === 'group' ? chats : chats.filter(chat => isKept(lastOf(chat), filter))
  const closed = name === 'group' ? [] : chats.filter(chat => isClosed(lastOf(chat), filter))
  const last = messaging.keep(shown.map(({ lastMessage }) => lastMessage))
  const save = name === 'group' ? saveGroupMessages : saveMessages
  const stored = last.map(message => fromClient(message, userId))
  await save(account, stored, {
    before: [
      missingStep(tables, [
        ...shown.map(({ chat: id, conversationID, from, lastMessage }) => ({
          id,
          conversationID,
          first: from,
          before: lastMessage.sequence,
        })),
        ...closed.map(chat => rangeOf(lastOf(chat), chat.from)),
      ]),
    ],
    after: [
      ...readingSteps(tables, name, shown),
      unreadMissingStep(tables, name, shown),
      ...unreadSteps(
        tables,
        name,
        shown.map(({ chat }) => chat),
      ),
    ],
  })
  events.emit('TIM_MESSAGE_RECEIVED', last) // one may be all that an open chat has missed
}

const AT_ONCE = 100

/** Stores how the chats stand. What of them the device lacks is fetched by `fillMissing`. */
export async function storeMissed(account: Account, { chats, isExact }: Missed) {
  account.check()
  if (chats.length) await account.answer(learnFriends(account))
  for (const [name, own] of byTable(chats)) {
    const lacking = isExact ? own : await findLacking(account.tables, name, own)
    for (const some of chunksOf(lacking, AT_ONCE)) await storeChats(account, name, some)
    if (!isExact) await applyReadings(account, own)
    await tellReadings(account, name, own)
  }
  events.emit('TIM_CONVERSATION_LIST_UPDATED', { needGroupAPI: chats.some(chat => chatTableOf(chat) === 'group') })
}
