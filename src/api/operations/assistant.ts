import { post } from '../operation'
import type { AssistantEntry, AssistantQuota } from '../records/assistant'
import type { Page } from '../records/common'

export const assistantRows = {
  getImToken: post('/v1/im/auth', 'userId').reply<{ token: string }>(),
  getQuota: post('/v1/chat/quota').reply<AssistantQuota>(),
  getHistory: post('/v1/chat/history', 'pageNum pageSize bizType').reply<Page<AssistantEntry>>(),
  getAiAvailable: post('/v1/chat/checkAvailable'),
  handleFeedback: post('/v1/chat/feedback', 'requestId feedbackType note:reason', { fill: { myUserRoleId: 'role' } }),
}
