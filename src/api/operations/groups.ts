import { get, post, whole } from '../operation'

export const groupRows = {
  getusergrouplist: get('/v1/group/secure/findUserRoleGroupList', ['pageNum', 'pageSize', 'lastTime']),
  getGroupSyncAggregate: get('/v1/group/secure/listAggregate', ['pageNum', 'pageSize', 'lastTime']),
  queryMyJoinedGroupList: get('/v1/group/secure/findUserRoleGroupListV2', ['pageNum', 'pageSize']),
  creategroup: post('/v1/group/secure/create', [
    'userRoleId',
    'groupName',
    'groupCode',
    'groupHead',
    'groupDesc',
    'upperLimit',
  ]),
  getgrouplist: get('/v1/group/secure/serach', [
    'groupSearchPattern',
    'groupName',
    'groupNumber',
    'pageNum',
    'pageSize',
  ]),
  getGroupListNew: get(
    '/v1/group/secure/searchV2',
    whole('pageNum', 'pageSize', 'groupSearchPattern', 'searchContent'),
  ),
  getGroupRecommendList: get('/v1/group/secure/queryGroupRecommend', whole('pageNum', 'pageSize')),
  getgroupdetails: get('/v1/group/secure/detailsV2', ['groupId']),
  getGroupDetailAggregate: get('/v1/group/secure/detailAggregate', ['groupId', 'userRoleId']),
  updategroupdetail: post('/v1/group/secure/update', [
    'groupId',
    'groupName',
    'groupHead',
    'groupDesc',
    'groupUserRoleId',
    'muteAllMember',
    'userRoleId',
    'notification',
    'notificationId',
    'isPopUpNotice',
  ]),
  setGroupStageSwitch: post('/v1/group/secure/setStageSwitch', ['userRoleId', 'groupId', 'openStageSwitch']),
  securedestroyGroup: post('/v1/group/secure/destroyGroup', ['groupId', 'userRoleId']),
  findGroupNoticeList: get('/v1/group/secure/fingGroupNoticeList', ['groupId']),
  findGroupRoleList: get('/v1/group/secure/findGroupRoleList', ['groupId', 'pageNum', 'pageSize'], {
    defaults: { pageNum: 1, pageSize: 150 },
  }),
  findGroupAdministratorList: get('/v1/group/secure/adminMemberList', ['groupId', 'pageNum', 'pageSize'], {
    defaults: { pageNum: 1, pageSize: 100 },
  }),
  queryUserGroupContainAdmin: get('/v1/group/secure/queryAdminGroup'),
  getAtAllCount: get('/v1/group/secure/getAtAllCount', ['userRoleId', 'groupId']),
  saveAtAllCount: post('/v1/group/secure/saveAtAllCount', ['userRoleId', 'groupId']),
  setGroupChatTalkLevelLimit: post('/v1/group/secure/setTalkLevel', whole('groupId', 'talkLevel')),
  findNewGroupNotice: get('/v1/group/secure/findNewGroupNotice', whole('groupId')),
  setShowGroupLevel: post('/v1/group/secure/setShowLevel', ['userRoleId', 'groupId', 'showLevel']),
  setShowGroupRank: post('/v1/group/secure/setShowRank', ['userRoleId', 'groupId', 'showRank']),
  groupNoticeRead: post('/v1/group/secure/groupNoticeRead', whole('msgId', 'userId', 'groupId')),
  queryCreateGroupPermission: get('/v1/group/secure/selectCreateGroupCert', ['userRoleId']),

  joingroup: post('/v1/grouplog/secure/applicationGroup', ['userRoleIdFrom', 'groupId', 'addWording']),
  getgroupReqList: get('/v1/grouplog/secure/findApplyList', ['pageNum', 'pageSize', 'groupId', 'handleUserRoleId']),
  groupApplyAgree: post('/v1/grouplog/joinGroupOk', ['groupLogId', 'handleUserRoleId']),
  joinGroupRefuse: post('/v1/grouplog/joinGroupRefuse', ['groupLogId', 'handleUserRoleId', 'rejectReason']),
  guanliSwitchRoletype: post('/v1/grouplog/adminSwitchPid', ['groupId', 'msgSeq', 'userRoleId', 'fromRoleType']),

  queryGroupLevelStage: get('/v1/groupLevelStage/queryLevelStage', ['groupId'], {
    fixed: { pageNum: 1, pageSize: 100 },
  }),
  setGroupLevelStage: post('/v1/groupLevelStage/setRank', ['userRoleId', 'groupId', 'levelStageId', 'rank']),
  batchQueryGroupMemberLevelStage: post('/v1/userRole/batchGroupRank', ['userRoleIds', 'groupId']),

  getGroupNotificationByPages: get('/v1/dialogueInfo/queryGroupInfoV2', ['pageNum', 'pageSize']),
  getGroupNotificationOneGroup: get('/v1/dialogueInfo/querySingleGroupInfo', ['groupId']),
  getmyGroupNotificList: get('/v1/msg/myGroupNoticeListV2', ['pageNum', 'pageSize', 'startTime', 'direction'], {
    defaults: { startTime: '', direction: 0 },
  }),
  getmyGroupApplyList: get(
    '/v1/msg/myGroupApplyList',
    ['pageNum', 'pageSize', 'notifiStatus', 'sortField', 'sortOrder'],
    { defaults: { sortField: 'createdAt', sortOrder: 'desc' } },
  ),
  getmyGroupMsgList: get('/v1/msg/myGroupMsgList', ['groupId', 'lastReadTime', 'msgSeq', 'direction', 'pageSize'], {
    defaults: { direction: 0, pageSize: 50 },
  }),
  judgeMutedMyRole: get('/v1/userRole/secure/selectIsMute', ['userRoleId']),
}
