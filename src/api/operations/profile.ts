import { get, post, whole } from '../operation'

export const profileRows = {
  queryHobbyList: get('/v1/userBaseInfo/queryHobbyList'),
  saveGuideUserInfo: post('/v1/userBaseInfo/secure/add', ['userRoleId', 'gender', 'birth', 'hobby', 'planetIds']),
  queryUserInfo: get('/v1/userBaseInfo/queryUserInfo', ['userRoleId']),
  getPopInfo: get('/v1/userBaseInfo/queryPopInfo'),
  finishPop: post('/v1/userBaseInfo/finishPop', ['adventureId']),
  queryRoleCard: get('/v1/userBaseInfo/queryRoleCard', ['userRoleId']),
  saveRoleCard: post(
    '/v1/userBaseInfo/saveRoleCard',
    whole('userRoleId', 'labelIds', 'roleDesc', 'signatureTitle', 'signatureContent'),
  ),
  getUserGuideInfo: get('/v1/userBaseInfo/queryGuideTalkList'),

  getChildState: get('/v1/user/getAdolescentModel'),
  setChildPsw: post('/v1/user/setAdolescentPassword', ['adolescentPassword']),
  setChildModelState: post('/v1/user/setAdolescentModel', ['adolescentStatus', 'adolescentPassword']),
  verifydChildPsw: post('/v1/user/verifyPassword', ['adolescentPassword']),

  checkTriggeSecure: post('/v1/appReview/checkTrigger', whole('userRoleId', 'triggerType')),
  appReviewReportShow: post('/v1/appReview/reportShow', whole('userRoleId', 'triggerType')),
  appReviewReportRating: post('/v1/appReview/reportRating', whole('userRoleId', 'ratingStars')),

  updateRoleNameBRemark: post('/v1/friend/updateRoleNameBRemark', ['friendId', 'roleNameBRemark']),
  selectCreateGroupLimitInfo: get('/v1/group/secure/selectCreateGroupLimitInfo', whole('userRoleId')),
  selectJoinLimitInfo: get('/v1/groupMember/secure/selectJoinLimitInfo', whole('groupId', 'userRoleId')),

  getRedDotSummary: post('/v1/reddot/summary', ['userRoleId']),
  activityList: get('/v1/activityBanner/activityList', ['type']),
}
