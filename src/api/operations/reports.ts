import { get, post } from '../operation'

export const reportRows = {
  getUserReportReasons: get('/v1/complainReason/list'),
  jubaoSubmit: post(
    '/v1/report/secure/save',
    'note:reason note:content note:imgs roleHeadEntrepotId? as:userRoleIdFrom to:userRoleIdTo type any:postId? any:replyId? any:businessId?',
    { teens: true },
  ),
  lahei: post('/v1/report/secure/blacklist', 'as:userRoleIdFrom to:userRoleIdTo', {
    repeats: 'untilAnswered',
    setting: 'blacklist userRoleIdFrom userRoleIdTo',
    teens: true,
  }),
  submitFeedback: post('/v1/feedback/secure/save', 'note:content note:imgs note:systemInfo'),
  eventInfo: post('/v1/event/save', '*', { open: true }),
  saveEvent2026: post('/v1/event/commonSave', 'eventKey', {
    open: true,
    fill: { userId: 'user', userRoleId: 'roleIfAny' },
  }),
}
