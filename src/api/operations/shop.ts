import { get, post, whole } from '../operation'

export const shopRows = {
  getItemTypeList: get('/v1/itemShop/secure/typeListV2', whole('shopType')),
  getMyDecorateTypeList: get('/v1/itemShop/secure/typeListV2', whole('shopType', 'userRoleId')),
  shopTypeNew: get('/v1/itemShop/secure/typeNew'),
  getShopItemList: get('/v1/itemShop/secure/itemList', whole('type', 'pageNum', 'pageSize')),
  exchangeItem: post('/v1/itemShop/secure/exchange', whole('num', 'itemId', 'type'), { fill: { userRoleId: 'role' } }),
  getMyBag: get('/v1/itemShop/secure/myItemList', whole('type', 'pageNum', 'pageSize')),
  useItem: post('/v1/itemShop/secure/giveShopItem', whole('type', 'userRoleIdFrom', 'userRoleId', 'shopItemId')),
  getExpireItem: get('/v1/itemShop/secure/queryItemDetail', whole('shopItemId')),
  getMyDecorateList: get('/v1/itemShop/secure/myDecorateList', whole('type', 'pageNum', 'userRoleId', 'pageSize')),
  useDecorate: post('/v1/itemShop/secure/userDecorate', whole('type', 'userRoleId', 'shopItemId')),
  giveAppearanceGift: post('/v1/itemShop/secure/giveFriendItem', [
    'userRoleFromId',
    'userRoleToId',
    'type',
    'shopItemId',
    'blessings',
  ]),
  claimAppearanceGift: post('/v1/itemShop/secure/receiveFriendItem', [
    'userRoleId',
    'giveItemLogId',
    'imMsgId',
    'cloudCustomData',
  ]),
  queryGiftSendLog: get('/v1/itemShop/secure/giveItemLogList', whole('pageNum', 'pageSize', 'type', 'userRoleId')),
  queryGiftSendLogDetail: get('/v1/itemShop/secure/giveItemLogDetail', whole('type', 'giveItemLogId')),
}
