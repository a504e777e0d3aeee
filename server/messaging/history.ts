import type { GroupHistoryMessage } from '@/api/records/group'
import type { HistoryElement, HistoryMessage, MessageLog } from '@/api/records/message'
import { messageTypes } from '@/base/enums'
import { readExtra } from '@/base/read-extra'
import type { Database } from '../database'
import { ADMINISTRATOR, groupConversation, typeOf, type LogEntry } from './log'

type Content = Record<string, any>

/** The payload in the form of the back end's lists. */
const contentOf: Record<string, (payload: Content) => Content> = {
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
}

const bodyOf = ({ type, payload }: LogEntry): HistoryElement[] => [
  { MsgType: type, MsgContent: contentOf[type]?.(JSON.parse(payload)) ?? {} },
]

/** 2: withdrawn by the service, to be sent again in or out of character. */
const revokedState = ({ conversation, revokedBy, revokeReason }: LogEntry) => {
  if (revokedBy === null) return 0
  return revokeReason || (typeOf(conversation) === 'C2C' && revokedBy === ADMINISTRATOR) ? 2 : 1
}

/** Names a message in cursors and in the log of deletions and revokes. */
export const messageKey = ({ sequence, random, time }: LogEntry) => `${sequence}_${random}_${time}`

export const historyMessage = (entry: LogEntry): HistoryMessage => ({
  id: entry.id,
  userIdFrom: entry.sender,
  userIdTo: entry.receiver,
  msgSeq: entry.sequence,
  msgRandom: entry.random,
  msgTime: entry.time,
  msgBody: bodyOf(entry),
  msgCustomData: entry.customData,
  isRevoke: revokedState(entry),
})

export const groupHistoryMessage = (entry: LogEntry): GroupHistoryMessage => ({
  id: entry.id,
  groupId: entry.receiver,
  fromAccount: entry.sender,
  msgSeq: entry.sequence,
  random: entry.random,
  msgTime: new Date(entry.time * 1000).toISOString(),
  msgBody: bodyOf(entry),
  msgCustomData: entry.customData,
  status: 'success',
  isRevoke: revokedState(entry),
  isAdminRecall: Number(entry.revokedBy === ADMINISTRATOR),
})

/** A revoked message in the log that the app catches up with. */
export function revocation(entry: LogEntry): MessageLog {
  const { fromUserRoleId = '', toUserRoleId = '' } = readExtra(entry.customData)
  return {
    operationType: 1,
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

const ofAccount = 'conversation in (select conversation from chatConversations where userId = ?)'

/** The log as the back end reads it for its own lists. */
export function openHistory(database: Database) {
  const select = (condition: string, ...values: (string | number)[]) =>
    database.all<LogEntry>(`select * from chatMessages where ${condition}`, ...values)

  const positionOf = (cursor: string, scope: string, owner: string) => {
    const [sequence = 0, random = 0, time = 0] = cursor.split('_').map(Number)
    return select(`${scope} and sequence = ? and random = ? and time = ?`, owner, sequence, random, time)[0]?.position
  }

  return {
    /** All one-to-one messages of an account, oldest first. */
    ofAccount(userID: string, { cursor, since = 0, limit }: Page) {
      const after = cursor ? positionOf(cursor, ofAccount, userID) : 0
      if (after === undefined) return []
      return select(
        `${ofAccount} and conversation like '%:%' and position > ? and time >= ? order by position limit ?`,
        userID,
        after,
        since,
        limit,
      )
    },

    /** Its one-to-one messages that were revoked since. */
    revoked: (userID: string, since: number) =>
      select(`${ofAccount} and conversation like '%:%' and revokedAt >= ? order by revokedAt`, userID, since),

    /** The messages of two roles ("R2R-…") or of a group (its id), newest first. */
    ofSession(session: string, { cursor, since = 0, limit }: Page) {
      const before = cursor ? positionOf(cursor, 'session = ?', session) : Number.MAX_SAFE_INTEGER
      if (before === undefined) return []
      return select(
        'session = ? and position < ? and time >= ? order by position desc limit ?',
        session,
        before,
        since,
        limit,
      )
    },

    /** What stands for the group in lists. */
    lastOfGroup: (groupID: string) =>
      select(
        'conversation = ? and attention > 0 and type <> ? order by sequence desc limit 1',
        groupConversation(groupID),
        messageTypes.MSG_GROUP_TIP,
      )[0],
  }
}
