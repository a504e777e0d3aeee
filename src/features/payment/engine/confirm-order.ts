import { paymentApi } from '@/api'
import { PaymentStatus } from '@/base/enums'
import { timeout } from '@/base/timing'
import { hideLoading, showLoading } from '@/host/notices'

export const isOrderPaid = (orderId: string) =>
  paymentApi.queryPaymentStatus({ orderId }).then(
    ({ data }) => data === PaymentStatus.DONE,
    () => false,
  )

/** Whether the back end knows an order as paid, asked again until it does. `text` tells the user of the wait. */
export async function waitPaymentDone(orderId: string, { tries = 3, delay = 2000, text = '正在确认支付...' } = {}) {
  try {
    for (let turn = 1; ; turn++) {
      showLoading(text)
      if (await isOrderPaid(orderId)) return true
      if (turn >= tries) return false
      showLoading(text) // every finished request hides it
      await timeout(delay / 1000)
    }
  } finally {
    hideLoading()
  }
}
