import { get, post, whole } from '../operation'

export const bondRows = {
  relationshipApply: post('/v1/bond/secure/apply', [
    'userRoleId',
    'toUserRoleId',
    'bondCardId',
    'positionType',
    'declaration',
  ]),
  relationshipRevoke: post('/v1/bond/secure/revoke', ['userRoleId', 'bondApplyId']),
  relationshipAccept: post('/v1/bond/secure/pass', ['userRoleId', 'bondApplyId']),
  relationshipRefuse: post('/v1/bond/secure/refuse', ['userRoleId', 'bondApplyId']),
  relationshipApplyDetail: get('/v1/bond/secure/detail', ['bondApplyId'], { fill: { userRoleId: 'role' } }),
  queryCheckBindBond: post('/v1/bond/secure/checkBindBond', whole('userRoleId', 'toUserRoleId')),
  queryFriendBond: get('/v1/bond/secure/queryFriendBond', whole('userRoleId', 'pageNum', 'pageSize')),
  editCardFace: post('/v1/bond/secure/setCardFace', ['userRoleId', 'bondRelationId', 'cardFace']),
  queryBondAlumList: get('/v1/bond/secure/bondAlbum', ['userRoleId', 'pageNum', 'pageSize']),
  queryBondAlumDetail: get('/v1/bond/secure/bondHistory', ['userRoleId', 'bondCardId']),

  bondRelationDetail: get('/v1/bond/secure/bondRelationDetail', whole('bondRelationId', 'userRoleId')),
  saveBondRelationSettings: post(
    '/v1/bond/secure/saveBondDisplay',
    whole('bondRelationId', 'bondType', 'userRoleId', 'cardFace', 'declaration', 'positionType', 'memberPositions'),
  ),
  queryBondWitnessOverview: get('/v1/bond/secure/queryBondWitnessOverview', whole('userRoleId')),
  queryBondWitnessList: get(
    '/v1/bond/secure/bondWitnessList',
    whole('userRoleId', 'myUserRoleId', 'pageNum', 'pageSize'),
  ),
  queryBondRelationList: get('/v1/bond/secure/bondRelationList', whole()),
  queryBondRelationGuardList: get(
    '/v1/bond/secure/bondRelationGuardList',
    whole('pageNum', 'pageSize', 'bondRelationId'),
  ),
  queryBondRelationGiftList: get(
    '/v1/bond/secure/bondRelationGiftList',
    whole('pageNum', 'pageSize', 'bondRelationId'),
  ),
  queryBondRelationValueList: get('/v1/bond/secure/bondValueList', whole('pageNum', 'pageSize', 'bondRelationId')),
  drillLevelList: get('/v1/bond/secure/drillLevelList', whole()),
  bondDrillUpgrade: post('/v1/bond/secure/drillUpgrade', ['bondRelationId'], { fill: { userRoleId: 'role' } }),

  queryBondRescissionDetail: get('/v1/bond/secure/rescissionDetail', whole('bondRelationId', 'userRoleId')),
  queryliftBondDetail: get('/v1/bond/secure/liftBondDetail', ['bondApplyId'], { fill: { userRoleId: 'role' } }),
  applyRescission: post(
    '/v1/bond/secure/applyRescission',
    whole('userRoleId', 'bondRelationId', 'rescissionPrice', 'currencyType', 'rescissionType', 'rescissionDeclaration'),
  ),
  applyRescissionPass: post('/v1/bond/secure/applyRescissionPass', whole('bondApplyId', 'userRoleId')),
  applyRescissionRefuse: post('/v1/bond/secure/applyRescissionRefuse', whole('bondApplyId', 'userRoleId')),
  recoveryBond: post('/v1/bond/secure/recovery', whole()),

  relationshipGroupApply: post('/v1/bondGroup/secure/create', ['userRoleId', 'members', 'bondCardId', 'declaration']),
  relationshipGroupAccept: post('/v1/bondGroup/secure/accept', ['userRoleId', 'applyId']),
  relationshipGroupRefuse: post('/v1/bondGroup/secure/refuse', ['userRoleId', 'applyId']),
  relationshipGroupRescission: post('/v1/bondGroup/secure/applyRescission', [
    'userRoleId',
    'bondRelationId',
    'rescissionType',
    'rescissionDeclaration',
    'rescissionPrice',
    'currencyType',
  ]),
  relationshipGroupRescissionAccept: post('/v1/bondGroup/secure/applyRescissionPass', ['userRoleId', 'applyId']),
  relationshipGroupRescissionRefuse: post('/v1/bondGroup/secure/applyRescissionRefuse', ['userRoleId', 'applyId']),

  rankbondRelationList: get('/v1/rank/bondRelationList', whole()),
  rankbondRelationList2: get('/v1/rank/bondRelationListV2', whole('pageNum', 'pageSize', 'userRoleId')),
}
