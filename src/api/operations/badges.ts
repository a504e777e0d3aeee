import { get, post } from '../operation'

export const badgeRows = {
  getMyBadgeWall: get('/v1/badge/myBadgeWall', ['userRoleId'], { fill: { userRoleId: 'callerOrRole' } }),
  getBadgeOverview: get('/v1/badge/badgeOverview', ['userRoleId'], { fill: { userRoleId: 'callerOrRole' } }),
  getBadgeTypeList: get('/v1/badge/typeList', ['userRoleId'], { fill: { userRoleId: 'callerOrRole' } }),
  getBadgeList: get('/v1/badge/badgeList', ['type', 'userRoleId', 'pageNum', 'pageSize'], {
    defaults: { pageNum: 1, pageSize: 20 },
    fill: { userRoleId: 'callerOrRole' },
  }),
  getBadgeDetail: get('/v1/badge/badgeDetail', ['badgeId', 'groupId', 'userRoleId'], {
    fill: { userRoleId: 'callerOrRole' },
  }),
  getMyBadgeList: get('/v1/badge/myBadgeList', ['type', 'userRoleId', 'pageNum', 'pageSize'], {
    defaults: { pageNum: 1, pageSize: 20 },
    fill: { userRoleId: 'callerOrRole' },
  }),
  getMyWallList: get('/v1/badge/myWallList', ['userRoleId'], { fill: { userRoleId: 'callerOrRole' } }),
  getMyWallExchangeList: get('/v1/badge/myWallExchangeList', ['userRoleId'], { fill: { userRoleId: 'callerOrRole' } }),
  getBadgePopUpList: get('/v1/badge/getBadgePopUpList', ['userRoleId'], { fill: { userRoleId: 'callerOrRole' } }),
  decorateWall: post('/v1/badge/secure/decorateWall', ['userRoleId', 'wallType', 'badgeWearReqList']),
  useWall: post('/v1/badge/secure/useWall', ['wallType', 'userRoleId'], { fill: { userRoleId: 'callerOrRole' } }),
  receiveWall: post('/v1/badge/secure/receiveWall', ['wallType', 'userRoleId'], {
    fill: { userRoleId: 'callerOrRole' },
  }),
  buyWall: post('/v1/badge/secure/buyWall', ['wallType', 'userRoleId', 'value', 'valueType'], {
    fill: { userRoleId: 'callerOrRole' },
  }),
}
