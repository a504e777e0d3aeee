import { get, post, whole } from '../operation'

export const walletRows = {
  queryWallet: get('/v1/purse/secure/balance'),
  queryStarDiamondSkuList: get('/v1/purse/secure/buyStarList', whole('platformType')),
  queryQibSkuList: get('/v1/purse/secure/qibExchangeList'),
  exchangeStarToQib: post('/v1/purse/secure/exchange', whole('id')),
  queryStarDiamondLogList: get('/v1/purse/secure/starLogList', whole('pageNum', 'pageSize', 'type')),
  getQibLogList: get('/v1/qibLog/secure/list', ['pageNum', 'pageSize', 'type']),
  getQibSkuList: get('/v1/sku/secure/list'),
}
