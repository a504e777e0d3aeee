import type { GroupHistoryMessage } from '@/api/records/group'
import type { HistoryElement, HistoryMessage, MessageLog } from '@/api/records/message'
import { messageTypes } from '@/base/enums'
import { readExtra } from '@/base/read-extra'
import { tableOf } from '@/base/table-of'
import type { Database } from '../database'
import { customDataOf, payloadOf, readableBy } from './contents'
import { Attention } from './kinds'
import { ADMINISTRATOR, groupConversation, seconds, typeOf, type LogEntry } from './log'

type Content = Record<string, any>

/** The payload in the form of the back end's lists. */
const contentOf: Record<string, (payload: Content) => Content> = tableOf({
  [messageTypes.MSG_TEXT]: ({ text }) => ({ Text: text }),
  [messageTypes.MSG_CUSTOM]: ({ data, description, extension }) => ({ Data: data, Desc: description, Ext: extension }),
  [messageTypes.MSG_SOUND]: ({ remoteAudioUrl, second }) => ({ Url: remoteAudioUrl, Second: second }),
  [messageTypes.MSG_VIDEO]: ({ videoUrl, snapshotUrl }) => ({ VideoUrl: videoUrl, ThumbUrl: snapshotUrl }),
  [messageTypes.MSG_IMAGE]: ({ imageInfoArray }) => ({
    ImageInfoArray: imageInfoArray.map(({ sizeType, width, height, url }: Content) => ({
      Type: sizeType,
      Width: width,
      Height: height,
      URL: url,
    })),
  }),
})

const bodyOf = (entry: LogEntry): HistoryElement[] => [
  { MsgType: entry.type, MsgContent: contentOf[entry.type]?.(payloadOf(entry)) ?? {} },
]

/** 2: withdrawn by the service, to be sent again in or out of character. */
const revokedState = ({ conversation, revokedBy, revokeReason }: LogEntry) => {
  if (revokedBy === null) return 0
  return revokeReason || (typeOf(conversation) === 'C2C' && revokedBy === ADMINISTRATOR) ? 2 : 1
}

/** Names a message in cursors and in the log of deletions and revokes. */
export const messageKey = ({ sequence, random, time }: LogEntry) => `${sequence}_${random}_${time}`

/** As an account reads it. */
export const historyMessage = (userID: string, entry: LogEntry): HistoryMessage => ({
  id: entry.id,
  userIdFrom: entry.sender,
  userIdTo: entry.receiver,
  msgSeq: entry.sequence,
  msgRandom: entry.random,
  msgTime: entry.time,
  msgBody: bodyOf(readableBy(userID, entry)),
  msgCustomData: customDataOf(readableBy(userID, entry)),
  isRevoke: revokedState(entry),
})

export const groupHistoryMessage = (userID: string, entry: LogEntry): GroupHistoryMessage => ({
  id: entry.id,
  groupId: entry.receiver,
  fromAccount: entry.sender,
  msgSeq: entry.sequence,
  random: entry.random,
  msgTime: new Date(entry.time * 1000).toISOString(),
  msgBody: bodyOf(readableBy(userID, entry)),
  msgCustomData: customDataOf(readableBy(userID, entry)),
  status: 'success',
  isRevoke: revokedState(entry),
  isAdminRecall: Number(entry.revokedBy === ADMINISTRATOR),
})

const Operation = { DELETED: 0, REVOKED: 1 } as const

/** In the log that the app catches up with. What was withdrawn to come again vanishes without a word. */
function logged(entry: LogEntry): MessageLog {
  const { fromUserRoleId = '', toUserRoleId = '' } = readExtra(entry.customData)
  return {
    operationType: revokedState(entry) === 1 ? Operation.REVOKED : Operation.DELETED,
    txImMsgId: messageKey(entry),
    userRoleId: fromUserRoleId,
    userRoleIdTo: toUserRoleId,
    userIdTo: entry.receiver,
  }
}

interface Page {
  /** `messageKey` of the last message of the page before. */
  cursor?: string
  /** Seconds. */
  since?: number
  limit: number
}

const isOneToOne = `conversation like '%:%'
  and conversation in (select conversation from chatConversations where userId = ?1)`

/** What the account has not deleted; binds its id first. */
export const isKept = `position not in (select message from chatDeletedMessages where userId = ?1)
  and position > ifnull(
    (select message from chatClearedSessions where userId = ?1 and chatClearedSessions.session = chatMessages.session), 0)`

export type History = ReturnType<typeof openHistory>

