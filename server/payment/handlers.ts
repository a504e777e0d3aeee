import { paymentRows } from '@/api/operations/payments'
import { walletRows } from '@/api/operations/wallet'
import { PAYMENT_CHANNEL, PaymentStatus } from '@/base/enums'
import { text, whole } from '../arguments'
import { answer, Refusal } from '../handler'
import { createOrder, orderRow, redeemAppleReceipt, starTiers } from './payments'

export const orders = answer(paymentRows, {
  createOrder({ skuId, payChannel }, { database, account }) {
    const orderId = createOrder(database, account.id, text(skuId))
    if (whole(payChannel) === PAYMENT_CHANNEL.ALIPAY) return { orderId, orderStr: `out_trade_no=${orderId}` }
    const timestamp = String(Math.floor(Date.now() / 1000))
    const service = { appId: 'local', partnerId: 'local', packageValue: 'Sign=WXPay', nonceStr: orderId, sign: 'local' }
    return { orderId, data: { ...service, prepayId: orderId, timestamp } }
  },

  createIosOrder: ({ skuId }, { database, account }) => createOrder(database, account.id, text(skuId)),

  queryPaymentStatus({ orderId }, { database, account }) {
    const order = orderRow(database, text(orderId))
    if (order?.userId !== account.id) throw new Refusal('该订单不存在')
    return order.paidAt ? PaymentStatus.DONE : PaymentStatus.PENDING
  },

  verifyAppleReceipt: ({ receipt, orderId }, { database, account }) =>
    redeemAppleReceipt(database, account.id, text(orderId), text(receipt)) ? 'success' : 'fail',
})

export const wallet = answer(walletRows, {
  queryWallet: (_, { account: { usableQib, usableStar } }) => ({ usableQib, usableStar }),
  queryStarDiamondSkuList: () => ({ dataList: starTiers }),
})
