import { SECOND, WEEK } from '@/base/durations'
import { serviceTime } from '@/base/service-clock'
import { messageKind } from '@/messages/kinds'
import { fromRow } from '@/messages/message'
import { previewText } from '@/messages/preview'
import { failedByChat } from '../send/unsent'
import { database } from '../store/database'
import type { ConversationRow, GroupRow, MessageRow } from '../store/tables'
import { useGroupInfoData } from '../sync/group-states'

/** What stands in a list of conversations. */
export interface Listed {
  id: string
  isTop: boolean
  /** In seconds. */
  time: number
  /** The text of the newest message, if the user has written it and it could not be sent. */
  failed?: string
}

/** One to one, with the remark on the friend and what the user should notice before opening it. */
export interface Conversation extends ConversationRow, Listed {
  isgroup: false
  remark: string
  label: string
  /** Which of the user's roles talks there, where several know this friend. */
  ownRole?: string
}

export interface GroupConversation extends GroupRow, Listed {
  isgroup: true
  /** Ids of messages that concern the user, joined by ",". */
  noticeMsgs?: string
  atMsgs?: string
  giftMsgs?: string
  redPacketMsgs?: string
  exclusiveRedPacketMsgs?: string
  showTagType?: string
}

export type Chat = Conversation | GroupConversation

/** What stands before a conversation's text, such as "[有新红包]": the weightiest label that its messages ask for. */
export function chatLabel(
  { lastReadTime, unread }: Pick<ConversationRow, 'lastReadTime' | 'unread'>,
  messages: Pick<MessageRow, 'imMsgZovType' | 'time'>[],
) {
  const labels = messages.flatMap(({ imMsgZovType, time }) => {
    const { label } = messageKind(imMsgZovType)
    const isNew = time > (lastReadTime || 0)
    const counts = label && { claimed: true, opened: isNew, read: isNew && unread > 0 }[label.until]
    return counts ? label : []
  })
  return labels.sort((one, other) => one.rank - other.rank)[0]?.text ?? ''
}

async function readMarkingMessages(conversationIds: string[]) {
  const minTime = Math.floor(serviceTime()) - WEEK / SECOND
  const { items } = await database.queryUnreadGiftMessages({ conversationIds, minTime })
  const marking = new Map<string, MessageRow[]>()
  for (const message of items) {
    const others = marking.get(message.roleSessionId)
    if (others) others.push(message)
    else marking.set(message.roleSessionId, [message])
  }
  return marking
}

const listed = ({ istop, lastTime }: ConversationRow | GroupRow) => ({
  isTop: Boolean(istop),
  time: Number(lastTime) || 0,
})

/** Stored conversations as a list shows them. */
export async function listConversations(
  rows: (ConversationRow & { remark?: string | null })[],
): Promise<Conversation[]> {
  const marking = await readMarkingMessages(rows.map(({ id }) => id))
  return rows.map(row => ({
    ...row,
    ...listed(row),
    isgroup: false,
    remark: row.remark ?? '',
    label: chatLabel(row, marking.get(row.id) ?? []),
  }))
}

/** The conversations and groups of the chat home; of the given ids those that it lists. */
export async function readChatList(ids?: string[]): Promise<Chat[]> {
  const [{ conversations, groups }, unsent] = await Promise.all([database.queryChatList(ids), failedByChat()])
  const { enhanceGroupItem } = useGroupInfoData()
  const chats: Chat[] = [
    ...(await listConversations(conversations)),
    ...groups.map(row => enhanceGroupItem({ ...row, ...listed(row), isgroup: true as const })),
  ]
  for (const chat of chats) {
    const row = unsent.get(chat.id)
    if (row && row.time >= chat.time) chat.failed = previewText(fromRow(row))
  }
  return chats
}

/** Pinned ones first, then the latest. Those of one second keep their places, whichever was read anew. */
export const inListOrder = <Item extends Listed>(items: Item[]) =>
  [...items].sort((a, b) => Number(b.isTop) - Number(a.isTop) || b.time - a.time || (a.id < b.id ? -1 : 1))

/**
 * Where several of the user's roles know the same friend, their rows look alike: names the own role in each. Other rows
 * stay the same objects.
 */
export function nameOwnRoles<Row extends Chat>(chats: Row[]): Row[] {
  const known = new Set<string>()
  const shared = new Set<string>()
  for (const chat of chats) {
    if (chat.isgroup) continue
    if (known.has(chat.peerUserRoleId)) shared.add(chat.peerUserRoleId)
    known.add(chat.peerUserRoleId)
  }
  return chats.map(chat => {
    if (chat.isgroup) return chat
    const ownRole = shared.has(chat.peerUserRoleId) ? chat.meUserRoleName : undefined
    return chat.ownRole === ownRole ? chat : { ...chat, ownRole }
  })
}

/** One to one, whether a list shows it or not; undefined when the two have not talked. */
export async function readConversation(id: string): Promise<Conversation | undefined> {
  const { items } = await database.queryItemsbykey({ tableName: 'conversation', key: 'id', keyvalue: id })
  return (await listConversations(items))[0]
}
