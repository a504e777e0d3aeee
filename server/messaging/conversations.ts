import type { ConversationState } from '@/api/records/message'
import type { Conversation } from '@/messaging/client/types'
import type { Database } from '../database'
import type { BackEnd } from './back-end'
import { customDataOf, payloadOf, readableBy } from './contents'
import { Attention } from './kinds'
import { conversationIDFor, groupConversation, typeOf, type LogEntry, type MessageLog } from './log'

/** A conversation as the app's pages know it: of two roles, of a group, or the notices to an account. */
export interface Session {
  id: string
  conversation: string
  /** What came later the account has still to read. */
  readSequence: number
  /** Seconds: what is older is none of the account's. */
  since: number
}

export const lastMessageOf = (userID: string, entry: LogEntry): NonNullable<Conversation['lastMessage']> => ({
  lastTime: entry.time,
  lastSequence: entry.sequence,
  messageForShow: '', // the app's own preview table decides
  cloudCustomData: customDataOf(readableBy(userID, entry)),
  fromAccount: entry.sender,
  toAccount: entry.receiver,
  isRevoked: entry.revokedBy !== null,
  type: entry.type,
  payload: payloadOf(readableBy(userID, entry)),
})

/** Binds the reader's id first. */
export const IS_UNREAD = `attention = ${Attention.UNREAD} and sender <> ?1 and revokedBy is null`

export type Conversations = ReturnType<typeof openConversations>

/** What each account has read, silenced, pinned and deleted. */
export function openConversations(database: Database, log: MessageLog, backEnd: BackEnd) {
  const countUnread = (userID: string, conversation: string, since: number) =>
    database.one<{ count: number }>(
      `select count(*) as count from chatMessages left join chatSessions on userId = ?1
         and chatSessions.session = chatMessages.session
       where chatMessages.conversation = ?2 and time >= ?3 and ${IS_UNREAD} and sequence > ifnull(readSequence, 0)`,
      userID,
      conversation,
      since,
    )!.count

  /** Messages from before an account joined are none that it has to read. */
  const joinTime = (userID: string, groupID: string) =>
    backEnd.groupMembers(groupID).find(member => member.userID === userID)?.joinTime ?? 0

  const states = (userID: string) =>
    database.all<ConversationState>(
      'select id, isDelete, isPinned, isMuted from chatSessionStates where userId = ?',
      userID,
    )

  const readSequence = (userID: string, session: string) =>
    database.one<{ readSequence: number }>(
      'select readSequence from chatSessions where userId = ? and session = ?',
      userID,
      session,
    )?.readSequence ?? 0

  const oneToOneSessions = (userID: string) =>
    database.all<Omit<Session, 'since'>>(
      "select session as id, conversation, readSequence from chatSessions where userId = ? and conversation like '%:%'",
      userID,
    )

  const session = (userID: string, conversation: string, id: string): Session => ({
    id,
    conversation,
    readSequence: readSequence(userID, id),
    since: typeOf(conversation) === 'GROUP' ? joinTime(userID, id) : 0,
  })

  return {
    session,
    /** All that the account has. */
    sessions: (userID: string): Session[] => [
      ...oneToOneSessions(userID).map(one => ({ ...one, since: 0 })),
      ...backEnd.groupsOf(userID).map(groupID => session(userID, groupConversation(groupID), groupID)),
    ],

    /** A new message: both sides have the conversation, and it comes back to those who had deleted it. */
    follow(entry: LogEntry, userIDs: string[]) {
      const list = JSON.stringify(userIDs)
      if (typeOf(entry.conversation) === 'C2C') {
        database.run(
          'insert or ignore into chatConversations (userId, conversation) select value, ? from json_each(?)',
          entry.conversation,
          list,
        )
        if (entry.session) {
          database.run(
            'insert or ignore into chatSessions (userId, session, conversation) select value, ?, ? from json_each(?)',
            entry.session,
            entry.conversation,
            list,
          )
        }
      }
      if (entry.attention === Attention.HIDDEN) return
      database.run(
        `update chatSessionStates set isDelete = 0
         where isDelete = 1 and id = ? and userId in (select value from json_each(?))`,
        entry.session,
        list,
      )
    },

    /**
     * The account has read what was said so far, or up to a sequence, in one session of the conversation or in all of
     * them. Answers the last messages of those where that is new.
     */
    markRead(userID: string, conversation: string, session?: string, upTo?: number) {
      const isGroup = typeOf(conversation) === 'GROUP'
      const all = isGroup
        ? [conversation.slice(groupConversation('').length)]
        : oneToOneSessions(userID).flatMap(one => (one.conversation === conversation ? one.id : []))
      return all.flatMap(id => {
        const last = !session || id === session ? log.newestOfSession(id, upTo) : undefined
        if (!last || last.sequence <= readSequence(userID, id)) return []
        database.run(
          `insert into chatSessions (userId, session, conversation, readSequence) values (?, ?, ?, ?)
           on conflict do update set readSequence = excluded.readSequence`,
          userID,
          id,
          conversation,
          last.sequence,
        )
        return [last]
      })
    },
    setSilent: (userID: string, conversation: string, silent: boolean) =>
      void database.run(
        `insert into chatConversations (userId, conversation, silent) values (?, ?, ?)
         on conflict do update set silent = excluded.silent`,
        userID,
        conversation,
        Number(silent),
      ),
    /** A group, or one session of two accounts. */
    isSilent: (userID: string, conversation: string, session = '') =>
      Boolean(
        database.one(
          `select 1 from chatConversations where userId = ?1 and conversation = ?2 and silent = 1
           union all select 1 from chatSessionStates where userId = ?1 and id = ?3 and isMuted = 1`,
          userID,
          conversation,
          session,
        ),
      ),

    /** Flags that are not given stay as they are. */
    setState: (
      userID: string,
      { id, isDelete, isPinned, isMuted }: Pick<ConversationState, 'id'> & Partial<ConversationState>,
    ) =>
      void database.run(
        `insert into chatSessionStates (userId, id, isDelete, isPinned, isMuted)
         values (?1, ?2, ifnull(?3, 0), ifnull(?4, 0), ifnull(?5, 0))
         on conflict do update set isDelete = ifnull(?3, isDelete), isPinned = ifnull(?4, isPinned),
           isMuted = ifnull(?5, isMuted)`,
        userID,
        id,
        isDelete,
        isPinned,
        isMuted,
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
          const last = log.newestShown(conversation, since)
          return last ? [{ conversation, since, last }] : []
        })
        .sort((one, other) => other.last.time - one.last.time || other.last.position - one.last.position)
        .map(({ conversation, since, last }) => ({
          conversationID: conversationIDFor(userID, conversation),
          type: typeOf(conversation),
          unreadCount: countUnread(userID, conversation, since),
          isPinned: pinned.has(last.session),
          lastMessage: lastMessageOf(userID, last),
        }))
    },
  }
}
