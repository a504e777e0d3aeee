import type { Flag } from './common'

export interface AssistantQuota {
  /** A daily quota applies. */
  enabled: Flag
  totalRounds: number
  usedRounds: number
  remainingRounds: number
  currentRoundProgress: number
  messagesInCurrentRound: number
}

export interface AssistantEntry {
  id: string
  /** "user" for the user's questions. */
  role: string
  content: string
  requestId: string
  isLike: Flag
  isDislike: Flag
}
