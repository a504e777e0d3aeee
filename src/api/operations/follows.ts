import { post } from '../operation'
import type { Page } from '../records/common'
import type { Follow } from '../records/role'

export const followRows = {
  userRoleFollow: post('/v1/userRoleFollow/secure/follow', 'fromUserRoleId toUserRoleId'),
  cancelFollow: post('/v1/userRoleFollow/secure/cancelFollow', 'fromUserRoleId toUserRoleId'),
  fanList: post('/v1/userRoleFollow/secure/fanList', 'pageNum pageSize userRoleId keywords', {
    actingRole: null,
  }).reply<Page<Follow>>(),
  followList: post('/v1/userRoleFollow/secure/followList', 'pageNum pageSize userRoleId keywords', {
    actingRole: null,
  }).reply<Page<Follow>>(),
  mutualList: post('/v1/userRoleFollow/secure/mutualList', 'pageNum pageSize userRoleId keywords', {
    actingRole: null,
  }).reply<Page<Follow>>(),
  countFanUnread: post('/v1/userRoleFollow/secure/countFanUnread', 'userRoleId').reply<number>(),
  fanRead: post('/v1/userRoleFollow/secure/fanRead', 'userRoleId'),
  removeFan: post('/v1/userRoleFollow/secure/removeFan', 'fromUserRoleId toUserRoleId', { actingRole: 'toUserRoleId' }),
}
