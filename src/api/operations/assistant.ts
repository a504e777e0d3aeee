import { post } from '../operation'
import type { AssistantEntry, AssistantQuota } from '../records/assistant'
import type { Page } from '../records/common'

export const assistantRows = {
  getImToken: post('/v1/im/auth', 'userId', { repeatable: true }).reply<{ token: string }>(),
  getQuota: post('/v1/chat/quota', '', { repeatable: true }).reply<AssistantQuota>(),
  getHistory: post('/v1/chat/history', 'pageNum pageSize bizType?', { repeatable: true }).reply<Page<AssistantEntry>>(),
  getAiAvailable: post('/v1/chat/checkAvailable', '', { repeatable: true }),
  /** `isSet` 0 takes the opinion back. */
  handleFeedback: post('/v1/chat/feedback', 'requestId feedbackType note:reason isSet', {
    repeatable: true,
    fill: { myUserRoleId: 'role' },
  }),
}
