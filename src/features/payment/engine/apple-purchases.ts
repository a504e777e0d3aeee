import { paymentApi } from '@/api'
import { WEEK } from '@/base/durations'
import { sameId } from '@/base/ids'
import { pay, type ApplePurchase } from '@/host/pay'
import { useUserStore } from '@/stores/user'
import {
  keepPendingAppleReceipts,
  loadPendingAppleReceipts,
  removePendingAppleReceipt,
  savePendingAppleReceipt,
  type PendingReceipt,
} from './apple-receipts'
import { outcomeOfFailure, type PaymentOutcome } from './outcome'

/** As the payment service tells them, always as text. */
export const IapTransactionState = {
  PURCHASING: '0',
  PURCHASED: '1',
  FAILED: '2',
  RESTORED: '3',
  DEFERRED: '4',
} as const

type Order = Omit<PendingReceipt, 'savedAt'>

const withPurchase = (order: Order, { transactionReceipt, transaction, transactionState }: ApplePurchase) => ({
  ...order,
  receipt: transactionReceipt,
  transaction,
  transactionState,
})

/** What the store may still list for a moment, though it was closed meanwhile. */
const closed = new Set<string>()

/** Lets the store forget a purchase. What it refuses now is closed by the next replay. */
async function close({ orderId, transaction }: Order) {
  try {
    if (transaction) {
      await pay.finish(transaction)
      closed.add(transaction.transactionIdentifier)
    }
    removePendingAppleReceipt(orderId)
  } catch (error) {
    console.warn("A purchase at Apple's store stays open", error)
  }
}

/**
 * Has the back end credit a paid order; answers whether it has. Only then the purchase is closed: one that is finished
 * without could not be had again.
 */
async function redeem(order: Order) {
  const { receipt, orderId, isOrderLost } = order
  const reply = await paymentApi.verifyAppleReceipt({ receipt, ...(!isOrderLost && { orderId }) }).catch(() => {})
  if (reply?.data !== 'success') return false
  savePendingAppleReceipt({ ...order, isCredited: true })
  await close(order)
  return true
}

/** The orders that the user is paying right now, and who waits for their purchases: no replay credits them as well. */
const underWay = new Map<string, (purchase: ApplePurchase) => void>()

/**
 * Has the user pay an order at Apple's store, and the back end credit it; `onPaid` hears in between. Where the store's
 * own answer gets lost, a replay that finds the purchase brings it.
 */
export async function buyAtApple(order: Order, onPaid: () => void): Promise<PaymentOutcome> {
  const { orderId, productId: productid, skuId, userId: username } = order
  savePendingAppleReceipt(order)
  try {
    const purchase = await new Promise<ApplePurchase>((resolve, reject) => {
      underWay.set(orderId, resolve)
      pay.request('appleiap', { productid, skuId, username }).then(resolve, reject)
    })
    if (purchase.transactionState === IapTransactionState.DEFERRED) return { outcome: 'verifying', orderId }
    if (!purchase.transactionReceipt) return { outcome: 'unproven' }
    onPaid()
    const paid = withPurchase(order, purchase)
    savePendingAppleReceipt(paid)
    return { outcome: (await redeem(paid)) ? 'paid' : 'verifying', orderId }
  } catch (failure) {
    const outcome = outcomeOfFailure(failure)
    // Any other failure may hide a purchase that the store delivers later.
    if (outcome.outcome === 'cancelled') {
      removePendingAppleReceipt(orderId)
      paymentApi.closeOrder({ orderId }).catch(() => {}) // it would count as paid for some minutes
    }
    return outcome
  } finally {
    underWay.delete(orderId)
  }
}

/** The order that a purchase was made for, when the app died before it knew of the payment. */
const orderOf = (orders: PendingReceipt[], { transaction: { productid, username } }: ApplePurchase) =>
  orders.findLast(({ receipt, productId, userId }) => !receipt && productId === productid && sameId(userId, username))

/** The same for an order that is not written down: the back end finds it among those of who has paid, and of nobody else. */
function lostOrderOf({ transactionIdentifier, transactionReceipt, transaction }: ApplePurchase): Order | undefined {
  const { productid, username } = transaction
  if (!transactionReceipt || !sameId(useUserStore().user.id, username)) return
  return { orderId: transactionIdentifier, userId: username, skuId: '', productId: productid, isOrderLost: true }
}

const isPaid = ({ transactionState }: ApplePurchase) =>
  transactionState === IapTransactionState.PURCHASED || transactionState === IapTransactionState.RESTORED

/** Writes down for which order the store has sold something. */
function note(purchase: ApplePurchase) {
  const orders = loadPendingAppleReceipts()
  const isKnown = orders.some(({ receipt }) => receipt === purchase.transactionReceipt)
  const order =
    !isKnown && !closed.has(purchase.transactionIdentifier) && (orderOf(orders, purchase) ?? lostOrderOf(purchase))
  if (!order) return
  savePendingAppleReceipt(withPurchase(order, purchase))
  underWay.get(order.orderId)?.(purchase)
}

/** In ms. The store keeps no purchase waiting longer than that, not even for a parent's consent. */
const ABANDONED = WEEK

/** Compares what is written down with what the store holds. */
async function askStore() {
  const purchases = await pay.restore('').catch(() => undefined)
  if (!purchases) return // an order that looks unpaid may be paid
  for (const purchase of purchases) {
    if (purchase.transactionState === IapTransactionState.FAILED) await pay.finish(purchase).catch(() => {})
    else if (isPaid(purchase)) note(purchase)
  }
  const since = Date.now() - ABANDONED
  const open = new Set(purchases.map(({ transactionIdentifier }) => transactionIdentifier))
  keepPendingAppleReceipts(({ orderId, receipt, savedAt, isCredited, transaction }) => {
    if (underWay.has(orderId)) return true
    return isCredited ? open.has(transaction!.transactionIdentifier) : Boolean(receipt) || savedAt > since
  })
}

async function replay(asksStore: boolean) {
  if (asksStore) await askStore()
  const owners: string[] = []
  for (const pending of loadPendingAppleReceipts()) {
    if (underWay.has(pending.orderId)) continue
    if (pending.isCredited) await close(pending)
    else if (pending.receipt && (await redeem(pending))) owners.push(pending.userId)
  }
  return owners
}

/** Paid, as far as the store tells; the back end has not heard of it yet. */
export const lateReceipts = () =>
  loadPendingAppleReceipts().filter(
    ({ orderId, receipt, isCredited }) => receipt && !isCredited && !underWay.has(orderId),
  )

let running: Promise<string[]> | undefined

/**
 * Asks again for the purchases that were paid but not credited, whoever is signed in by now, and closes those that came
 * to nothing. Answers whose have been credited. The store is left alone where nothing is written down, unless `always`,
 * and without `asksStore`: it may ask the user to sign in there.
 */
export async function replayApplePurchases({ always = false, asksStore = true } = {}) {
  if (running) return running.then(() => []) // who began it hears
  if (!always && !loadPendingAppleReceipts().length) return []
  running = replay(asksStore).finally(() => (running = undefined))
  return running
}
