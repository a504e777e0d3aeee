/*
 * Plays Apple's store with a queue in memory: sell adds a purchase, the mocked restore lists the
 * queue and the mocked finish takes a purchase out, while verify gives the back end's answer. The
 * tests run buyAtApple, replayApplePurchases and payFor against it, and left counts what remains
 * in the queue and in the list of pending receipts. Both are emptied before each test, but the
 * imported module remembers closed purchases from one test to the next.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { paymentApi } from '@/api'
import { DAY } from '@/base/durations'
import { PAYMENT_CHANNEL } from '@/base/enums'
import { pay, type ApplePurchase } from '@/host/pay'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'
import { buyAtApple, replayApplePurchases } from './apple-purchases'
import { loadPendingAppleReceipts, savePendingAppleReceipt } from './apple-receipts'
import { payFor } from './pay-for'

const order = { orderId: 'o1', userId: 'u1', skuId: 'star-60', productId: 'star.60' }

/** What Apple's store holds open. */
let queue: ApplePurchase[] = []
/**
 * Puts a purchase by u1 in the queue, as PURCHASED unless told otherwise. The returned object is
 * the queued one, so a test can still change it. A replay ignores an id that was closed before, so
 * one it should notice needs a fresh id.
 */
function sell(id: string, transactionState = '1') {
  const transaction = { productid: 'star.60', username: 'u1', transactionIdentifier: id }
  const purchase = { transactionIdentifier: id, transactionReceipt: `receipt ${id}`, transactionState, transaction }
  queue.push(purchase)
  return purchase
}

const request = vi.spyOn(pay, 'request')
const restore = vi.spyOn(pay, 'restore')
const finish = vi.spyOn(pay, 'finish')
const verify = vi.spyOn(paymentApi, 'verifyAppleReceipt')
const close = vi.spyOn(paymentApi, 'closeOrder').mockResolvedValue({} as never)
const left = () => ({ open: queue.length, pending: loadPendingAppleReceipts().length })

beforeEach(() => {
  setActivePinia(createPinia())
  useUserStore().user.id = 'u1'
  // The key that apple-receipts stores its list under. An order left there could be matched to the
  // next test's purchase, since both share product and user.
  storage.remove('apple_pending_receipts')
  queue = []
  restore.mockReset().mockImplementation(async () => [...queue])
  finish.mockReset().mockImplementation(async ({ transactionIdentifier: id }) => {
    queue = queue.filter(({ transactionIdentifier }) => transactionIdentifier !== id)
  })
  verify.mockReset().mockResolvedValue({ data: 'success' } as never)
  vi.useRealTimers()
})

it('keeps an order that may be paid for as long as the store does not answer, and forgets it once it does', async () => {
  savePendingAppleReceipt(order)
  savePendingAppleReceipt({ ...order, orderId: 'unpaid', productId: 'star.680' })
  sell('late')
  // Eight days exceed the week for which an order without a receipt is kept. Only Date is faked,
  // so real timers still run.
  vi.useFakeTimers({ now: Date.now() + 8 * DAY, toFake: ['Date'] })
  restore.mockRejectedValueOnce(new Error('offline'))
  expect(await replayApplePurchases()).toEqual([])
  // The purchase goes to o1 by product and user, and its receipt keeps that order; the one for
  // star.680 has none and is dropped for its age.
  expect(await replayApplePurchases()).toEqual(['u1'])
  expect(left()).toEqual({ open: 0, pending: 0 })
})

it('tells once of a purchase that the store refuses to close, and closes it later', async () => {
  vi.spyOn(console, 'warn')
    .mockImplementationOnce(() => {})
    .mockImplementationOnce(() => {})
  savePendingAppleReceipt(order)
  sell('stubborn')
  // Two refusals cover the first two replays. The first still answers u1, because the credit is
  // noted before closing; the second finds isCredited and only tries to close, so verify runs
  // once.
  finish.mockRejectedValueOnce(new Error('refused')).mockRejectedValueOnce(new Error('refused'))
  expect(await replayApplePurchases()).toEqual(['u1'])
  expect(await replayApplePurchases()).toEqual([])
  expect(left()).toEqual({ open: 1, pending: 1 })
  await replayApplePurchases()
  expect(left()).toEqual({ open: 0, pending: 0 })
  expect(verify).toHaveBeenCalledOnce()
})

