/*
 * Answers the app's calls about orders, real names and the wallet, leaving most rules to the
 * modules beside it. An order is created for a payment channel and then paid outside;
 * `hearPayments` credits what has been heard by the time the app asks for a status or its
 * balances, so both handlers call it before they read. Apple purchases go another way: they are
 * credited when a receipt is handed in.
 */
import { paymentRows } from '@/api/operations/payments'
import { walletRows } from '@/api/operations/wallet'
import { CurrencyType, PAYMENT_CHANNEL, PaymentStatus } from '@/base/enums'
import { tryOut } from '../accounts/tries'
import { text, whole } from '../arguments'
import { answer, Refusal } from '../handler'
import { own } from '../own'
import { ledgerPage } from './ledger'
import { closeOrder, createOrder, hearPayments, orderOfSale, orderRow, redeemAppleReceipt, type Order } from './orders'
import { realNameInfo, verifyRealName } from './real-name'
import { balancesOf } from './purse'
import { checkPayment } from './spending-limits'
import { starTiers } from './star-tiers'

export const orders = answer(paymentRows, {
  createOrder({ skuId, payChannel }, { database, account }) {
    // Whatever isn't Alipay becomes WeChat, so an Apple order can't be made here and has its own
    // handler.
    const channel = whole(payChannel) === PAYMENT_CHANNEL.ALIPAY ? PAYMENT_CHANNEL.ALIPAY : PAYMENT_CHANNEL.WECHAT
    const orderId = createOrder(database, account, text(skuId), channel)
    // Alipay's order text carries the order id as `out_trade_no`; for WeChat the prepay id does.
    if (channel === PAYMENT_CHANNEL.ALIPAY) return { orderId, orderStr: `out_trade_no=${orderId}` }
    const timestamp = String(Math.floor(Date.now() / 1000))
    const service = { appId: 'local', partnerId: 'local', packageValue: 'Sign=WXPay', nonceStr: orderId, sign: 'local' }
    return { orderId, data: { ...service, prepayId: orderId, timestamp } }
  },

  createIosOrder: ({ skuId }, { database, account }) =>
    createOrder(database, account, text(skuId), PAYMENT_CHANNEL.APPLEPAY),

  queryPaymentStatus({ orderId }, call) {
    hearPayments(call.database, call.account.id)
    // `own` refuses an unknown order and another account's with the same words.
    const order = own<Order>(call, 'orders', orderId, { column: 'userId', missing: '该订单不存在' })
    return order.paidAt ? PaymentStatus.DONE : PaymentStatus.PENDING
  },

  closeOrder({ orderId }, { database, account, checked }) {
    checked(orderId)
    closeOrder(database, account.id, text(orderId))
  },

  /** Anybody who is signed in may hand in a receipt: it credits the order's owner, who may have signed out since. */
  verifyAppleReceipt({ receipt, orderId }, { database, account }) {
    const sold = text(receipt)
    // Without an order id, only the caller's own orders are searched for one that fits the
    // receipt.
    const order = text(orderId) ? orderRow(database, text(orderId)) : orderOfSale(database, account.id, sold)
    return order && redeemAppleReceipt(database, order, sold) ? 'success' : 'fail'
  },

  /** Which tiers users look at is counted elsewhere. */
  paymentLog: (_, { account }) => void account,
})

export const realNames = answer(paymentRows, {
  checkRealNameRequired: ({ orderPrice }, { database, account }) => checkPayment(database, account, whole(orderPrice)),

  submitRealName({ realName, idCardNo }, { database, account }) {
    // Passed on uncalled, for `tryOut` to run; a falsy result ends in the refusal below.
    const verify = () => verifyRealName(database, account.id, text(realName, 50), text(idCardNo))
    if (!tryOut(database, account.id, 'realName', verify)) throw new Refusal('认证失败，请检查身份信息')
  },

  getRealNameInfo: (_, { database, account }) => realNameInfo(database, account.id),
})

export const wallet = answer(walletRows, {
  queryWallet(_, call) {
    hearPayments(call.database, call.account.id)
    return balancesOf(call.database, call.account.id)
  },

  queryStarDiamondSkuList: () => ({ dataList: starTiers }),

  queryStarDiamondLogList(args, { database, account }) {
    const { rows, page } = ledgerPage(database, account.id, CurrencyType.STAR, args)
    // Amounts keep their sign, so what was spent shows as a negative `starNum`.
    return { ...page, dataList: rows.map(({ amount, ...row }) => ({ ...row, starNum: amount })) }
  },

  getQibLogList(args, { database, account }) {
    const { rows, page } = ledgerPage(database, account.id, CurrencyType.QIB, args)
    return { ...page, dataList: rows.map(({ amount, ...row }) => ({ ...row, qib: amount })) }
  },
})
