import { get, post } from '../operation'

export const reportRows = {
  getUserReportReasons: get('/v1/complainReason/list'),
  jubaoSubmit: post(
    '/v1/report/secure/save',
    'reason content imgs roleHeadEntrepotId userRoleIdFrom userRoleIdTo type postId replyId businessId',
  ),
  lahei: post('/v1/report/secure/blacklist', 'userRoleIdFrom userRoleIdTo'),
  submitFeedback: post('/v1/feedback/secure/save', 'content imgs systemInfo'),
  eventInfo: post('/v1/event/save', '*'),
  saveEvent2026: post('/v1/event/commonSave', 'eventKey', { fill: { userId: 'user', userRoleId: 'role' } }),
}