/** The log as the back end reads it for its own lists. */
export function openHistory(database: Database) {
  const select = (condition: string, ...values: (string | number)[]) =>
    database.all<LogEntry>(`select * from chatMessages where ${condition}`, ...values)

  const positionOf = (cursor: string, scope: string, owner: string) => {
    const [sequence = 0, random = 0, time = 0] = cursor.split('_').map(Number)
    return select(`${scope} and sequence = ?2 and random = ?3 and time = ?4`, owner, sequence, random, time)[0]
      ?.position
  }

  return {
    /** Those of the given messages that the account has not deleted. */
    kept(userID: string, entries: LogEntry[]) {
      const positions = JSON.stringify(entries.map(({ position }) => position))
      const found = select(`${isKept} and position in (select value from json_each(?2))`, userID, positions)
      const kept = new Set(found.map(({ position }) => position))
      return entries.filter(({ position }) => kept.has(position))
    },

    /** An account's one-to-one messages, oldest first; `kind` 0 stands for all. */
    ofAccount(userID: string, { cursor, since = 0, limit, kind = 0 }: Page & { kind?: number }) {
      const after = cursor ? positionOf(cursor, isOneToOne, userID) : 0
      if (after === undefined) return []
      return select(
        `${isOneToOne} and ${isKept} and position > ?2 and time >= ?3
         and (?4 = 0 or case when json_valid(customData) then json_extract(customData, '$.imMsgZovType') end = ?4)
         order by position limit ?5`,
        userID,
        after,
        since,
        kind,
        limit,
      )
    },

    /** What was revoked, or deleted by the account, since a time in seconds. */
    log: (userID: string, since: number) =>
      select(
        `${isOneToOne} and (revokedAt >= ?2
           or position in (select message from chatDeletedMessages where userId = ?1 and time >= ?2))`,
        userID,
        since,
      ).map(logged),

    /** The messages of two roles ("R2R-…") or of a group (its id) that an account sees, newest first. */
    ofSession(userID: string, session: string, { cursor, since = 0, limit }: Page) {
      const before = cursor ? positionOf(cursor, 'session = ?1', session) : Number.MAX_SAFE_INTEGER
      if (before === undefined) return []
      return select(
        `${isKept} and session = ?2 and position < ?3 and time >= ?4 order by position desc limit ?5`,
        userID,
        session,
        before,
        since,
        limit,
      )
    },

    /** What was said in a group after one of the service's messages, oldest first. */
    groupSince: (userID: string, groupID: string, position: number, limit: number) =>
      select(
        'conversation = ? and attention > 0 and type <> ? and position > ? order by position desc limit ?',
        ...[groupConversation(groupID), messageTypes.MSG_GROUP_TIP, position, limit],
      )
        .reverse()
        .map(entry => ({
          ...groupHistoryMessage(userID, entry),
          fromUserRoleId: String(readExtra(entry.customData).fromUserRoleId),
          fromServer: entry.fromServer as 0 | 1,
        })),

    /** How far the account has read, by session. */
    readSequences: (userID: string) =>
      new Map(
        database
          .all<{ session: string; readSequence: number }>(
            'select session, readSequence from chatSessions where userId = ?',
            userID,
          )
          .map(({ session, readSequence }) => [session, readSequence]),
      ),

    /** A one-to-one message of the account, by the id that its sender gave it. */
    find: (userID: string, id: string) => select(`${isOneToOne} and id = ?2`, userID, id)[0],
    findByKey(userID: string, key: string) {
      const position = positionOf(key, isOneToOne, userID)
      return position === undefined ? undefined : select('position = ?', position)[0]
    },
    inGroup: (groupID: string, sequence: number) =>
      select('conversation = ? and sequence = ?', groupConversation(groupID), sequence)[0],

    /** The account does not see the message any more; the others do. */
    deleteFor: (userID: string, { position }: LogEntry) =>
      void database.run('insert or ignore into chatDeletedMessages values (?, ?, ?)', userID, position, seconds()),

    /** The same for all that has been said in a conversation so far. */
    clearFor: (userID: string, session: string) =>
      void database.run(
        `insert or replace into chatClearedSessions
         select ?1, ?2, ifnull(max(position), 0) from chatMessages where session = ?2`,
        userID,
        session,
      ),

    /** What an account has not read in a group since it joined, oldest first; `since` in seconds. */
    unreadInGroup: (userID: string, groupID: string, since: number) =>
      select(
        `conversation = ?2 and attention = ${Attention.UNREAD} and sender <> ?1 and time >= ?3 and sequence > ifnull(
           (select readSequence from chatSessions where userId = ?1 and session = ?4), 0)
         order by sequence desc limit 500`,
        userID,
        groupConversation(groupID),
        since,
        groupID,
      ).reverse(),

    /** How far an account has read in a group, in seconds; 0 before the first reading. */
    groupReadTo: (userID: string, groupID: string) =>
      select(
        `conversation = ?2 and sequence <= (select readSequence from chatSessions where userId = ?1 and session = ?3)
         order by sequence desc limit 1`,
        userID,
        groupConversation(groupID),
        groupID,
      )[0]?.time ?? 0,

    /** What stands for the group in lists. */
    lastOfGroup: (groupID: string) =>
      select(
        'conversation = ? and attention > 0 and type <> ? order by sequence desc limit 1',
        groupConversation(groupID),
        messageTypes.MSG_GROUP_TIP,
      )[0],
  }
}
