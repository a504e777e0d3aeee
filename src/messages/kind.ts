import type { CustomMessageType } from '@/base/enums'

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

/** What previews, rules and views read of a message. */
export interface KindMessage {
  kind: number
  /** The messaging service's message type ("TIMTextElem" ...). */
  type: string
  payload: Record<string, any>
  /** Empty when it is missing or unreadable. */
  extra: Record<string, any>
  meta: CloudCustomData
  /** Sent by the signed-in account. */
  mine: boolean
  inGroup: boolean
  /** The signed-in account's id. */
  me: string
}

/** What may be done with a message, apart from its age and the rights of who asks. */
export interface MessageRights {
  copy: boolean
  quote: boolean
  revoke: boolean
  /** Moving it in or out of character. */
  switchCharacter: boolean
}

/**
 * The data half of a message kind. Its view stands in `src/features/chat-message`, under the same number.
 */
export interface MessageKind {
  /**
   * The text that stands for the message in lists, quotes and searches. Where it is missing or answers nothing, the
   * message's own text does. What a closed phone shows is told by its sender, in `src/messaging/send/senders.ts`.
   */
  preview?: string | ((message: KindMessage) => string | undefined)
  rights: MessageRights
  /** Clients may send it; all other kinds come from the back end alone. */
  sendable: boolean
}
