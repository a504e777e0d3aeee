import { paymentApi } from '@/api'
import type { PaymentOrder } from '@/api/records/wallet'
import { MINUTE } from '@/base/durations'
import { PAYMENT_CHANNEL } from '@/base/enums'
import { app } from '@/host/app'
import { hideLoading, showLoading, toast } from '@/host/notices'
import { pay, type PayProvider } from '@/host/pay'
import { awaitLateMoney } from '../earlier-purchases'
import { forgetOrder, leaveOrder, noteOrder } from './app-orders'
import { waitPaymentDone } from './confirm-order'
import { failed, outcomeOfFailure, type PaymentOutcome } from './outcome'
import type { Payment } from './pay-for'

interface Service {
  provider: Exclude<PayProvider, 'appleiap'>
  missing: string
  /** What the payment service is called with. */
  read: (order: PaymentOrder) => Record<string, string> | string | undefined
}

const services: Record<number, Service | undefined> = {
  [PAYMENT_CHANNEL.WECHAT]: {
    provider: 'wxpay',
    missing: '微信客户端未安装，请去应用市场安装微信',
    read: ({ data }) =>
      data && {
        appid: data.appId!,
        noncestr: data.nonceStr!,
        package: data.packageValue!,
        partnerid: data.partnerId!,
        prepayid: data.prepayId!,
        timestamp: String(data.timestamp),
        sign: data.sign!,
      },
  },
  [PAYMENT_CHANNEL.ALIPAY]: {
    provider: 'alipay',
    missing: '支付宝客户端未安装，请去应用市场安装支付宝',
    read: ({ orderStr }) => orderStr?.trim(),
  },
}

/** Older orders are not asked for when the user comes back. */
const ASKED_FOR = 5 * MINUTE
/** The answer of the payment app comes at the same time as its user. */
const ANSWER_COMES = 100

/** The user is back from the payment app. Without an answer from there, the back end tells whether they have paid. */
function watchReturn(orderId: string, onPaid: () => void) {
  const createdAt = Date.now()
  let isAnswered = false
  async function look() {
    if (isAnswered || Date.now() - createdAt > ASKED_FOR) return
    const isPaid = await waitPaymentDone(orderId, { tries: 2, text: '正在确认支付结果...' })
    if (isPaid) onPaid()
    else if (!isAnswered) {
      toast('未检测到支付成功，如已支付请稍后查看余额或联系客服', { ms: 3000 })
      leaveOrder(orderId)
      awaitLateMoney()
    }
  }
  const stop = app.onForeground(() => {
    stop()
    setTimeout(look, ANSWER_COMES)
  })
  return () => {
    isAnswered = true
    stop()
  }
}

/** Pays by WeChat Pay or Alipay. Their own word is not enough: the back end says whether the money has come. */
export async function payByApp({ skuId, payType, channel, asker, onOrdered }: Payment): Promise<PaymentOutcome> {
  showLoading('正在创建订单...')
  const { data: order } = await paymentApi.createOrder({ skuId, payChannel: channel, payType }).finally(hideLoading)
  const service = services[channel]
  const request = order && service?.read(order)
  if (!service || !request || !order.orderId) return failed('订单数据异常')
  if (!asker.isInFront()) return { outcome: 'cancelled' }
  const { orderId } = order
  noteOrder(orderId)
  onOrdered?.()

  const payment = await new Promise<PaymentOutcome>(resolve => {
    const settleAsPaid = () => resolve({ outcome: 'paid', orderId })
    const endWatch = channel === PAYMENT_CHANNEL.WECHAT ? watchReturn(orderId, settleAsPaid) : () => {}
    pay
      .request(service.provider, request)
      .finally(endWatch)
      .then(() => waitPaymentDone(orderId))
      .then(
        isPaid => (isPaid ? settleAsPaid() : resolve({ outcome: 'verifying', orderId })),
        failure => resolve(outcomeOfFailure(failure, service.missing)),
      )
  })
  if (payment.outcome === 'verifying') leaveOrder(orderId)
  else forgetOrder(orderId)
  return payment
}
