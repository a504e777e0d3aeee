import { post, whole } from '../operation'

export const followRows = {
  userRoleFollow: post('/v1/userRoleFollow/secure/follow', whole('fromUserRoleId', 'toUserRoleId')),
  cancelFollow: post('/v1/userRoleFollow/secure/cancelFollow', whole('fromUserRoleId', 'toUserRoleId')),
  fanList: post('/v1/userRoleFollow/secure/fanList', whole('pageNum', 'pageSize', 'userRoleId', 'keywords')),
  followList: post('/v1/userRoleFollow/secure/followList', whole('pageNum', 'pageSize', 'userRoleId', 'keywords')),
  mutualList: post('/v1/userRoleFollow/secure/mutualList', whole('pageNum', 'pageSize', 'userRoleId', 'keywords')),
  countFanUnread: post('/v1/userRoleFollow/secure/countFanUnread', whole('userRoleId')),
  fanRead: post('/v1/userRoleFollow/secure/fanRead', whole('userRoleId')),
  removeFan: post('/v1/userRoleFollow/secure/removeFan', whole('fromUserRoleId', 'toUserRoleId')),
}
