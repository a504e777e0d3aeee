import type { ConversationState } from '@/api/records/message'
import type { Conversation } from '@/messaging/client/types'
import type { Database } from '../database'
import type { BackEnd } from './back-end'
import { Attention } from './kinds'
import { conversationIDFor, groupConversation, typeOf, type LogEntry, type MessageLog } from './log'

export const lastMessageOf = (entry: LogEntry): NonNullable<Conversation['lastMessage']> => ({
  lastTime: entry.time,
  lastSequence: entry.sequence,
  messageForShow: '', // the app's own preview table decides
  cloudCustomData: entry.customData,
  fromAccount: entry.sender,
  toAccount: entry.receiver,
  isRevoked: entry.revokedBy !== null,
  type: entry.type,
  payload: JSON.parse(entry.payload),
})

export type Conversations = ReturnType<typeof openConversations>

/** What each account has read, silenced, pinned and deleted. */
export function openConversations(database: Database, log: MessageLog, backEnd: BackEnd) {
  const countUnread = (userID: string, conversation: string, since: number) =>
    database.one<{ count: number }>(
      `select count(*) as count from chatMessages
       where conversation = ? and time >= ? and attention = ${Attention.UNREAD} and sender <> ?
         and sequence > ifnull((select readSequence from chatConversations where userId = ? and conversation = ?), 0)`,
      conversation,
      since,
      userID,
      userID,
      conversation,
    )!.count

  /** Messages from before an account joined are none that it has to read. */
  const joinTime = (userID: string, groupID: string) =>
    backEnd.groupMembers(groupID).find(member => member.userID === userID)?.joinTime ?? 0

  const set = (column: 'readSequence' | 'silent', userID: string, conversation: string, value: number) =>
    void database.run(
      `insert into chatConversations (userId, conversation, ${column}) values (?, ?, ?)
       on conflict do update set ${column} = excluded.${column}`,
      userID,
      conversation,
      value,
    )

  const states = (userID: string) =>
    database.all<ConversationState>('select id, isDelete, isPinned from chatSessionStates where userId = ?', userID)

  return {
    /** A new message: both sides have the conversation, and it comes back to those who had deleted it. */
    follow(entry: LogEntry, userIDs: string[]) {
      const list = JSON.stringify(userIDs)
      if (typeOf(entry.conversation) === 'C2C') {
        database.run(
          'insert or ignore into chatConversations (userId, conversation) select value, ? from json_each(?)',
          entry.conversation,
          list,
        )
      }
      if (entry.attention === Attention.HIDDEN) return
      database.run(
        `update chatSessionStates set isDelete = 0
         where isDelete = 1 and id = ? and userId in (select value from json_each(?))`,
        entry.session,
        list,
      )
    },

    markRead: (userID: string, conversation: string) =>
      set('readSequence', userID, conversation, log.newest(conversation)?.sequence ?? 0),
    setSilent: (userID: string, conversation: string, silent: boolean) =>
      set('silent', userID, conversation, Number(silent)),
    isSilent: (userID: string, conversation: string) =>
      Boolean(
        database.one(
          'select 1 from chatConversations where userId = ? and conversation = ? and silent = 1',
          userID,
          conversation,
        ),
      ),

    /** Flags that are not given stay as they are. */
    setState: (
      userID: string,
      { id, isDelete, isPinned }: Pick<ConversationState, 'id'> & Partial<ConversationState>,
    ) =>
      void database.run(
        `insert into chatSessionStates (userId, id, isDelete, isPinned) values (?1, ?2, ifnull(?3, 0), ifnull(?4, 0))
         on conflict do update set isDelete = ifnull(?3, isDelete), isPinned = ifnull(?4, isPinned)`,
        userID,
        id,
        isDelete,
        isPinned,
      ),
    states,

    /** Newest first. */
    list(userID: string): Conversation[] {
      const oneToOne = database.all<{ conversation: string }>(
        "select conversation from chatConversations where userId = ? and conversation like '%:%'",
        userID,
      )
      const groups = backEnd
        .groupsOf(userID)
        .map(groupID => ({ conversation: groupConversation(groupID), since: joinTime(userID, groupID) }))
      const pinned = new Set(states(userID).flatMap(state => (state.isPinned ? [state.id] : [])))
      return [...oneToOne.map(({ conversation }) => ({ conversation, since: 0 })), ...groups]
        .flatMap(({ conversation, since }) => {
          const last = log.newestShown(conversation)
          return last ? [{ conversation, since, last }] : []
        })
        .sort((one, other) => other.last.time - one.last.time || other.last.position - one.last.position)
        .map(({ conversation, since, last }) => ({
          conversationID: conversationIDFor(userID, conversation),
          type: typeOf(conversation),
          unreadCount: countUnread(userID, conversation, since),
          isPinned: pinned.has(last.session),
          lastMessage: lastMessageOf(last),
        }))
    },
  }
}
