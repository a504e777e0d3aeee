import { get, post } from '../operation'
import type { Badge, BadgeDetail, BadgeOverview, BadgeTypeTab, BadgeWall, WallStyle } from '../records/badge'
import type { List, Page } from '../records/common'

export const badgeRows = {
  getMyBadgeWall: get('/v1/badge/myBadgeWall', ['userRoleId'], {
    fill: { userRoleId: 'callerOrRole' },
  }).reply<BadgeWall>(),
  getBadgeOverview: get('/v1/badge/badgeOverview', ['userRoleId'], {
    fill: { userRoleId: 'callerOrRole' },
  }).reply<BadgeOverview>(),
  getBadgeTypeList: get('/v1/badge/typeList', ['userRoleId'], { fill: { userRoleId: 'callerOrRole' } }).reply<
    List<BadgeTypeTab>
  >(),
  getBadgeList: get('/v1/badge/badgeList', ['type', 'userRoleId', 'pageNum', 'pageSize'], {
    defaults: { pageNum: 1, pageSize: 20 },
    fill: { userRoleId: 'callerOrRole' },
  }).reply<Page<Badge>>(),
  getBadgeDetail: get('/v1/badge/badgeDetail', ['badgeId', 'groupId', 'userRoleId'], {
    fill: { userRoleId: 'callerOrRole' },
  }).reply<BadgeDetail>(),
  getMyBadgeList: get('/v1/badge/myBadgeList', ['type', 'userRoleId', 'pageNum', 'pageSize'], {
    defaults: { pageNum: 1, pageSize: 20 },
    fill: { userRoleId: 'callerOrRole' },
  }).reply<Page<Badge>>(),
  getMyWallList: get('/v1/badge/myWallList', ['userRoleId'], { fill: { userRoleId: 'callerOrRole' } }).reply<
    List<WallStyle>
  >(),
  getMyWallExchangeList: get('/v1/badge/myWallExchangeList', ['userRoleId'], {
    fill: { userRoleId: 'callerOrRole' },
  }).reply<List<WallStyle>>(),
  getBadgePopUpList: get('/v1/badge/getBadgePopUpList', ['userRoleId'], { fill: { userRoleId: 'callerOrRole' } }).reply<
    List<Badge>
  >(),
  decorateWall: post('/v1/badge/secure/decorateWall', ['userRoleId', 'wallType', 'badgeWearReqList']),
  useWall: post('/v1/badge/secure/useWall', ['wallType', 'userRoleId'], { fill: { userRoleId: 'callerOrRole' } }),
  receiveWall: post('/v1/badge/secure/receiveWall', ['wallType', 'userRoleId'], {
    fill: { userRoleId: 'callerOrRole' },
  }),
  buyWall: post('/v1/badge/secure/buyWall', ['wallType', 'userRoleId', 'value', 'valueType'], {
    fill: { userRoleId: 'callerOrRole' },
  }),
}
