import { sameId } from '@/base/ids'
import type { ApplePurchase } from '@/host/pay'
import { storage } from '@/host/storage'

const KEY = 'apple_pending_receipts'

/**
 * An order at Apple's store that the back end has not credited. It is written down before the purchase, so that an app
 * that dies on the way knows what the money was for.
 */
export interface PendingReceipt {
  orderId: string
  userId: string
  skuId: string | number
  productId: string
  savedAt: number
  /** From here on: once it is paid. */
  receipt?: string
  transaction?: ApplePurchase['transaction']
  transactionState?: string
  /** Only the store still holds the purchase open. */
  isCredited?: boolean
  /** The app no longer knows the order, as after it was installed anew: `orderId` is the purchase's own. */
  isOrderLost?: boolean
}

export function loadPendingAppleReceipts(): PendingReceipt[] {
  try {
    const receipts = JSON.parse(storage.get(KEY) || '[]')
    return Array.isArray(receipts) ? receipts : []
  } catch {
    return []
  }
}

export const keepPendingAppleReceipts = (keep: (receipt: PendingReceipt) => boolean) =>
  storage.set(KEY, JSON.stringify(loadPendingAppleReceipts().filter(keep)))

export const removePendingAppleReceipt = (orderId: string) =>
  keepPendingAppleReceipts(receipt => !sameId(receipt.orderId, orderId))

/** Takes the place of what was known of the order, at one stroke: the app may die at any time. */
export function savePendingAppleReceipt(receipt: Omit<PendingReceipt, 'savedAt'>) {
  const others = loadPendingAppleReceipts().filter(({ orderId }) => !sameId(orderId, receipt.orderId))
  storage.set(KEY, JSON.stringify([...others, { ...receipt, savedAt: Date.now() }]))
}
