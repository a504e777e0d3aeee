// What the app and the assistant say to each other: one JSON text a frame.

/** Where its socket lies under the service's address. The token for one connection follows as `token`. */
export const ASSISTANT_SOCKET = '/v1/ws/zovIm'

export enum AppFrameType {
  PING = 1,
  QUESTION = 2,
}
export enum ServiceFrameType {
  LINK = 1,
  PONG = 2,
  ANSWER = 3,
}

export interface AppFrame {
  /** 32 hexadecimal digits. */
  requestId: string
  /** Empty in a ping. */
  reqMsg: '' | { msg: string; myUserRoleId: string }
  type: AppFrameType
}

export enum AnswerStatus {
  THINKING = 1,
  STILL_THINKING = 2,
  /** Some more of the answer. */
  PIECE = 3,
  COMPLETE = 4,
  // There is no answer, and `statusDesc` tells the user why.
  FAILED = 5,
  USED_UP = 6,
  REFUSED = 10,
}

export interface AnswerEvent {
  msg: string
  status: AnswerStatus
  statusDesc: string
}

export interface ServiceFrame {
  /** That of the question. */
  requestId: string
  respMsg?: AnswerEvent
  type: ServiceFrameType
}
