import { paymentApi } from '@/api'
import { sameId } from '@/base/ids'
import { pay, type ApplePurchase } from '@/host/pay'
import { storage } from '@/host/storage'

const KEY = 'apple_pending_receipts'

/** As the payment service tells them, always as text. */
export const IapTransactionState = {
  PURCHASING: '0',
  PURCHASED: '1',
  FAILED: '2',
  RESTORED: '3',
  DEFERRED: '4',
} as const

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

export const removePendingAppleReceipt = (orderId: string) =>
  store(loadPendingAppleReceipts().filter(receipt => !sameId(receipt.orderId, orderId)))

/** Takes the place of what was known of the order. */
export function savePendingAppleReceipt(receipt: Omit<PendingReceipt, 'savedAt'>) {
  removePendingAppleReceipt(receipt.orderId)
  store([...loadPendingAppleReceipts(), { ...receipt, savedAt: Date.now() }])
}

export const withPurchase = (
  order: Omit<PendingReceipt, 'savedAt'>,
  { transactionReceipt, transaction, transactionState }: ApplePurchase,
) => ({ ...order, receipt: transactionReceipt, transaction, transactionState })

/**
 * Has the back end credit a paid order; answers whether it has. Only then the purchase is closed: one that is finished
 * without could not be had again. What could not be closed is closed by the next replay.
 */
export async function redeemAppleReceipt({ receipt, orderId, transaction }: Omit<PendingReceipt, 'savedAt'>) {
  const reply = await paymentApi.verifyAppleReceipt({ receipt, orderId }).catch(() => undefined)
  if (reply?.data !== 'success') return false
  await (transaction ? pay.finish(transaction) : Promise.resolve()).then(
    () => removePendingAppleReceipt(orderId),
    () => {},
  )
  return true
}

/** The order that a purchase was made for, when the app died before it knew of the payment. */
const orderOf = (orders: PendingReceipt[], { transaction: { productid, username } }: ApplePurchase) =>
  orders.findLast(({ receipt, productId, userId }) => !receipt && productId === productid && sameId(userId, username))

/** In ms. The store keeps no purchase waiting longer than that, not even for a parent's consent. */
const ABANDONED = 7 * 86_400_000

function forgetAbandoned() {
  const since = Date.now() - ABANDONED
  store(loadPendingAppleReceipts().filter(({ receipt, savedAt }) => receipt || savedAt > since))
}

/**
 * Asks again for the purchases that were paid but not credited, whoever is signed in by now. Answers whose have been
 * credited.
 */
export async function replayPendingAppleReceipts() {
  if (!loadPendingAppleReceipts().length) return []
  const purchases = await pay.restore('').catch(() => [])
  const known = new Set(loadPendingAppleReceipts().map(({ receipt }) => receipt))
  for (const purchase of purchases) {
    const { transactionState, transactionReceipt } = purchase
    if (transactionState === IapTransactionState.FAILED) await pay.finish(purchase).catch(() => {})
    const isPaid =
      transactionState === IapTransactionState.PURCHASED || transactionState === IapTransactionState.RESTORED
    const order = isPaid && !known.has(transactionReceipt) && orderOf(loadPendingAppleReceipts(), purchase)
    if (order) savePendingAppleReceipt(withPurchase(order, purchase))
  }
  forgetAbandoned()
  const owners: string[] = []
  for (const pending of loadPendingAppleReceipts()) {
    if (pending.receipt && (await redeemAppleReceipt(pending))) owners.push(pending.userId)
  }
  return owners
}
