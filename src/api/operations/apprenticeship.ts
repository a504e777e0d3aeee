import { post } from '../operation'
import type {
  ApprenticeConditions,
  ApprenticeDeclaration,
  ApprenticeOptions,
  ApprenticeTexts,
  Disciple,
  MasterDiscipleRelation,
  MasterGift,
  MasterGuard,
  MasterHousehold,
  MasterInfo,
  MasterValueGain,
} from '../records/apprenticeship'
import type { Page } from '../records/common'

export const apprenticeshipRows = {
  publishApprenticeDeclaration: post(
    '/v1/masterDisciple/declaration/secure/publish',
    'declarationType myUserRoleId declarationContent',
  ),
  updateApprenticeDeclaration: post(
    '/v1/masterDisciple/declaration/secure/update',
    'declarationType myUserRoleId declarationContent declarationId',
  ),
  queryApprenticeDeclarationDetail: post(
    '/v1/masterDisciple/declaration/secure/detail',
    'declarationType myUserRoleId',
  ).reply<ApprenticeDeclaration | null>(),
  queryApprenticeDeclarationList: post(
    '/v1/masterDisciple/declaration/secure/list',
    'myUserRoleId declarationType pageNum pageSize characterCategory characterCategoryThree',
    { fill: { myUserRoleId: 'callerOrRole' } },
  ).reply<Page<ApprenticeDeclaration>>(),
  deleteApprenticeDeclaration: post('/v1/masterDisciple/declaration/secure/delete', 'declarationId'),
  checkApprenticeMasterCondition: post(
    '/v1/masterDisciple/declaration/secure/checkMasterCondition',
    'myUserRoleId',
  ).reply<ApprenticeConditions>(),
  checkApprenticeCondition: post(
    '/v1/masterDisciple/declaration/secure/checkCondition',
    'masterUserRoleId discipleUserRoleId checkType',
  ).reply<ApprenticeConditions>(),
  masterDiscipleText: post('/v1/masterDisciple/apply/secure/applyText').reply<ApprenticeTexts>(),
  queryApprenticeDescriptions: post('/v1/masterDisciple/apply/secure/applyText').reply<ApprenticeTexts>(),
  apprenticeApply: post(
    '/v1/masterDisciple/apply/secure/apply',
    'masterUserRoleId discipleUserRoleId giftId applicationMessage source',
    { defaults: { source: 1 }, actingRole: 'discipleUserRoleId' },
  ).reply<{ masterDiscipleApplyId: string }>(),
  apprenticeAgree: post(
    '/v1/masterDisciple/apply/secure/pass',
    'myUserRoleId masterUserRoleId discipleUserRoleId masterDiscipleApplyId',
  ),
  apprenticeRefuse: post(
    '/v1/masterDisciple/apply/secure/refuse',
    'myUserRoleId masterUserRoleId discipleUserRoleId masterDiscipleApplyId',
  ),
  queryApprenticeApplyStatus: post(
    '/v1/masterDisciple/apply/secure/detail',
    'myUserRoleId masterDiscipleApplyId',
  ).reply<{ status: number }>(),
  masterRankList: post('/v1/masterDiscipleRelation/secure/masterRankList', '*'),
  masterDiscipleGuardList: post(
    '/v1/masterDiscipleRelation/secure/masterDiscipleGuardList',
    'pageNum pageSize myUserRoleId masterUserRoleId',
  ).reply<Page<MasterGuard>>(),
  masterDiscipleGiftList: post(
    '/v1/masterDiscipleRelation/secure/masterDiscipleGiftList',
    'pageNum pageSize myUserRoleId masterUserRoleId',
  ).reply<Page<MasterGift>>(),
  masterValueList: post(
    '/v1/masterDiscipleRelation/secure/masterValueList',
    'pageNum pageSize myUserRoleId masterUserRoleId',
  ).reply<Page<MasterValueGain>>(),
  queryMasterWitness: post(
    '/v1/masterDiscipleRelation/secure/queryMasterDiscipleWitnessOverview',
    'masterUserRoleId',
  ).reply<MasterInfo & { totalDiscipleNum: number }>(),
  masterWitnessList: post(
    '/v1/masterDiscipleRelation/secure/masterDiscipleWitnessList',
    'masterUserRoleId myUserRoleId pageNum pageSize',
  ).reply<Page<Disciple>>(),
  masterRelation: post(
    '/v1/masterDiscipleRelation/secure/masterDiscipleRelationDetail',
    'masterDiscipleRelationId myUserRoleId',
  ).reply<MasterDiscipleRelation>(),
  validateExpel: post(
    '/v1/masterDiscipleRelation/secure/validateExpelMaster',
    'myUserRoleId masterDiscipleRelationId masterUserRoleId discipleUserRoleId exitDeclaration',
  ).reply<{ canExpel: boolean; message: string }>(),
  expelMaster: post(
    '/v1/masterDiscipleRelation/secure/expelMaster',
    'myUserRoleId masterDiscipleRelationId masterUserRoleId discipleUserRoleId exitDeclaration',
  ),
  exitMaster: post(
    '/v1/masterDiscipleRelation/secure/exitMaster',
    'myUserRoleId masterDiscipleRelationId masterUserRoleId discipleUserRoleId exitDeclaration',
  ),
  queryHomepageApprenticeListInfo: post(
    '/v1/masterDiscipleRelation/secure/masterDiscipleDetail',
    'myUserRoleId userRoleId queryType',
  ).reply<MasterHousehold>(),
  queryHomepageApprenticeFields: post(
    '/v1/masterDiscipleRelation/secure/masterDiscipleProfile',
    'myUserRoleId userRoleId',
  ).reply<ApprenticeOptions>(),
}
