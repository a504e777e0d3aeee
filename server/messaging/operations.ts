import { readExtra } from '@/base/read-extra'
import { MessagingError, messagingCodes } from '@/messaging/client/types'
import type { AnswerOf, ConnectionOperation, MessageKey, Operation, RequestOf } from '@/messaging/client/wire'
import type { BackEnd } from './back-end'
import type { CatchUp } from './catch-up'
import type { Conversations } from './conversations'
import type { Exchange } from './exchange'
import type { Groups } from './groups'
import type { History } from './history'
import { isChangeable } from './kinds'
import { conversationOf, groupConversation, messageFor, typeOf, type LogEntry, type MessageLog } from './log'
import { createSendRules } from './send-rules'
import type { MessagingSettings } from './settings'

/** The operations that belong to an account; the others concern its connection. */
export type AccountOperation = Exclude<Operation, ConnectionOperation>
export type AccountOperations = {
  [Name in AccountOperation]: (userID: string, data: RequestOf<Name>) => AnswerOf<Name>
}

const { FAILED, NOT_ALLOWED, TOO_LONG } = messagingCodes
const PAGE = 15
const LONGEST_PAGE = 100
const pageSize = (count = PAGE) => Math.min(Math.max(Math.floor(count) || PAGE, 1), LONGEST_PAGE)

interface Parts {
  log: MessageLog
  catchUp: CatchUp
  history: History
  conversations: Conversations
  groups: Groups
  exchange: Exchange
  backEnd: BackEnd
  settings: MessagingSettings
  isConnected(userID: string): boolean
}

/** What clients ask for, with the rights that each operation needs. */
export function createOperations(parts: Parts): AccountOperations {
  const { log, catchUp, history, conversations, groups, exchange, backEnd, settings, isConnected } = parts
  const checkSend = createSendRules(backEnd, groups, settings)

  /** An account reaches its own one-to-one conversations and the groups it is in. */
  const open = (userID: string, conversationID: string) => {
    const conversation = conversationOf(userID, conversationID)
    if (typeOf(conversation) === 'GROUP') groups.member(conversationID.slice('GROUP'.length), userID)
    return conversation
  }

  const find = (userID: string, key: MessageKey): LogEntry => {
    open(userID, key.conversationID)
    const entry = log.find(userID, key)
    if (!entry) throw new MessagingError(FAILED, 'No such message')
    return entry
  }

  return {
    send(userID, message) {
      const known = log.sentBy(userID, message.ID)
      if (known) return { message: messageFor(userID, known) }
      checkSend(userID, message)
      const { ID, random, to, conversationType, type, payload, cloudCustomData, offlinePushInfo } = message
      const entry = exchange.post({
        id: ID,
        random,
        sender: userID,
        receiver: to,
        conversationType,
        type,
        payload,
        customData: cloudCustomData,
        fromServer: false,
      })
      if (conversationType === 'C2C') backEnd.messageSent(readExtra(cloudCustomData))
      if (offlinePushInfo) {
        const receivers = conversationType === 'GROUP' ? groups.members(to).map(member => member.userID) : [to]
        for (const receiver of receivers) {
          const isAway = receiver !== userID && !isConnected(receiver)
          if (isAway && !conversations.isSilent(receiver, entry.conversation))
            backEnd.pushOffline(receiver, offlinePushInfo)
        }
      }
      return { message: messageFor(userID, entry) }
    },

    revoke(userID, key) {
      const entry = find(userID, key)
      if (entry.sender !== userID) throw new MessagingError(NOT_ALLOWED, 'Only its sender revokes a message')
      if (Date.now() - entry.time * 1000 > settings.revokeWithin) throw new MessagingError(FAILED, 'Too late to revoke')
      return { message: messageFor(userID, exchange.revoke(entry, userID)) }
    },

    modify(userID, { cloudCustomData, ...key }) {
      const entry = find(userID, key)
      const data = readExtra(entry.customData)
      const { extra } = readExtra(cloudCustomData)
      if (!isChangeable(data)) throw new MessagingError(NOT_ALLOWED, `Kind ${data.imMsgZovType} does not change`)
      if (typeof extra !== 'string') throw new MessagingError(FAILED, 'The change has no extra')
      if (Buffer.byteLength(extra) > settings.maximumSize) throw new MessagingError(TOO_LONG, 'The extra is too long')
      return { message: messageFor(userID, exchange.setCustomData(entry, JSON.stringify({ ...data, extra }))) }
    },

    listConversations: userID => ({ conversationList: conversations.list(userID) }),

    listChats: userID => catchUp.all(userID),

    listChat(userID, { conversationID, chat, from, before, count }) {
      const session = conversations.session(userID, open(userID, conversationID), chat)
      return catchUp.page(userID, session, { from, before, count: pageSize(count) })
    },

    listMessages(userID, { conversationID, count, direction, time }) {
      const conversation = open(userID, conversationID)
      const { entries, nextTime, isCompleted } = log.page(conversation, { count: pageSize(count), direction, time })
      return {
        messageList: history.kept(userID, entries).map(entry => messageFor(userID, entry)),
        nextMessageTime: nextTime,
        isCompleted,
      }
    },

    listGroupMessages(userID, { groupID, sequence = Number.MAX_SAFE_INTEGER, count }) {
      const size = pageSize(count)
      const entries = history.kept(userID, log.before(open(userID, groupConversation(groupID)), sequence, size + 1))
      return {
        messageList: entries.slice(-size).map(entry => messageFor(userID, entry)),
        isCompleted: entries.length <= size,
      }
    },

    markRead(userID, { conversationID, chat }) {
      exchange.markRead(userID, open(userID, conversationID), chat)
      return null
    },

    createGroup(userID, group) {
      const owner = backEnd.groupMembers(group.groupID).find(member => member.role === 'Owner')
      if (owner?.userID !== userID)
        throw new MessagingError(NOT_ALLOWED, `Group ${group.groupID} is not one of ${userID}`)
      exchange.createGroup(group, userID)
      return { group: groups.view(group.groupID, userID) }
    },

    setRemindType(userID, { groupID, type }) {
      conversations.setSilent(userID, open(userID, groupConversation(groupID)), type === 1)
      return null
    },

    memberProfile(userID, { groupID, userID: wanted }) {
      groups.member(groupID, userID)
      const { joinTime, muteUntil } = groups.member(groupID, wanted)
      return { member: { userID: wanted, joinTime, muteUntil } }
    },
  }
}
