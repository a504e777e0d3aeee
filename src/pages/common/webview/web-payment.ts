import { PAYMENT_CHANNEL } from '@/base/enums'
import { teenRefusals } from '@/base/teen-mode'
import { refreshBalances } from '@/features/payment/balances'
import { payFor } from '@/features/payment/engine/pay-for'
import { isBlockedByBrowser, ONLY_IN_APP } from '@/features/payment/prompts'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import { CANCELLED, type H5CallbackResult } from './callback-result'

export interface WebPayRequest {
  skuId?: string | number
  /** A `PAYMENT_CHANNEL`. */
  payChannel?: number
  payType?: unknown
  appleProductId?: string
}

/** Has the user pay money for what a hosted page sells. */
export async function payForPage(request: WebPayRequest): Promise<H5CallbackResult> {
  if (useUserStore().user.adolescentStatus === 1) {
    toast(teenRefusals.paying)
    return { success: false, message: teenRefusals.paying }
  }
  if (isBlockedByBrowser()) return { success: false, message: ONLY_IN_APP }
  const { skuId, payChannel: channel, payType, appleProductId } = request
  const isApple = channel === PAYMENT_CHANNEL.APPLEPAY
  if (!skuId || !channel || (isApple && !appleProductId)) return { success: false, message: '商品信息缺失' }

  const payment = await payFor({ skuId, channel, payType, appleProductId, asker: pages.here() })
  switch (payment.outcome) {
    case 'paid':
      void refreshBalances()
      return { success: true, orderId: payment.orderId }
    case 'verifying':
      return { success: false, message: `${isApple ? '支付验证中' : '支付结果确认中'}，请稍后刷新页面` }
    case 'cancelled':
      return { success: false, cancelled: true, message: CANCELLED }
    case 'unproven':
      return { success: false, cancelled: false, message: '未获取到支付凭证' }
    case 'failed':
      return { success: false, cancelled: false, message: payment.message }
  }
}
