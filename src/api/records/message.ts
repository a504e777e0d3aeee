import type { CursorPage, Flag, Link } from './common'

export interface HistoryElement {
  MsgType: string
  MsgContent: Record<string, any>
}

/** A one-to-one message of the back end's history. */
export interface HistoryMessage {
  id: string
  userIdFrom: string
  userIdTo: string
  msgSeq: number
  msgRandom: number
  msgTime: number | string
  msgBody: HistoryElement[]
  /** The custom data as JSON text, also URI-encoded. */
  msgCustomData: string
  /** 2: withdrawn to be sent again in or out of character. */
  isRevoke: number
  isRead?: Flag
  errorInfo?: string
}

/** A deletion (0) or a revocation (1) of a message. */
export interface MessageLog {
  operationType: number
  /** Sequence, random number and time, joined by "_". */
  txImMsgId: string
  userRoleId: string
  userRoleIdTo: string
  userIdTo: string
}

export type HistoryPage = CursorPage<HistoryMessage> & { extData: { logList: MessageLog[] } }

/** What the user did with a conversation or group; `id` is its own. */
export interface ConversationState {
  id: string
  isDelete: Flag
  isPinned: Flag
  /** One to one: its messages do not call for attention. */
  isMuted: Flag
}

export interface Activity extends Link {
  id: string
  title: string
  content: string
  imgUrl: string
  startTime: string
  eventClick: string
  eventPageload: string
}

export interface OfficialAccount {
  accountId: string
  accountName: string
  accountAvatar: string
  accountType: number
  latestTaskName: string
  publishTime: string
  unreadCount: number
  /** 1 pinned, 2 not. */
  pinStatus: number
}

export interface OfficialMessage {
  id: string
  /** 1 rich text, 2 card. */
  msgType: number
  content: string
  title: string
  cardImage: string
  taskName: string
  openType: number
  jumpContent: string
}
