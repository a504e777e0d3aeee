import { post } from '../operation'
import type { Page } from '../records/common'
import type { ImmersionAct, ImmersionState } from '../records/immersion'

export const immersionRows = {
  startImmersion: post('/v1/immersion/theater/secure/enable', 'fromUserRoleId toUserRoleId').reply<{
    theaterId: string
    storyId: string
  }>(),
  leaveImmersion: post('/v1/immersion/theater/secure/leave', 'myUserRoleId theaterId storyId'),
  queryImmersionDetail: post(
    '/v1/immersion/theater/secure/detail',
    'fromUserRoleId toUserRoleId',
  ).reply<ImmersionState>(),
  queryImmersionConfig: post('/v1/immersion/config/secure/getConfig').reply<{ playDescription: string }>(),
  startImmersionSceneEdit: post('/v1/immersion/act/secure/startEditConfig', 'myUserRoleId theaterId storyId'),
  heartbeatImmersionSceneEdit: post('/v1/immersion/act/secure/editHeartbeat', 'myUserRoleId theaterId storyId'),
  completeImmersionSceneEdit: post('/v1/immersion/act/secure/completeEditConfig', 'myUserRoleId theaterId storyId'),
  queryImmersionSceneList: post(
    '/v1/immersion/act/secure/actList',
    'myUserRoleId theaterId storyId pageNum pageSize',
  ).reply<Page<ImmersionAct>>(),
  addImmersionScene: post(
    '/v1/immersion/act/secure/addAct',
    'myUserRoleId theaterId storyId title content backgroundImage',
  ),
  editImmersionScene: post(
    '/v1/immersion/act/secure/editAct',
    'myUserRoleId theaterId storyId title content backgroundImage actId',
  ),
  deleteImmersionScene: post('/v1/immersion/act/secure/deleteAct', 'myUserRoleId theaterId storyId actId'),
  sortOrderImmersionScene: post(
    '/v1/immersion/act/secure/sortAct',
    'myUserRoleId theaterId storyId sourceActId targetActId',
  ),

  startStory: post('/v1/immersion/story/secure/startStory', 'myUserRoleId theaterId storyId'),
  acceptStartStory: post('/v1/immersion/story/secure/acceptStart', 'myUserRoleId theaterId storyId'),
  refuseStartStory: post('/v1/immersion/story/secure/refuseStart', 'myUserRoleId theaterId storyId'),
  nextAct: post('/v1/immersion/story/secure/nextAct', 'myUserRoleId theaterId storyId'),
  acceptNextAct: post('/v1/immersion/story/secure/acceptNextAct', 'myUserRoleId theaterId storyId'),
  refuseNextAct: post('/v1/immersion/story/secure/refuseNextAct', 'myUserRoleId theaterId storyId'),
  endStory: post('/v1/immersion/story/secure/endStory', 'myUserRoleId theaterId storyId'),
  acceptEndStory: post('/v1/immersion/story/secure/acceptEnd', 'myUserRoleId theaterId storyId'),
  refuseEndStory: post('/v1/immersion/story/secure/refuseEnd', 'myUserRoleId theaterId storyId'),
}
