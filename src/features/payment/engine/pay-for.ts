import { PAYMENT_CHANNEL } from '@/base/enums'
import { payByApp } from './app-payment'
import { payByApple } from './apple-payment'
import { outcomeOfFailure, type PaymentOutcome } from './outcome'

export interface Payment {
  skuId: string | number
  /** A `PAYMENT_CHANNEL`. */
  channel: number
  /** What Apple's store calls it. */
  appleProductId?: string
  /** The kind of purchase, as a hosted page names it. */
  payType?: unknown
  /** The order stands, and the payment app is about to open. */
  onOrdered?: () => void
}

/** Has the user pay for something with money. Never rejects; whoever calls tells the user what became of it. */
export const payFor = (payment: Payment): Promise<PaymentOutcome> =>
  (payment.channel === PAYMENT_CHANNEL.APPLEPAY ? payByApple : payByApp)(payment).catch(outcomeOfFailure)
