import type { CustomMessageType } from '@/base/enums'
import type { MessageRow } from '@/messaging/store/tables'

/** The custom data of a message: one flat record beside its content. */
export interface CloudCustomData {
  /** 1 in character, 2 out of character, 3 plot line */
  fromRoleType?: number
  imMsgZovType?: CustomMessageType | number
  fromUserHeadIcon?: string
  fromUserNum?: string | number
  fromUserRoleId?: string
  fromUserRoleName?: string
  fromPid?: string
  toUserHeadIcon?: string
  toUserNum?: string | number
  toUserRoleId?: string
  toUserRoleName?: string
  toPid?: string
  /** JSON text, URI-encoded for cards. Read it with `readExtra`. */
  extra?: string
  /** In groups: the mentioned accounts joined by ",", or "aiteall". */
  aitestr?: string
  isRobot?: number
  helloSource?: number
  [field: string]: unknown
}

/** One message in the form in which previews, rules and views read it, whatever it came from. */
export interface KindMessage {
  kind: number
  /** The messaging service's message type ("TIMTextElem" ...). */
  type: string
  payload: Record<string, any>
  extra: Record<string, any>
  meta: CloudCustomData
  /** Sent by one of the signed-in user's roles. */
  mine: boolean
}

/** What may be done with a message of a kind. */
export interface MessageRights {
  copy?: boolean
  quote?: boolean
  revoke?: boolean
  switchCharacter?: boolean
  select?: boolean
}

/**
 * The data half of a message kind. Its view stands in `src/components/chat-message`, under the same number.
 */
export interface MessageKind {
  kind: number
  /** The text that stands for the message in lists, pushes and searches. */
  preview: string | ((message: KindMessage) => string)
  rights: MessageRights
  /** Clients may send it; all other kinds come from the back end alone. */
  sendable: boolean
}

export type StoredMessage = Pick<MessageRow, 'imMsgZovType' | 'payload' | 'extra'>
