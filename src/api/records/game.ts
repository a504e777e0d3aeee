import type { GameStatus } from '@/base/enums'
import type { Flag } from './common'
import type { GroupHistoryMessage } from './group'
import type { RoleFace, ItemMap } from './role'

/** The messaging group of a game; some answers carry it as `id`. */
export interface GameGroup {
  groupId: string
  id?: string
  /** In progress where the invited role had asked first: this is the game to which it has invited. */
  gameGroupFontStatus?: GameStatus
}

/** What was said in a round. */
export interface GameMessage extends GroupHistoryMessage {
  fromUserRoleId: string
  /** 1: an answer, which the service itself has written down. */
  fromServer: Flag
}

export interface GameAnswer {
  answer: string
  answerResult: number
}

export interface GameRound {
  gameRoundId: string
  gameRule: string
  questionerUserRoleId: string
  answererUserRoleId: string
  usingItemList: (RoleFace & { itemMap: ItemMap })[]
  hint: string
  question: string
  answerRecords: GameAnswer[]
  /** A `GameStage`. */
  status: number
  correctCount: number
  lastRoundDetail: { correctCount: number; question: string; answerRecords: GameAnswer[] } | null
  answererConfirmed: Flag
  questionerConfirmed: Flag
}

export interface GameQuestion {
  questionId: string
  question: string
  questionTip: string
}

export interface GameGuess {
  /** 1 correct. */
  result: number
  /** 1: the round is over. */
  endStatus: number
  answer: string
  question: string
}
