import { paymentApi } from '@/api'
import { PAYMENT_CHANNEL } from '@/base/enums'
import { showLoading } from '@/host/notices'
import { useUserStore } from '@/stores/user'
import { creditEarlierPurchases } from '../earlier-purchases'
import { buyAtApple } from './apple-purchases'
import { failed, type PaymentOutcome } from './outcome'
import type { Payment } from './pay-for'

async function createOrder({ skuId, payType, appleProductId = '' }: Payment) {
  await creditEarlierPurchases()
  const userId = useUserStore().user.id
  const payChannel = PAYMENT_CHANNEL.APPLEPAY
  const { data } = await paymentApi.createIosOrder({ skuId, payChannel, payType })
  return { orderId: data ?? '', userId, skuId, productId: appleProductId }
}

/** Buys at Apple's store. What is paid is written down until the back end has credited it. */
async function buy(payment: Payment): Promise<PaymentOutcome> {
  const order = await createOrder(payment).finally(showLoading('正在创建订单...'))
  if (!order.orderId) return failed('订单创建失败，请稍后重试')
  payment.onOrdered?.()
  let endLoading = () => {}
  const onPaid = () => void (endLoading = showLoading('正在验证支付...'))
  return buyAtApple(order, onPaid).finally(() => endLoading())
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