it('leaves the purchase that is waited for to its buyer, whoever hears of it first', async () => {
  request.mockImplementationOnce(async () => sell('heard') as never)
  // Holds the back end's answer back, so that the replay below runs while o1 is still under way
  // and must skip it.
  let credit = (_: unknown) => {}
  verify.mockReturnValueOnce(new Promise(resolve => (credit = resolve)) as never)
  const heard = buyAtApple(order, () => {})
  await vi.waitFor(() => expect(verify).toHaveBeenCalled())
  expect(await replayApplePurchases()).toEqual([])
  credit({ data: 'success' })
  expect(await heard).toEqual({ outcome: 'paid', orderId: 'o1' })

  // The store never answers this request. The replay finds the purchase, matches it to o2 and
  // resolves the waiting buyer with it, yet answers no owner itself.
  request.mockReturnValueOnce(new Promise<never>(() => {}))
  const unheard = buyAtApple({ ...order, orderId: 'o2' }, () => {})
  sell('unheard')
  expect(await replayApplePurchases()).toEqual([])
  expect(await unheard).toEqual({ outcome: 'paid', orderId: 'o2' })
  expect([verify.mock.calls.length, finish.mock.calls.length, left()]).toEqual([2, 2, { open: 0, pending: 0 }])
})

it('closes what came to nothing, and no paid purchase that the back end has not credited', async () => {
  request.mockImplementationOnce(async () => {
    sell('cancelled', '2')
    // Code 2 is what outcomeOfFailure reads as cancelled; this errMsg alone would give failed, and
    // the order would stay written down.
    throw { errMsg: 'requestPayment:fail', code: 2 }
  })
  expect(await buyAtApple(order, () => {})).toEqual({ outcome: 'cancelled' })
  expect(left()).toEqual({ open: 1, pending: 0 })
  expect(close).toHaveBeenCalledExactlyOnceWith({ orderId: 'o1' })
  savePendingAppleReceipt(order)
  sell('paid')
  verify.mockResolvedValueOnce({ data: 'fail' } as never)
  expect(await replayApplePurchases({ always: true })).toEqual([])
  // The replay finished the purchase in state 2, but kept the paid one and its order, as the back
  // end answered "fail".
  expect([queue[0]!.transactionIdentifier, left()]).toEqual(['paid', { open: 1, pending: 1 }])
})

it('leaves it to the back end which order a purchase was for that a former installation made', async () => {
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {})
  sell('first')
  sell('second')
  sell('of somebody else').transaction.username = 'u2'
  finish.mockRejectedValueOnce(new Error('refused'))
  expect(await replayApplePurchases({ always: true })).toEqual(['u1', 'u1'])
  // No orderId is sent: the lost orders carry the purchase's own id, which stands for no order of
  // the back end.
  expect(verify.mock.calls).toEqual([[{ receipt: 'receipt first' }], [{ receipt: 'receipt second' }]])
  expect(await replayApplePurchases()).toEqual([])
  expect(queue.map(({ transactionIdentifier: id }) => id)).toEqual(['of somebody else'])
  expect(loadPendingAppleReceipts()).toEqual([])
})

it('opens no store for whoever has left while the order was made', async () => {
  vi.spyOn(paymentApi, 'createIosOrder').mockResolvedValue({ data: 'o1' } as never)
  // beforeEach does not reset this spy, so calls from earlier tests would still count.
  request.mockClear()
  const asker = { isInFront: () => false }
  const payment = { skuId: 'star-60', channel: PAYMENT_CHANNEL.APPLEPAY, appleProductId: 'star.60', asker }
  expect([await payFor(payment), request.mock.calls]).toEqual([{ outcome: 'cancelled' }, []])
})

it('has one purchase paid at a time: the store does not tell for which order it sells', async () => {
  vi.spyOn(paymentApi, 'createIosOrder').mockResolvedValue({ data: 'o1' } as never)
  request.mockImplementationOnce(async () => sell('first') as never)
  const asker = { isInFront: () => true }
  const payment = { skuId: 'star-60', channel: PAYMENT_CHANNEL.APPLEPAY, appleProductId: 'star.60', asker }
  // The second call starts while the first is buying and fails at once, so one mocked request is
  // enough.
  const outcomes = await Promise.all([payFor(payment), payFor(payment)])
  expect(outcomes.map(({ outcome }) => outcome)).toEqual(['paid', 'failed'])
  expect(left()).toEqual({ open: 0, pending: 0 })
})
