import { get, post, whole } from '../operation'

export const paymentRows = {
  createOrder: post('/v1/payment/order/create', whole('skuId', 'payChannel', 'payType')),
  queryPaymentStatus: get('/v1/payment/order/query', ['orderId']),
  paymentLog: post('/v1/purse/secure/savePvUvRecord', whole('type', 'starSkuId')),
  createIosOrder: post('/v1/payment/order/create4ios', whole('skuId', 'payChannel', 'payType')),
  verifyAppleReceipt: post('/v1/payment/ios/iap', whole('receipt', 'orderId')),
  getPaymentSwitch: get('/v1/payment/switch'),
  checkRealNameRequired: post('/v1/payment/order/beforePayCheck', whole('orderPrice')),
  submitRealName: post('/v1/user/realNameAuth/secure/submit', whole('realName', 'idCardNo')),
  getRealNameInfo: post('/v1/user/realNameAuth/secure/info'),
}
