import { post, whole } from '../operation'

export const assistantRows = {
  getImToken: post('/v1/im/auth', whole(), { fill: { userId: 'user' } }),
  getQuota: post('/v1/chat/quota'),
  getHistory: post('/v1/chat/history', whole('pageNum', 'pageSize', 'bizType')),
  getAiAvailable: post('/v1/chat/checkAvailable'),
  handleFeedback: post('/v1/chat/feedback', whole('requestId', 'feedbackType', 'reason'), {
    fill: { myUserRoleId: 'role' },
  }),
}
