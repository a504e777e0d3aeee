import { get, post, whole } from '../operation'

export const userRoleRows = {
  queryUserRoleIds: get('/v1/userRole/myUserRoleIds'),
  queryUserRoleList: get('/v1/userRole/myList'),
  getMyRoleList: get('/v1/userRole/myPageListV2', ['pageNum', 'pageSize', 'planetId', 'isLastUserSort'], {
    fixed: { type: 0 },
  }),
  queryUserRoleListV2: get('/v1/userRole/myPageListV2', ['type', 'pageNum', 'pageSize', 'myUserRoleId']),
  setMyRoleTop: post('/v1/userRole/secure/top', ['userRoleId', 'type']),
  selectRole: post('/v1/userRole/choose', whole('roleId', 'isNewbie')),
  selectRolewithheadimg: post('/v1/userRole/choose', whole('roleId', 'isNewbie')),
  queryUserRoleDetail: get('/v1/userRole/detail', ['id', 'entranceRequestSource'], {
    defaults: { entranceRequestSource: '' },
    fill: { myUserRoleId: 'role' },
  }),
  queryUserRoleBaseInfo: get('/v1/userRole/baseInfo', ['id']),
  queryDeriveCategoryInfo: get('/v1/userRole/deriveCategoryInfo', ['id']),
  modifyUserRoleInfo: post('/v1/userRole/secure/update', [
    'id',
    'headBg',
    'headIcon',
    'signature',
    'tags',
    'cardBg',
    'isRecoverHead',
  ]),
  queryTopicPreferenceList: get('/v1/userRole/secure/topicPreference/list', ['pid', 'type']),
  searchTopicPreferenceList: get('/v1/planetTopic/search', ['keyword']),
  addTopicPreference: post('/v1/userRole/secure/topicPreference/add', ['pid', 'topicId', 'topic', 'type', 'isNew']),
  removeTopicPreference: post('/v1/userRole/secure/topicPreference/remove', ['pid', 'topic', 'type']),
  hideMyRole: post('/v1/userRole/secure/hide', ['id']),
  queryUserRoleInfo: get('/v1/userRole/secure/queryUserRoleInfo', ['userRoleId', 'myUserRoleId']),
  queryRandomNum: get('/v1/userRole/secure/queryRandomNum', ['userRoleId']),
  getUserUsingItemList: post('/v1/userRole/myUsingItemList', whole('userRoleIds')),
  selectCreateRoleLimitInfo: get('/v1/userRole/secure/selectCreateRoleLimitInfo', whole('userRoleId')),
  getRoleProfile: get('/v1/userRole/profile', ['myUserRoleId', 'userRoleId']),
  checkUploadImage: post('/v1/roleHead/checkUploadImage', whole('type')),
}
