import type { GroupHistoryMessage } from '@/api/records/group'
import type { HistoryElement, HistoryMessage } from '@/api/records/message'
import { session } from '@/api/session'
import { LOCAL_GROUP_NOTICE, messageTypes } from '@/base/enums'
import { readExtra, readLoose } from '@/base/read-extra'
import { toSeconds } from '@/base/to-seconds'
import type { Message } from '@/messaging/client/types'
import type { GroupMessageRow, MessageRow } from '@/messaging/store/tables'
import { clientContent, soundContent } from './content'
import type { CloudCustomData, KindMessage } from './kind'

/** A message as the app works with it, whether it came from the messaging client, the back end or a stored row. */
export interface ChatMessage<Extra extends object = Record<string, any>> extends KindMessage<Extra> {
  /** The messaging service's id. */
  key: string
  conversationID: string
  from: string
  to: string
  status: string
  sequence: number
  random: number
  time: number
  /** 0 no, 1 revoked, 2 withdrawn to be sent again in or out of character. */
  revoked: number
  adminRecall: boolean
  read: boolean
}

/** A published notice has no kind of its own on the way. */
const isGroupNotice = ({ notifiType, notifiStatus }: CloudCustomData) =>
  Number(notifiType) === 12 && Number(notifiStatus) === 2

/** A flat record, whatever its sender has put there: its fields become columns. */
const readCustomData = (customData: unknown): CloudCustomData =>
  Object.fromEntries(
    Object.entries(readExtra(customData)).map(([field, value]) => [
      field,
      typeof value === 'object' && value ? JSON.stringify(value) : value,
    ]),
  )

function common(customData: unknown, inGroup: boolean) {
  const meta = readCustomData(customData)
  const kind = Number(meta.imMsgZovType) || (inGroup && isGroupNotice(meta) ? LOCAL_GROUP_NOTICE : 0)
  return { meta, kind, extra: readExtra(meta.extra), inGroup }
}

export const messageRowId = ({
  conversationID,
  sequence,
  time,
  random,
}: Pick<Message, 'conversationID' | 'sequence' | 'time' | 'random'>) =>
  `${conversationID}-${sequence}-${time}-${random}`

/** Withdrawn by the service itself: one-to-one always to be sent again, in groups where it gives a reason. */
const isWithdrawn = ({ conversationType, isAdminRecall, revokeReason }: Message) =>
  Boolean(revokeReason) || (conversationType === messageTypes.C2C && isAdminRecall)

const revokedState = (message: Message) => (message.isRevoked ? (isWithdrawn(message) ? 2 : 1) : 0)

export function fromClient(message: Message, me = session.userId()): ChatMessage {
  return {
    ...common(message.cloudCustomData, message.conversationType === messageTypes.GROUP),
    me,
    mine: message.flow === 'out',
    key: message.ID,
    conversationID: message.conversationID,
    from: message.from,
    to: message.to,
    status: message.status,
    type: message.type,
    payload: soundContent(message.payload),
    sequence: message.sequence,
    random: message.random,
    time: message.time,
    revoked: revokedState(message),
    adminRecall: Boolean(message.isAdminRecall),
    read: false,
  }
}

function body(elements: HistoryElement[] | undefined) {
  const { MsgType: type = '', MsgContent } = elements?.[0] ?? {}
  return { type, payload: clientContent(type, MsgContent) }
}

export function fromServer(message: HistoryMessage, me = session.userId()): ChatMessage {
  const mine = message.userIdFrom === me
  return {
    ...common(message.msgCustomData, false),
    ...body(message.msgBody),
    me,
    mine,
    key: message.id,
    conversationID: `C2C${mine ? message.userIdTo : message.userIdFrom}`,
    from: message.userIdFrom,
    to: message.userIdTo,
    status: 'success',
    sequence: Number(message.msgSeq),
    random: Number(message.msgRandom),
    time: toSeconds(message.msgTime),
    revoked: Number(message.isRevoke) || 0,
    adminRecall: false,
    read: Number(message.isRead) === 1,
  }
}

export function fromServerGroup(message: GroupHistoryMessage, me = session.userId()): ChatMessage {
  const groupId = String(message.groupId)
  return {
    ...common(message.msgCustomData, true),
    ...body(message.msgBody),
    me,
    mine: message.fromAccount === me,
    key: message.id ?? String(message.msgSeq),
    conversationID: `GROUP${groupId}`,
    from: message.fromAccount,
    to: groupId,
    status: message.status ?? 'success',
    sequence: Number(message.msgSeq),
    random: Number(message.random),
    time: toSeconds(message.msgTime),
    revoked: Number(message.isRevoke) || 0,
    adminRecall: Boolean(message.isAdminRecall),
    read: Number(message.isRead) === 1,
  }
}

/** Older apps stored the back end's whole list of elements as the payload of group messages. */
function storedPayload(type: string, text: string): Record<string, any> {
  const payload = readLoose(text)
  if (Array.isArray(payload)) return clientContent(type, payload[0]?.MsgContent)
  return soundContent(payload)
}

/** A stored message. Its columns hold what the custom data did. */
export function fromRow(row: MessageRow | GroupMessageRow, me = session.userId()): ChatMessage {
  return {
    me,
    mine: row.flow === 'out',
    inGroup: 'groupid' in row,
    kind: Number(row.imMsgZovType) || 0,
    meta: row as unknown as CloudCustomData,
    extra: readExtra(row.extra),
    type: row.timType,
    payload: storedPayload(row.timType, row.payload),
    key: row.messagekey,
    conversationID: row.conversationID,
    from: row.msgFrom,
    to: row.msgTo,
    status: row.status,
    sequence: Number(row.sequence),
    random: Number(row.random),
    time: row.time,
    revoked: Number(row.isRevoke) || 0,
    adminRecall: 'isAdminRecall' in row && Number(row.isAdminRecall) === 1,
    read: Number(row.isRead) === 1,
  }
}
