import { get, post, whole } from '../operation'

export const rankingRows = {
  getRankList: get('/v1/rank/listV2', whole('userRoleId', 'rankTime', 'rankType', 'roleId', 'pageNum')),
  getSelfRankDetail: get('/v1/rank/selfRankDetail', whole('userRoleId', 'rankTime', 'rankType')),
  getUnreadSummary: get('/v1/message/unreadSummary', whole()),
  getRedDotSummary: post('/v1/reddot/summary', ['userRoleId']),
  queryGroupNotificationList: get('/v1/msg/myGroupNoticeListV2'),
  queryMarqueeInfo: get('/v1/gift/secure/queryMarquee', ['giftLogId', 'giftType']),
}
