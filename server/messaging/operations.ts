import { readExtra } from '@/base/read-extra'
import { MessagingError, messagingCodes, type OfflinePushInfo } from '@/messaging/client/types'
import type { AnswerOf, ConnectionOperation, MessageKey, Operation, RequestOf } from '@/messaging/client/wire'
import type { BackEnd } from './back-end'
import type { CatchUp } from './catch-up'
import type { Conversations } from './conversations'
import type { Exchange } from './exchange'
import type { Groups } from './groups'
import type { History } from './history'
import { conversationOf, groupConversation, messageFor, typeOf, type LogEntry, type MessageLog } from './log'
import type { Pace } from './pace'
import { createSendRules } from './send-rules'
import { pushFor } from './push'
import type { MessagingSettings } from './settings'

/** The operations that belong to an account; the others concern its connection. */
export type AccountOperation = Exclude<Operation, ConnectionOperation>
export type AccountOperations = {
  [Name in AccountOperation]: (userID: string, data: RequestOf<Name>) => AnswerOf<Name>
}

const { FAILED, NOT_ALLOWED } = messagingCodes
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
  checkPace: Pace
  settings: MessagingSettings
  isConnected(userID: string): boolean
}

/** What clients ask for, with the rights that each operation needs. */
export function createOperations(parts: Parts): AccountOperations {
  const { log, catchUp, history, conversations, groups, exchange, backEnd, checkPace, settings, isConnected } = parts
  const checkSend = createSendRules(backEnd, log, groups, checkPace, settings)

  /** An account reaches its own one-to-one conversations, and those of its groups since it joined. */
  const open = (userID: string, conversationID: string) => {
    const conversation = conversationOf(userID, conversationID)
    const isGroup = typeOf(conversation) === 'GROUP'
    const since = isGroup ? groups.member(conversationID.slice('GROUP'.length), userID).joinTime : 0
    return { conversation, isOpen: ({ time }: LogEntry) => time >= since }
  }

  const find = (userID: string, key: MessageKey): LogEntry => {
    const { isOpen } = open(userID, key.conversationID)
    const entry = log.find(userID, key)
    if (!entry || !isOpen(entry)) throw new MessagingError(FAILED, 'No such message')
    return entry
  }

  return {
    send(userID, message) {
      const known = log.sentBy(userID, message.ID)
      if (known) return { message: messageFor(userID, known) }
      const { payload, customData } = checkSend(userID, message)
      const { ID, random, to, conversationType, type, offlinePushInfo } = message
      const entry = exchange.post({
        id: ID,
        random,
        sender: userID,
        receiver: to,
        conversationType,
        type,
        payload,
        customData,
        fromServer: false,
      })
      const told = readExtra(customData)
      backEnd.messageSent(told, conversationType)
      // No stranger's words appear on the screen of a teen's phone.
      const isHeard =
        conversationType === 'GROUP' || backEnd.mayReach(String(told.toUserRoleId), String(told.fromUserRoleId))
      if (offlinePushInfo && isHeard) {
        let push: OfflinePushInfo | undefined // the same for all
        const groupName = conversationType === 'GROUP' ? groups.name(to) : undefined
        const receivers = conversationType === 'GROUP' ? groups.members(to).map(member => member.userID) : [to]
        for (const receiver of receivers) {
          const isAway = receiver !== userID && !isConnected(receiver)
          if (isAway && !conversations.isSilent(receiver, entry.conversation, entry.session))
            backEnd.pushOffline(receiver, (push ??= pushFor(receiver, entry, offlinePushInfo, groupName)))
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

    /** Whatever the client says has become of a card, its readers get what the back end knows. */
    modify(userID, key) {
      const entry = find(userID, key)
      checkPace(userID)
      const { imMsgZovType, extra } = readExtra(entry.customData)
      const state = backEnd.stateOf(Number(imMsgZovType), readExtra(extra))
      return { message: messageFor(userID, exchange.changeCard(entry, state)) }
    },

    listConversations: userID => ({ conversationList: conversations.list(userID) }),

    listChats: (userID, page) => catchUp.list(userID, page?.from),

    listChat(userID, { conversationID, chat, from, before, count }) {
      const session = conversations.session(userID, open(userID, conversationID).conversation, chat)
      return catchUp.page(userID, session, { from, before, count: pageSize(count) })
    },

    listMessages(userID, { conversationID, count, direction, time }) {
      const { conversation, isOpen } = open(userID, conversationID)
      const { entries, nextTime, isCompleted } = log.page(conversation, { count: pageSize(count), direction, time })
      return {
        messageList: history.kept(userID, entries.filter(isOpen)).map(entry => messageFor(userID, entry)),
        nextMessageTime: nextTime,
        isCompleted: isCompleted || (direction === 0 && !entries.every(isOpen)),
      }
    },

    listGroupMessages(userID, { groupID, sequence = Number.MAX_SAFE_INTEGER, count }) {
      const size = pageSize(count)
      const { conversation, isOpen } = open(userID, groupConversation(groupID))
      const entries = history.kept(userID, log.before(conversation, sequence, size + 1).filter(isOpen))
      return {
        messageList: entries.slice(-size).map(entry => messageFor(userID, entry)),
        isCompleted: entries.length <= size,
      }
    },

    markRead(userID, { conversationID, chat, sequence }) {
      exchange.markRead(userID, open(userID, conversationID).conversation, chat, sequence)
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
      conversations.setSilent(userID, open(userID, groupConversation(groupID)).conversation, type === 1)
      return null
    },

    memberProfile(userID, { groupID, userID: wanted }) {
      groups.member(groupID, userID)
      const { joinTime, muteUntil } = groups.member(groupID, wanted)
      return { member: { userID: wanted, joinTime, muteUntil } }
    },
  }
}
