import { storage } from '@/host/storage'
import { isKept, type Filter } from '@/messages/filing'
import { fromClient, type ChatMessage } from '@/messages/message'
import type { Conversation, Message, MessagingClient } from '../client/types'
import { insertStep } from '../store/steps'
import { AccountChanged, isTeenMode, messageFilter, signedInAccount, type Account } from './account'
import { chunksOf } from './chunks'
import type { ReportProgress } from './progress'
import { saveMessages } from './save-messages'

/** Stores messages as the messaging client delivers them, or as it has sent them. Answers their rows. */
export async function syncMessagesFromIM(messages: Message[]) {
  if (!messages.length) return []
  const account = signedInAccount()
  const filter = await messageFilter(account)
  return saveMessages(
    account,
    messages.map(message => fromClient(message, account.userId)).filter(message => isKept(message, filter)),
  )
}

export interface Position {
  time: number
  sequence: number
}

const legacyPositionsKey = (userId: string) => `c2c_msg_sync_cache_${userId}`
const hiddenByTeenModeKey = (userId: string) => `teen_mode_synced_${userId}`

export async function forgetPositions({ tables, userId }: Account) {
  await tables.query(`delete from ${tables.table('syncposition')}`)
  storage.remove(legacyPositionsKey(userId))
}

/** How far each conversation was read. What teen mode left out is read again once it has ended. */
export async function readPositions(account: Account): Promise<Map<string, Position>> {
  const { tables, userId } = account
  if (isTeenMode()) storage.set(hiddenByTeenModeKey(userId), true)
  else if (storage.get(hiddenByTeenModeKey(userId))) {
    await forgetPositions(account)
    storage.remove(hiddenByTeenModeKey(userId))
  }
  const rows = await tables.query(`select id, time, sequence from ${tables.table('syncposition')}`)
  if (rows.length) return new Map(rows.map(({ id, time, sequence }) => [id, { time, sequence: Number(sequence) }]))
  const legacy = storage.get(legacyPositionsKey(userId)) || {}
  return new Map(
    Object.entries<{ lastMessageTime: number; lastMessageSeq: number | string }>(legacy)
      .filter(([, entry]) => entry?.lastMessageTime)
      .map(([id, entry]) => [id, { time: entry.lastMessageTime, sequence: Number(entry.lastMessageSeq) || 0 }]),
  )
}

/** Of a conversation that is new to the device; older messages come when its page asks for them. */
const FIRST_MESSAGES = 75
const PAGE_SIZE = 100
/** The next sync goes on from there. */
const MOST_PAGES = 50

/** What the device lacks of a conversation, oldest first. When a page fails, what came before it. */
async function fetchNew(account: Account, client: MessagingClient, conversationID: string, from?: Position) {
  if (!from) {
    const query = { conversationID, count: FIRST_MESSAGES, direction: 0 as const }
    return (await account.answer(client.listMessages(query))).data.messageList
  }
  const found: Message[] = []
  try {
    for (let page = 0, time = from.time; page < MOST_PAGES; page++) {
      const query = { conversationID, count: PAGE_SIZE, direction: 1 as const, time }
      const { messageList, nextMessageTime, isCompleted } = (await account.answer(client.listMessages(query))).data
      // A page holds the whole of its first second.
      found.push(...messageList.filter(message => message.sequence > from.sequence))
      if (isCompleted || !messageList.length) break
      time = nextMessageTime
    }
  } catch (error) {
    if (error instanceof AccountChanged || !found.length) throw error
  }
  return found
}

/** What another device has read stays read: of the messages that the service knew of, its newest unread ones are left. */
function markRead(messages: ChatMessage[], { unreadCount, lastMessage }: Conversation) {
  const known = messages.filter(({ mine, sequence }) => !mine && sequence <= (lastMessage?.lastSequence ?? 0))
  for (const message of unreadCount ? known.slice(0, -unreadCount) : known) message.read = true
}

async function syncConversation(
  account: Account,
  client: MessagingClient,
  filter: Filter,
  conversation: Conversation,
  from?: Position,
) {
  const { conversationID, lastMessage } = conversation
  if (from && lastMessage && lastMessage.lastSequence <= from.sequence) return
  const fetched = await fetchNew(account, client, conversationID, from)
  const messages = fetched.map(message => fromClient(message, account.userId))
  markRead(messages, conversation)
  for (const chunk of chunksOf(messages, 500)) {
    const { time, sequence } = chunk.at(-1)!
    const kept = chunk.filter(message => isKept(message, filter))
    // The position covers what the filter left out, and is true only if the rest is stored.
    await saveMessages(account, kept, [
      insertStep(account.tables, 'syncposition', [{ id: conversationID, time, sequence }], 'replace'),
    ])
  }
}

const AT_ONCE = 5

/**
 * Fetches what the device lacks of the given conversations. One that fails is left for the next sync; when all of a
 * group fail, the service can't be reached.
 */
export async function syncConversations(
  account: Account,
  client: MessagingClient,
  conversations: Conversation[],
  positions: Map<string, Position>,
  report: ReportProgress,
) {
  const filter = await messageFilter(account)
  let done = 0
  for (const group of chunksOf(conversations, AT_ONCE)) {
    const results = await Promise.allSettled(
      group.map(conversation =>
        syncConversation(account, client, filter, conversation, positions.get(conversation.conversationID)),
      ),
    )
    const failures = results.flatMap(result => (result.status === 'rejected' ? [result.reason] : []))
    const changed = failures.find(reason => reason instanceof AccountChanged)
    if (changed || failures.length === group.length) throw changed ?? failures[0]
    done += group.length
    report(`同步私聊 ${done}/${conversations.length}`, 20 + Math.floor((done / conversations.length) * 58), true)
  }
}
