import { get, post } from '../operation'

export const friendRows = {
  queryKuolieTags: get('/v1/sys/incPurpose'),
  searchUserRoleList: post('/v1/userRole/list', [
    'roleIds',
    'roleId',
    'excludeUserRoleIds',
    'name',
    'userNum',
    'pageSize',
    'pageNum',
  ]),
  searchUserRoleListNew: post('/v1/userRole/search', ['name', 'pid', 'pageSize', 'pageNum'], {
    fill: { myUserRoleId: 'role' },
  }),
  searchUserRoleUnified: post('/v1/userRole/unifiedSearch', ['keyword', 'pageSize', 'pageNum'], {
    fill: { myUserRoleId: 'role' },
  }),
  searchUserRoleRandomList: post('/v1/userRole/randomList', ['roleIds', 'tags', 'manifesto', 'pageSize'], {
    fill: { myUserRoleId: 'role' },
  }),
  getOneMatchUserRole: post('/v1/userRole/randomOneByTag', [], { fill: { myUserRoleId: 'role' } }),

  friendApply: post('/v1/friend/secure/zovFriendReq', [
    'userRoleIdFrom',
    'userRoleIdTo',
    'addWording',
    'addSource',
    'isFollow',
  ]),
  friendApplyAgree: post('/v1/friend/secure/zovFriendOk', ['id', 'friendId', 'userRoleIdFrom', 'userRoleIdTo']),
  friendApplyReject: post('/v1/friend/secure/zovFriendReject', ['id', 'friendId', 'userRoleIdFrom', 'userRoleIdTo']),
  friendApplyIgnore: post('/v1/friend/secure/zovFriendIgnore', ['id', 'friendId', 'userRoleIdFrom', 'userRoleIdTo']),
  zovFriendAllIgnore: post('/v1/friend/secure/zovFriendAllIgnore'),
  deleteFriend: post('/v1/friend/secure/zovFriendDelete', ['id', 'friendId', 'userRoleIdFrom', 'userRoleIdTo']),
  followUser: post('/v1/friend/secure/follow', ['id', 'friendId', 'userRoleIdFrom', 'userRoleIdTo']),
  unfollowUser: post('/v1/friend/secure/unfollow', ['id', 'friendId', 'userRoleIdFrom', 'userRoleIdTo']),
  getFriendReqList: get('/v1/friend/zovFriendReqList', ['pageNum', 'pageSize', 'reqType', 'reqStatus']),
  getFriendList: get('/v1/friend/myListV2', ['pageNum', 'pageSize', 'isFollow', 'updatedAt']),
  searchFriendList: get('/v1/friend/search', ['userRoleId', 'roleName', 'pageNum', 'pageSize']),
  getFriendDetail: get('/v1/friend/detail', ['id', 'friendId', 'userRoleIdFrom', 'userRoleIdTo']),
  queryFriendProfile: get('/v1/friend/profile', ['myUserRoleId', 'targetUserRoleId']),

  queryFriendShipLevelUpInfo: get('/v1/friendInteract/query', ['userRoleIdA', 'userRoleIdB']),
  queryFriendShipInfo: get('/v1/friendInteract/info', ['userRoleIdA', 'userRoleIdB']),
  queryFriendShipGiftList: get('/v1/friendInteract/giftInfo', ['userRoleIdA', 'userRoleIdB', 'type']),
  queryFriendShipRuleNode: get('/v1/friendInteract/queryFriendMilestones'),

  sayHello: post('/v1/helloLog/save', ['myUserRoleId', 'userRoleIdTo']),
  getMyHelloList: get('/v1/helloLog/myPageList', ['pageNum', 'pageSize']),
  getBlackList: get('/v1/report/myBlacklist'),
  judgeBlackMe: get('/v1/report/hasBlackMe', ['userRoleIdFrom', 'userRoleIdTo']),
  addBlackList: post('/v1/report/secure/blacklist', ['userRoleIdFrom', 'userRoleIdTo']),
  unBlackList: post('/v1/report/secure/unblacklist', ['userRoleIdFrom', 'userRoleIdTo']),
}
