/*
 * Builds the database rows for a received or sent message: one for a private chat, one for a
 * group, and one for a conversation that the message opens. Both message rows start from the same
 * shared columns and add what their table needs. For a conversation, sender and receiver must
 * first be turned into mine and peer, which rolesOf does. Nothing is written here; the functions
 * only return plain objects.
 */
import { HelloSource, messageTypes } from '@/base/enums'
import { writeExtra } from '@/base/read-extra'
import type { ConversationRow, GroupMessageRow, MessageRow } from '@/messaging/store/tables'
import { conversationIdOf } from './filing'
import { messageKind } from './kinds'
import { messageRowId, type ChatMessage } from './message'
import {
  mineColumns,
  peerColumns,
  receiverColumns,
  receiverRole,
  senderColumns,
  senderRole,
  type RoleRef,
} from './roles'
import { isGreeting, lastText, previewText, SYSTEM_ACCOUNT } from './preview'

/** Text columns take ids and numbers as they come. */
type Loose<Stored> = { [Column in keyof Stored]?: Stored[Column] | string | number }

/**
 * Flags become 0 or 1 here, and a kind of 0 or none becomes ''. The text is the wording of the
 * message's kind if it has one, else the general preview; because of ??, an empty wording is kept.
 * Only a numeric 1 in the metadata marks a robot.
 */
const sharedColumns = (message: ChatMessage) => ({
  id: messageRowId(message),
  messagekey: message.key,
  conversationID: message.conversationID,
  msgFrom: message.from,
  msgTo: message.to,
  flow: message.mine ? 'out' : 'in',
  status: message.status,
  timType: message.type,
  sequence: message.sequence,
  random: message.random,
  time: message.time,
  fromRoleType: message.meta.fromRoleType,
  imMsgZovType: message.kind || '',
  ...senderColumns(senderRole(message.meta)),
  extra: message.meta.extra,
  isRobot: message.meta.isRobot === 1 ? 1 : 0,
  payloadText: messageKind(message.kind).words?.(message.extra) ?? previewText(message),
  payload: writeExtra(message.payload),
  isRevoke: message.revoked,
  isdel: 0,
  isRead: message.read ? 1 : 0,
})

/**
 * The picked columns are required and keep their stored types; the rest may be absent or loosely
 * typed.
 */
export type NewMessageRow = Loose<MessageRow> & Pick<MessageRow, 'id' | 'roleSessionId' | 'time' | 'flow'>
type NewGroupMessageRow = Loose<GroupMessageRow> & Pick<GroupMessageRow, 'id' | 'groupid' | 'time'>

export const messageRow = (message: ChatMessage): NewMessageRow => ({
  ...sharedColumns(message),
  conversationType: messageTypes.C2C,
  roleSessionId: conversationIdOf(message),
  ...receiverColumns(receiverRole(message.meta)),
})

/**
 * Stores no receiver columns, as the receiver of a group message is the group itself, whose id
 * stands in message.to.
 */
export const groupMessageRow = (message: ChatMessage): NewGroupMessageRow => ({
  ...sharedColumns(message),
  conversationType: messageTypes.GROUP,
  groupid: message.to,
  aitestr: message.meta.aitestr,
  isAdminRecall: message.adminRecall ? 1 : 0,
})

/** Between two roles of one account, the current role is mine. */
export function rolesOf(message: ChatMessage, currentRoleId: string): { mine: RoleRef; peer: RoleRef } {
  const [sender, receiver] = [senderRole(message.meta), receiverRole(message.meta)]
  // When both roles belong to one account, message.mine cannot tell them apart, so the role ids
  // decide. With current role 'b', a message to 'b' counts as received and one to 'c' as sent.
  // String() lets a numeric id pass the strict comparison.
  const sentByMine = message.from === message.to ? String(receiver.userRoleId) !== currentRoleId : message.mine
  return sentByMine ? { mine: sender, peer: receiver } : { mine: receiver, peer: sender }
}

/**
 * Replaces the peer that the metadata names when the system account is the sender. It has no icon,
 * number or pid, so those peer columns become undefined.
 */
const systemPeer: RoleRef = { userRoleId: SYSTEM_ACCOUNT, userRoleName: '系统通知' }

/** What a conversation shows of its last message. */
export const lastMessageColumns = (message: ChatMessage) => ({
  lastTime: message.time,
  lastText: lastText(message),
  isRevoke: message.revoked ? 1 : 0,
  /** Set when the peer revoked it. */
  isMyRevoke: message.to === message.me ? 1 : 0,
})

type NewConversationRow = Loose<ConversationRow> & Pick<ConversationRow, 'id' | 'helloSource'>

/** A new conversation with this message as its last. */
export function conversationRow(message: ChatMessage, currentRoleId: string): NewConversationRow {
  // The unread count starts at 0 even for a received message, so counting it is up to the caller.
  const { mine, peer } = rolesOf(message, currentRoleId)
  return {
    id: conversationIdOf(message),
    conversationID: message.conversationID,
    conversationType: messageTypes.C2C,
    ...mineColumns(mine),
    ...peerColumns(message.from === SYSTEM_ACCOUNT ? systemPeer : peer),
    ...lastMessageColumns(message),
    lastReadTime: 0,
    unread: 0,
    friendRelationStatus: 0,
    helloSource: isGreeting(message) ? HelloSource.KUOLIE : HelloSource.OTHER,
    istop: 0,
    isdel: 0,
    iserr: 0,
  }
}
