import { get, whole } from '../operation'

export const accountRows = {
  getUserInfo: get('/v1/user/info'),
  syncUserInfo: get('/v1/user/info'),
  syncUserInfoAggregate: get('/v1/user/infoAggregate'),
  queryGuideTalkList: get('/v1/userBaseInfo/queryTalkTermList'),
  queryGuidePointList: get('/v1/userBaseInfo/queryGuideTalkList'),
  getUnreadCount: get('/v1/user/getUserUnRead', whole('userRoleId')),
}
