import { paymentApi } from '@/api'
import { PAYMENT_CHANNEL } from '@/base/enums'
import {
  redeemAppleReceipt,
  removePendingAppleReceipt,
  replayPendingAppleReceipts,
  savePendingAppleReceipt,
  withPurchase,
} from './apple-receipts'
import { hideLoading, showLoading } from '@/host/notices'
import { pay } from '@/host/pay'
import { useUserStore } from '@/stores/user'
import { failed, outcomeOfFailure, type PaymentOutcome } from './outcome'
import type { Payment } from './pay-for'

/** Buys at Apple's store. What is paid is written down until the back end has credited it. */
export async function payByApple({ skuId, payType, appleProductId = '', onOrdered }: Payment): Promise<PaymentOutcome> {
  showLoading('正在创建订单...')
  await replayPendingAppleReceipts()
  const userId = useUserStore().user.id
  const payChannel = PAYMENT_CHANNEL.APPLEPAY
  const { data: orderId } = await paymentApi.createIosOrder({ skuId, payChannel, payType }).finally(hideLoading)
  if (!orderId) return failed('订单创建失败，请稍后重试')

  const order = { orderId, userId, skuId, productId: appleProductId }
  savePendingAppleReceipt(order)
  onOrdered?.()
  const purchase = await pay
    .request('appleiap', { productid: appleProductId, skuId, username: userId })
    .catch(error => {
      // Any other failure may hide a purchase that the store delivers later.
      if (outcomeOfFailure(error).outcome === 'cancelled') removePendingAppleReceipt(orderId)
      throw error
    })
  if (!purchase.transactionReceipt) return failed('支付数据异常，请重试或联系客服')

  const paid = withPurchase(order, purchase)
  savePendingAppleReceipt(paid)
  showLoading('正在验证支付...')
  const isCredited = await redeemAppleReceipt(paid).finally(hideLoading)
  return { outcome: isCredited ? 'paid' : 'verifying', orderId }
}
