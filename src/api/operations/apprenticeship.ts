import { post, whole } from '../operation'

export const apprenticeshipRows = {
  publishApprenticeDeclaration: post(
    '/v1/masterDisciple/declaration/secure/publish',
    whole('declarationType', 'myUserRoleId', 'declarationContent'),
  ),
  updateApprenticeDeclaration: post(
    '/v1/masterDisciple/declaration/secure/update',
    whole('declarationType', 'myUserRoleId', 'declarationContent', 'declarationId'),
  ),
  queryApprenticeDeclarationDetail: post(
    '/v1/masterDisciple/declaration/secure/detail',
    whole('declarationType', 'myUserRoleId'),
  ),
  queryApprenticeDeclarationList: post(
    '/v1/masterDisciple/declaration/secure/list',
    whole('myUserRoleId', 'declarationType', 'pageNum', 'pageSize', 'characterCategory', 'characterCategoryThree'),
    { fill: { myUserRoleId: 'callerOrRole' } },
  ),
  deleteApprenticeDeclaration: post('/v1/masterDisciple/declaration/secure/delete', whole('declarationId')),
  checkApprenticeMasterCondition: post(
    '/v1/masterDisciple/declaration/secure/checkMasterCondition',
    whole('myUserRoleId'),
  ),
  checkApprenticeCondition: post(
    '/v1/masterDisciple/declaration/secure/checkCondition',
    whole('masterUserRoleId', 'discipleUserRoleId', 'checkType'),
  ),
  masterDiscipleText: post('/v1/masterDisciple/apply/secure/applyText', whole()),
  queryApprenticeDescriptions: post('/v1/masterDisciple/apply/secure/applyText'),
  apprenticeApply: post(
    '/v1/masterDisciple/apply/secure/apply',
    ['masterUserRoleId', 'discipleUserRoleId', 'giftId', 'applicationMessage', 'source'],
    { defaults: { source: 1 } },
  ),
  apprenticeAgree: post('/v1/masterDisciple/apply/secure/pass', [
    'myUserRoleId',
    'masterUserRoleId',
    'discipleUserRoleId',
    'masterDiscipleApplyId',
  ]),
  apprenticeRefuse: post('/v1/masterDisciple/apply/secure/refuse', [
    'myUserRoleId',
    'masterUserRoleId',
    'discipleUserRoleId',
    'masterDiscipleApplyId',
  ]),
  queryApprenticeApplyStatus: post('/v1/masterDisciple/apply/secure/detail', ['myUserRoleId', 'masterDiscipleApplyId']),
  masterRankList: post('/v1/masterDiscipleRelation/secure/masterRankList', whole()),
  masterDiscipleGuardList: post(
    '/v1/masterDiscipleRelation/secure/masterDiscipleGuardList',
    whole('pageNum', 'pageSize', 'myUserRoleId', 'masterUserRoleId'),
  ),
  masterDiscipleGiftList: post(
    '/v1/masterDiscipleRelation/secure/masterDiscipleGiftList',
    whole('pageNum', 'pageSize', 'myUserRoleId', 'masterUserRoleId'),
  ),
  masterValueList: post(
    '/v1/masterDiscipleRelation/secure/masterValueList',
    whole('pageNum', 'pageSize', 'myUserRoleId', 'masterUserRoleId'),
  ),
  queryMasterWitness: post(
    '/v1/masterDiscipleRelation/secure/queryMasterDiscipleWitnessOverview',
    whole('masterUserRoleId'),
  ),
  masterWitnessList: post(
    '/v1/masterDiscipleRelation/secure/masterDiscipleWitnessList',
    whole('masterUserRoleId', 'myUserRoleId', 'pageNum', 'pageSize'),
  ),
  masterRelation: post(
    '/v1/masterDiscipleRelation/secure/masterDiscipleRelationDetail',
    whole('masterDiscipleRelationId', 'myUserRoleId'),
  ),
  validateExpel: post(
    '/v1/masterDiscipleRelation/secure/validateExpelMaster',
    whole('myUserRoleId', 'masterDiscipleRelationId', 'masterUserRoleId', 'discipleUserRoleId', 'exitDeclaration'),
  ),
  expelMaster: post(
    '/v1/masterDiscipleRelation/secure/expelMaster',
    whole('myUserRoleId', 'masterDiscipleRelationId', 'masterUserRoleId', 'discipleUserRoleId', 'exitDeclaration'),
  ),
  exitMaster: post(
    '/v1/masterDiscipleRelation/secure/exitMaster',
    whole('myUserRoleId', 'masterDiscipleRelationId', 'masterUserRoleId', 'discipleUserRoleId', 'exitDeclaration'),
  ),
  queryHomepageApprenticeListInfo: post('/v1/masterDiscipleRelation/secure/masterDiscipleDetail', [
    'myUserRoleId',
    'userRoleId',
    'queryType',
  ]),
  queryHomepageApprenticeFields: post('/v1/masterDiscipleRelation/secure/masterDiscipleProfile', [
    'myUserRoleId',
    'userRoleId',
  ]),
}
