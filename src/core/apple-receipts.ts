import { paymentApi } from '@/api'
import { pay, type ApplePurchase } from '@/host/pay'
import { storage } from '@/host/storage'

const KEY = 'apple_pending_receipts'

/** A paid purchase that the back end has not accepted yet. */
export interface PendingReceipt {
  receipt: string
  orderId: string
  transaction: ApplePurchase['transaction']
  transactionState: string
  productId: string
  skuId: string | number
  savedAt: number
}

export function loadPendingAppleReceipts(): PendingReceipt[] {
  try {
    const receipts = JSON.parse(storage.get(KEY) || '[]')
    return Array.isArray(receipts) ? receipts : []
  } catch {
    return []
  }
}

const store = (receipts: PendingReceipt[]) => storage.set(KEY, JSON.stringify(receipts))

export const savePendingAppleReceipt = (receipt: Omit<PendingReceipt, 'savedAt'>) =>
  store([...loadPendingAppleReceipts(), { ...receipt, savedAt: Date.now() }])

export const removePendingAppleReceipt = (orderId: string) =>
  store(loadPendingAppleReceipts().filter(receipt => receipt.orderId !== orderId))

const isAccepted = ({ receipt, orderId }: PendingReceipt) =>
  paymentApi.verifyAppleReceipt({ receipt, orderId }).then(
    reply => reply.data === 'success',
    () => false,
  )

/**
 * Asks again for the purchases that were paid but not credited. Only what the back end accepts is closed: a purchase
 * that is finished without it would be lost.
 */
export async function replayPendingAppleReceipts() {
  for (const pending of loadPendingAppleReceipts()) {
    if (!(await isAccepted(pending))) continue
    await pay.finish(pending.transaction).then(
      () => removePendingAppleReceipt(pending.orderId),
      () => {},
    )
  }
}
