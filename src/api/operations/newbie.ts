import { post } from '../operation'
import type { List, Page } from '../records/common'
import type { Interest, NewbieReward, OpeningStep, TutorialScript, WeakGuideState } from '../records/newbie'
import type { Role } from '../records/role'

export const newbieRows = {
  getOpeningSteps: post('/v1/newbie/guide/openingSteps').reply<OpeningStep[]>(),
  getScript: post('/v1/newbie/guide/scripts').reply<TutorialScript[]>(),
  nodeConfig: post('/v1/newbie/guide/nodeConfig').reply<{ nodeSteps: string }>(),
  rewardConfig: post('/v1/newbie/guide/rewardConfig'),
  getIpConfig: post('/v1/newbie/guide/ipConfig').reply<{ newbieIpConfigList: Interest[] }>(),
  saveInterestIp: post('/v1/newbie/guide/saveInterestIp', 'configList'),
  recommendRoles: post('/v1/newbie/guide/recommendRoles', 'pageNum pageSize').reply<Page<Role>>(),
  queryRecommendTabRoleList: post('/v1/newbie/guide/recommendRolesAll', 'pageNum pageSize').reply<Page<Role>>(),
  userSaveEvent: post('/v1/newbie/guide/saveEventLog', '*'),
  queryWeakGuide: post('/v1/newbie/weakGuide/query', 'guideKeys myUserRoleId').reply<List<WeakGuideState>>(),
  reportWeakGuide: post('/v1/newbie/weakGuide/report', 'guideList myUserRoleId'),
  queryReceivedReward: post('/v1/newbie/guide/queryReceivedReward', '*'),
  grantReward: post('/v1/newbie/guide/grantReward'),
  queryNewbieReward: post('/v1/newbie/reward').reply<NewbieReward>(),
}
