import { PAYMENT_CHANNEL } from '@/base/enums'
import type { Asker } from '@/core/prompts/prompt'
import { awaitLateMoney } from '../earlier-purchases'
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
  /** The page that asks. Once the user has left it, no payment app opens. */
  asker: Asker
  /** The order stands, and the payment app is about to open. */
  onOrdered?: () => void
}

/** Has the user pay for something with money. Never rejects; whoever calls tells the user what became of it. */
export async function payFor(payment: Payment): Promise<PaymentOutcome> {
  const pay = payment.channel === PAYMENT_CHANNEL.APPLEPAY ? payByApple : payByApp
  const result = await pay(payment).catch(outcomeOfFailure)
  if (result.outcome === 'verifying') awaitLateMoney()
  return result
}
