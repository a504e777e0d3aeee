import { paymentApi } from '@/api'
import { PAYMENT_CHANNEL } from '@/base/enums'
import { hideLoading, showLoading } from '@/host/notices'
import { useUserStore } from '@/stores/user'
import { creditEarlierPurchases } from '../earlier-purchases'
import { buyAtApple } from './apple-purchases'
import { failed, type PaymentOutcome } from './outcome'
import type { Payment } from './pay-for'

/** Buys at Apple's store. What is paid is written down until the back end has credited it. */
async function buy({ skuId, payType, appleProductId = '', asker, onOrdered }: Payment): Promise<PaymentOutcome> {
  showLoading('正在创建订单...')
  await creditEarlierPurchases()
  showLoading('正在创建订单...') // every finished request hides it
  const userId = useUserStore().user.id
  const payChannel = PAYMENT_CHANNEL.APPLEPAY
  const { data: orderId } = await paymentApi.createIosOrder({ skuId, payChannel, payType }).finally(hideLoading)
  if (!orderId) return failed('订单创建失败，请稍后重试')
  if (!asker.isInFront()) return { outcome: 'cancelled' }
  onOrdered?.()
  const order = { orderId, userId, skuId, productId: appleProductId }
  return buyAtApple(order, () => showLoading('正在验证支付...')).finally(hideLoading)
}

/** Of two purchases at once nobody could tell which order each was made for. */
let isBuying = false

export async function payByApple(payment: Payment): Promise<PaymentOutcome> {
  if (isBuying) return failed('上一笔支付还没有结束，请稍后再试')
  isBuying = true
  try {
    return await buy(payment)
  } finally {
    isBuying = false
  }
}
