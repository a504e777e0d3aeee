import { post } from '../operation'

export const anniversaryRows = {
  getBoughtFestiveGiftList: post('/v1/anniversary/secure/giftPackPurchaseList'),
  useFestiveGift: post('/v1/anniversary/secure/useGiftPack', ['userRoleId', 'packId', 'friendUserRoleId']),
  editAddressInfo: post('/v1/anniversary/secure/addressSave', [
    'addressId',
    'name',
    'phone',
    'birthday',
    'province',
    'city',
    'district',
    'provinceCode',
    'cityCode',
    'districtCode',
    'detailAddress',
  ]),
  getAddressList: post('/v1/anniversary/secure/addressList'),
  getBannerList: post('/v1/anniversary/secure/bannerList', ['position']),
  getMainActivityRedDotStatus: post('/v1/dailyLottery/secure/hasNew'),
  getAnniversaryOverview: post('/v1/anniversary/secure/overview'),
  getMonthlySignInOverview: post('/v1/anniversary/secure/signInOverview'),
  getDailyZudizuvodCoin: post('/v1/anniversary/secure/checkDailyQib'),
  claimDailyZudizuvodCoin: post('/v1/anniversary/secure/claimDailyQib'),
}
