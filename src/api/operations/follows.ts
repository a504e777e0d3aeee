import { post } from '../operation'
import type { Page } from '../records/common'
import type { Follow } from '../records/role'

export const followRows = {
  userRoleFollow: post('/v1/userRoleFollow/secure/follow', 'as:fromUserRoleId to:toUserRoleId', {
    sets: true,
    setting: 'follow fromUserRoleId toUserRoleId',
  }),
  cancelFollow: post('/v1/userRoleFollow/secure/cancelFollow', 'as:fromUserRoleId to:toUserRoleId', {
    sets: true,
    setting: 'follow fromUserRoleId toUserRoleId',
    teens: true,
  }),
  fanList: post('/v1/userRoleFollow/secure/fanList', 'pageNum pageSize to:userRoleId note:keywords', {
    repeatable: true,
  }).reply<Page<Follow>>(),
  followList: post('/v1/userRoleFollow/secure/followList', 'pageNum pageSize to:userRoleId note:keywords', {
    repeatable: true,
  }).reply<Page<Follow>>(),
  mutualList: post('/v1/userRoleFollow/secure/mutualList', 'pageNum pageSize to:userRoleId note:keywords', {
    repeatable: true,
  }).reply<Page<Follow>>(),
  countFanUnread: post('/v1/userRoleFollow/secure/countFanUnread', 'as:userRoleId', {
    repeatable: true,
  }).reply<number>(),
  fanRead: post('/v1/userRoleFollow/secure/fanRead', 'as:userRoleId', { repeatable: true }),
  removeFan: post('/v1/userRoleFollow/secure/removeFan', 'to:fromUserRoleId as:toUserRoleId', {
    teens: true,
    repeatable: true,
  }),
}
