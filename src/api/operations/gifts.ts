import { get, post } from '../operation'

export const giftRows = {
  getGiftOverview: get(
    '/v1/gift/secure/overview',
    ['tabType', 'pageNum', 'pageSize', 'bagContainBond', 'bagOnlyMaster'],
    { defaults: { pageNum: 1, pageSize: 20, bagContainBond: 0, bagOnlyMaster: 0 }, fill: { userRoleId: 'role' } },
  ),
  giveGift2025: post('/v1/gift/secure/newGive', [
    'userRoleIdFrom',
    'userRoleIdTo',
    'postId',
    'giveType',
    'tabType',
    'giftId',
    'giftCount',
    'bondRelationId',
    'masterDiscipleRelationType',
    'masterDiscipleRelationId',
    'hasContinueClick',
  ]),
  getGiftList: get('/v1/gift/secure/list'),
  exchangeGift: post('/v1/gift/secure/exchange', ['id', 'giftCount']),
  getGiftLogList: get('/v1/gift/secure/logList', ['pageNum', 'pageSize', 'type']),
  giveGift: post('/v1/gift/secure/give', ['id', 'giftCount', 'userRoleIdFrom', 'userRoleIdTo']),
  ungiveGift: post('/v1/gift/secure/giveFail', ['giftLogId', 'userRoleIdFrom', 'userRoleIdTo']),

  queryStarValueRank: get('/v1/giftCost/secure/list', ['pageNum', 'pageSize', 'userRoleIdTo']),
  updateMessageBoard: post('/v1/giftCost/secure/update', ['id', 'userRoleIdA', 'userRoleIdB', 'messageBoard']),
  queryRoleGiftLog: get('/v1/giftLog/secure/list', ['pageNum', 'pageSize', 'userRoleIdTo']),
  giftLogReceivedSummary: get('/v1/giftLog/secure/receivedSummary', ['pageNum', 'pageSize', 'userRoleIdTo']),
}
