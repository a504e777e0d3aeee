import { get, post } from '../operation'
import type { Page } from '../records/common'
import type { MarqueeInfo } from '../records/gift'
import type { GroupNotification } from '../records/group'
import type { RedDotSummary, UnreadCounts, UnreadSummary } from '../records/unread'

/** What waits for the user, as red dots and in the chat home. */
export const noticeRows = {
  getUnreadCount: get('/v1/user/getUserUnRead', 'as:userRoleId').reply<UnreadCounts>(),
  getUnreadSummary: get('/v1/message/unreadSummary').reply<UnreadSummary>(),
  getRedDotSummary: post('/v1/reddot/summary', 'as:userRoleId', {
    repeats: 'freely',
    visitors: true,
  }).reply<RedDotSummary>(),
  queryGroupNotificationList: get('/v1/msg/myGroupNoticeListV2').reply<Page<GroupNotification>>(),
  queryMarqueeInfo: get('/v1/gift/secure/queryMarquee', 'any:giftLogId giftType').reply<MarqueeInfo | null>(),
}
