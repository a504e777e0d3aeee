import { post, whole } from '../operation'

export const newbieRows = {
  getOpeningSteps: post('/v1/newbie/guide/openingSteps'),
  getScript: post('/v1/newbie/guide/scripts'),
  nodeConfig: post('/v1/newbie/guide/nodeConfig'),
  rewardConfig: post('/v1/newbie/guide/rewardConfig'),
  getIpConfig: post('/v1/newbie/guide/ipConfig'),
  saveInterestIp: post('/v1/newbie/guide/saveInterestIp', whole('configList')),
  recommendRoles: post('/v1/newbie/guide/recommendRoles', whole('pageNum', 'pageSize')),
  queryRecommendTabRoleList: post('/v1/newbie/guide/recommendRolesAll', ['pageNum', 'pageSize']),
  userSaveEvent: post('/v1/newbie/guide/saveEventLog', whole('event')),
  queryWeakGuide: post('/v1/newbie/weakGuide/query', whole('guideKeys', 'myUserRoleId')),
  reportWeakGuide: post('/v1/newbie/weakGuide/report', whole('guideList', 'myUserRoleId')),
  queryReceivedReward: post('/v1/newbie/guide/queryReceivedReward', whole()),
  grantReward: post('/v1/newbie/guide/grantReward', whole()),
  queryNewbieReward: post('/v1/newbie/reward', whole()),
}
