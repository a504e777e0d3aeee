import type { MatchQuestion } from '@/api/records/match'
import type { KindMessage, MessageKind } from '../../kind'

/** A question between two roles whom the fate match has brought together. It comes anew with each answer. */
export interface MatchQuestionExtra {
  question: MatchQuestion
  /** The key of the asker's answer. */
  optionFrom: string
  /** That of the one who was asked, in whose name the card then comes. */
  optionTo?: string
  recordId: string
  /** The reader has asked for friendship here. */
  isAppliedFriend?: boolean
}

const byState = (asked: string, answered: string) => (message: KindMessage<MatchQuestionExtra>) =>
  message.extra.optionTo ? answered : asked

export const matchQuestion: MessageKind<MatchQuestionExtra> = {
  sentBy: 'back end',
  stays: true,
  preview: {
    sent: byState('你发起了缘分检测', '你完成了缘分检测'),
    received: byState('向你发起缘分检测', '完成了缘分检测'),
  },
  line: null,
  allows: ['quote', 'revoke'],
  label: null,
  groupList: null,
}
