import type { Reply } from '@/api/operation'
import type { HostError } from '@/host/error'

export type PaymentOutcome =
  | { outcome: 'paid'; orderId: string }
  /** The money is on its way; the back end has not confirmed it yet. */
  | { outcome: 'verifying'; orderId: string }
  | { outcome: 'cancelled' }
  /** Apple's store has sold something without a receipt. */
  | { outcome: 'unproven' }
  | {
      outcome: 'failed'
      message: string
      /** Refused by the back end, or not sent for want of a network: the user has been told. */
      isTold?: boolean
      /** What the payment service said, for the operators. */
      cause?: HostError
    }

export const FAILED = '支付失败，请稍后重试'
export const failed = (message: string): PaymentOutcome => ({ outcome: 'failed', message })

const APPLE_CANCEL = 2

export function outcomeOfFailure(failure: unknown, missingApp = FAILED): PaymentOutcome {
  const { errMsg, code, cancelled, message } = (failure ?? {}) as Partial<HostError & Reply>
  if (errMsg === undefined) return { outcome: 'failed', message: message || FAILED, isTold: true }
  if (cancelled || code === APPLE_CANCEL || /cancel|取消/.test(errMsg)) return { outcome: 'cancelled' }
  if (errMsg.includes('客户端未安装')) return failed(missingApp)
  return { outcome: 'failed', message: FAILED, cause: failure as HostError }
}
