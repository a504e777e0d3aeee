import { storage } from '@/host/storage'
import { isKept, type Filter } from '@/messages/filing'
import { fromClient } from '@/messages/message'
import type { Conversation, Message, MessagingClient } from '../client/types'
import { insertStep, list, listOf } from '../store/steps'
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

/** Where older apps kept the positions. */
const legacyPositionsKey = (userId: string) => `c2c_msg_sync_cache_${userId}`
/** The conversations in which teen mode has left something out. */
const hiddenKey = (userId: string) => `teen_mode_hidden_${userId}`

const positionStep = ({ tables }: Account, positions: ({ id: string } & Position)[]) =>
  insertStep(tables, 'syncposition', positions, 'replace')

async function takeOverPositions(account: Account) {
  const key = legacyPositionsKey(account.userId)
  const legacy = storage.record<{ lastMessageTime?: number; lastMessageSeq?: number | string }>(key)
  const positions = Object.entries(legacy).flatMap(([id, entry]) =>
    entry?.lastMessageTime ? [{ id, time: entry.lastMessageTime, sequence: Number(entry.lastMessageSeq) || 0 }] : [],
  )
  if (positions.length) await account.tables.batch([positionStep(account, positions)])
  storage.remove(key)
}

/** The next sync reads the newest messages of the given conversations again, or those of all. */
export async function forgetPositions({ tables, userId }: Account, conversationIDs?: string[]) {
  storage.remove(legacyPositionsKey(userId))
  const some = conversationIDs ? `where id in (${list})` : ''
  await tables.query(
    `delete from ${tables.table('syncposition')} ${some}`,
    conversationIDs && [listOf(conversationIDs)],
  )
}

/** How far each conversation was read. */
export async function readPositions(account: Account): Promise<Map<string, Position>> {
  const { tables, userId } = account
  await takeOverPositions(account)
  const hidden = storage.get(hiddenKey(userId))
  if (hidden && !isTeenMode()) {
    await forgetPositions(account, hidden)
    storage.remove(hiddenKey(userId))
  }
  const rows = await tables.query(`select id, time, sequence from ${tables.table('syncposition')}`)
  return new Map(rows.map(({ id, time, sequence }) => [id, { time, sequence: Number(sequence) }]))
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
      if (isCompleted) break
      time = nextMessageTime
    }
  } catch (error) {
    if (error instanceof AccountChanged || !found.length) throw error
  }
  return found
}

/**
 * Up to which sequence the account has read, on whatever device: of the incoming messages that the service counted, its
 * newest unread ones are left.
 */
function readSequence(messages: Message[], { unreadCount, lastMessage }: Conversation) {
  const last = lastMessage?.lastSequence ?? 0
  const counted = messages.filter(({ flow, sequence }) => flow === 'in' && sequence <= last)
  return counted.at(-1 - unreadCount)?.sequence ?? 0
}

/** Messages of one conversation that are stored together, with the position that they bring it to. */
interface Part {
  messages: Message[]
  readUpTo: number
  position: { id: string } & Position
}

const MOST_TOGETHER = 200

/** Fetches what the device lacks of a conversation, as parts that can be stored one after the other. */
async function fetchConversation(
  account: Account,
  client: MessagingClient,
  conversation: Conversation,
  from?: Position,
): Promise<Part[]> {
  const { conversationID, lastMessage } = conversation
  if (from && lastMessage && lastMessage.lastSequence <= from.sequence) return []
  const messages = await fetchNew(account, client, conversationID, from)
  const readUpTo = readSequence(messages, conversation)
  const partTo = (chunk: Message[], { time, sequence }: Position): Part => ({
    messages: chunk,
    readUpTo,
    position: { id: conversationID, time, sequence },
  })
  if (messages.length) return chunksOf(messages, MOST_TOGETHER).map(chunk => partTo(chunk, chunk.at(-1)!))
  // The user has deleted them all.
  return lastMessage ? [partTo([], { time: lastMessage.lastTime, sequence: lastMessage.lastSequence })] : []
}

/** Stores parts together with the positions that they bring their conversations to. */
async function saveParts(account: Account, filter: Filter, parts: Part[]) {
  const all = parts.flatMap(part =>
    part.messages.map(message => ({
      ...fromClient(message, account.userId),
      read: message.sequence <= part.readUpTo,
    })),
  )
  const messages = all.filter(message => isKept(message, filter))
  if (filter.friendConversations && messages.length < all.length) {
    const hidden = all.filter(message => !messages.includes(message)).map(message => message.conversationID)
    const key = hiddenKey(account.userId)
    storage.set(key, [...new Set([...storage.list(key), ...hidden])])
  }
  // A position also covers what the filter has left out.
  const positions = positionStep(
    account,
    parts.map(part => part.position),
  )
  await saveMessages(account, messages, [positions])
}

/** As many parts in one transaction as keep the page quick. */
function together(parts: Part[]): Part[][] {
  const groups: Part[][] = []
  let size = Infinity
  for (const part of parts) {
    size += part.messages.length
    if (size > MOST_TOGETHER) {
      groups.push([])
      size = part.messages.length
    }
    groups.at(-1)!.push(part)
  }
  return groups
}

const AT_ONCE = 5

/**
 * Brings what the device lacks of the given conversations. One that can't be fetched is left for the next sync; when
 * none of a group can, the service is out of reach.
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
        fetchConversation(account, client, conversation, positions.get(conversation.conversationID)),
      ),
    )
    const failures = results.flatMap(result => (result.status === 'rejected' ? [result.reason] : []))
    const changed = failures.find(reason => reason instanceof AccountChanged)
    if (changed || failures.length === group.length) throw changed ?? failures[0]
    const parts = results.flatMap(result => (result.status === 'fulfilled' ? result.value : []))
    for (const some of together(parts)) await saveParts(account, filter, some)
    done += group.length
    report(`同步私聊 ${done}/${conversations.length}`, 20 + Math.floor((done / conversations.length) * 58), true)
  }
}
