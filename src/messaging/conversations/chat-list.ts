import { CustomMessageType as Kind } from '@/base/enums'
import { toSeconds } from '@/base/to-seconds'
import { database } from '../store/database'
import type { ConversationRow, GroupRow, MessageRow } from '../store/tables'
import { useGroupInfoData } from '../sync/group-states'

/** What stands in a list of conversations. */
export interface Listed {
  id: string
  isTop: boolean
  /** In seconds. */
  time: number
}

/** One to one, with the remark on the friend and what the user should notice before opening it. */
export interface Conversation extends ConversationRow, Listed {
  isgroup: false
  remark: string
  label: string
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

/** The first that applies is shown. */
const labels = new Map<number, string>([
  [Kind.RED_PACKET, '[有新红包]'],
  [Kind.APPRENTICE_CARD_APPLY, '[拜师申请]'],
  [Kind.RELATIONSHIP_CARD_APPLY, '[羁绊申请]'],
  [Kind.RELATIONSHIP_CARD_CANCEL, '[羁绊解除申请]'],
  [Kind.APPEARANCE_GIFT_MESSAGE, '[外观礼物]'],
  [Kind.GIFT_MESSAGE, '[有新礼物]'],
])
/** These count until they are claimed, the others until they are read. */
const claimable: number[] = [Kind.RED_PACKET, Kind.APPEARANCE_GIFT_MESSAGE]

/** What the messages that mark a conversation make of it. */
export function chatLabel(
  { lastReadTime, unread }: Pick<ConversationRow, 'lastReadTime' | 'unread'>,
  messages: Pick<MessageRow, 'imMsgZovType' | 'time'>[],
) {
  const kinds = new Set(
    messages
      .filter(message => claimable.includes(Number(message.imMsgZovType)) || message.time > (lastReadTime || 0))
      .map(message => Number(message.imMsgZovType)),
  )
  if (!unread) kinds.delete(Kind.GIFT_MESSAGE)
  for (const [kind, label] of labels) if (kinds.has(kind)) return label
  return ''
}

const WEEK = 7 * 24 * 60 * 60

async function readMarkingMessages(conversationIds: string[]) {
  const minTime = toSeconds(Date.now()) - WEEK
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
  const { conversations, groups } = await database.queryChatList(ids)
  const { enhanceGroupItem } = useGroupInfoData()
  return [
    ...(await listConversations(conversations)),
    ...groups.map(row => enhanceGroupItem({ ...row, ...listed(row), isgroup: true as const })),
  ]
}

/** Pinned ones first, then the latest. Those of one second keep their places, whichever was read anew. */
export const inListOrder = <Item extends Listed>(items: Item[]) =>
  [...items].sort((a, b) => Number(b.isTop) - Number(a.isTop) || b.time - a.time || (a.id < b.id ? -1 : 1))
