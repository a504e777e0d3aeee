import { singleFlight } from '@/base/single-flight'
import { timeoutOrResolve } from '@/base/timing'
import { events } from '@/host/events'
import { isKept } from '@/messages/filing'
import { fromClient } from '@/messages/message'
import type { Message } from '../client/types'
import { messaging } from '../current-client'
import { chatRows, chatTableOf, SEQUENCE } from '../store/unread'
import { isOpen, messageFilter, signedInAccount, type Account } from './account'
import { saveGroupMessages } from './group-messages'
import { inOrder } from './in-order'
import { arrivedSteps, type Range } from './missing'
import { saveMessages } from './save-messages'

// Brings what the device lacks, a page at a time: first the newest messages of each chat, then the rest. The chat that
// the user has opened comes before all others.

/** Small enough to keep the page and the store free for whoever uses them. */
const PAGE_SIZE = 60
/** As many as a chat page shows at first. */
const FIRST_ROWS = 30

/** The chat that was opened last. */
let wanted = ''
/** Ranges as they were read last, for views that must know at once. */
const known = new Map<string, Range>()

async function readRange({ tables }: Account, id: string) {
  const [range] = await tables.query<Range>(
    `select * from ${tables.table('missing')} where id = ? and first < before`,
    [id],
  )
  if (range) known.set(id, range)
  else known.delete(id)
  return range
}

async function store(account: Account, range: Range, received: Message[], from: number) {
  const { tables, userId } = account
  const name = chatTableOf(range)
  // The user may have cleared the chat, or another absence may have made the range longer.
  const current = await readRange(account, range.id)
  if (!current) return []
  const messages = messaging.keep(received).map(message => fromClient(message, userId))
  const after = current.before === range.before ? arrivedSteps(tables, name, range.id, from) : []
  if (name === 'group') await saveGroupMessages(account, messages, { after })
  else {
    const filter = await messageFilter(account, messages)
    await saveMessages(
      account,
      messages.filter(message => isKept(message, filter)),
      { after },
    )
  }
  await readRange(account, range.id)
  return received
}

async function fetchPage(account: Account, { id: chat, conversationID, first: from, before }: Range) {
  const query = { conversationID, chat, from, before, count: PAGE_SIZE }
  const { messageList, isCompleted } = (await account.answer(messaging.client!.listChat(query))).data
  const start = isCompleted ? from : messageList[0]!.sequence
  return inOrder(() => store(account, { id: chat, conversationID, first: from, before }, messageList, start))
}

/** The chats of which something is missing, the latest first. */
const readRanges = ({ tables }: Account) =>
  tables.query<Range>(
    `select missing.* from ${tables.table('missing')} as missing
      left join ${tables.table('conversation')} as conversation using (id)
      left join ${tables.table('group')} as chats using (id)
    where first < before
    order by coalesce(conversation.lastTime, cast(chats.lastTime as integer), 0) desc`,
  )

async function fill(account: Account) {
  const begun = new Set<string>()
  for (;;) {
    const filter = await messageFilter(account, [])
    const ranges = (await readRanges(account)).filter(({ id }) => isOpen(id, filter))
    const next = ranges.find(({ id }) => id === wanted) ?? ranges.find(({ id }) => !begun.has(id)) ?? ranges[0]
    if (!next) break
    begun.add(next.id)
    const messages = await fetchPage(account, next)
    events.emit('TIM_MESSAGE_RECEIVED', messages) // more than one chat may be open
  }
  // Some messages that were counted as unread may have turned out not to be the user's.
  if (begun.size) events.emit('TIM_CONVERSATION_LIST_UPDATED')
}

/** Goes on from where the last run has ended; without the service it ends at once, and its return begins the next. */
export async function fillMissing() {
  const account = signedInAccount()
  if (messaging.client) await singleFlight(`fillMissing/${account.userId}`, () => fill(account))
}

const LONGEST = 2000

/**
 * For a chat that is being opened: resolves once its newest messages are on the device, or can't be had soon. Answers
 * whether some have come.
 */
export async function bringNewest(id: string) {
  wanted = id
  const account = signedInAccount()
  const range = await readRange(account, id)
  if (!range || !messaging.client?.ready || !isOpen(id, await messageFilter(account, []))) return false
  const { messages, chat } = chatRows[chatTableOf(range)]
  const rows = await account.tables.query(
    `select 1 from ${account.tables.table(messages)} where ${chat} = ? and ${SEQUENCE} >= ? limit ?`,
    [id, range.before, FIRST_ROWS],
  )
  if (rows.length === FIRST_ROWS) return false
  const fetch = async () => (await fetchPage(account, range)).length > 0
  return timeoutOrResolve({ fn: () => fetch().catch(() => false), timeout: LONGEST, defaultResult: false })
}

/** Whether messages may be missing between two rows that stand next to each other. */
export function isMissingBetween(
  id: string,
  older: { sequence: string | number },
  newer: { sequence: string | number },
) {
  const range = known.get(id)
  return range !== undefined && Number(older.sequence) < range.before && Number(newer.sequence) > range.first
}
