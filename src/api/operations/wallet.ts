import { get, post } from '../operation'
import type { List, Page } from '../records/common'
import type { Balance, ExchangeTier, StarTier, WalletLog } from '../records/wallet'

export const walletRows = {
  queryWallet: get('/v1/purse/secure/balance').reply<Balance>(),
  queryStarDiamondSkuList: get('/v1/purse/secure/buyStarList', 'platformType').reply<List<StarTier>>(),
  queryQibSkuList: get('/v1/purse/secure/qibExchangeList').reply<List<ExchangeTier>>(),
  exchangeStarToQib: post('/v1/purse/secure/exchange', 'id'),
  queryStarDiamondLogList: get('/v1/purse/secure/starLogList', 'pageNum pageSize type?').reply<Page<WalletLog>>(),
  getQibLogList: get('/v1/qibLog/secure/list', 'pageNum? pageSize? type?').reply<Page<WalletLog>>(),
  getQibSkuList: get('/v1/sku/secure/list'),
}
