import { DAY } from '@/base/durations'
import { sameId } from '@/base/ids'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'
import { isOrderPaid } from './confirm-order'

const KEY = 'ordersAtPaymentApps'

/** An order at WeChat Pay or Alipay of which nobody knows yet whether it is paid. */
interface OpenOrder {
  orderId: string
  userId: string
  savedAt: number
}

/** In ms. By then it has come to nothing. */
const ABANDONED = DAY

const stored = () => storage.list<OpenOrder>(KEY).filter(({ savedAt }) => Date.now() - savedAt < ABANDONED)

/** Their buyers still wait for the answer. */
const underWay = new Set<string>()

/** Before the payment app opens: this one may be closed meanwhile. */
export function noteOrder(orderId: string) {
  underWay.add(orderId)
  storage.set(KEY, [...stored(), { orderId, userId: useUserStore().user.id, savedAt: Date.now() }])
}

/** The buyer has been told that the money is late. */
export const leaveOrder = (orderId: string) => void underWay.delete(orderId)

export function forgetOrder(orderId: string) {
  underWay.delete(orderId)
  storage.set(
    KEY,
    stored().filter(order => order.orderId !== orderId),
  )
}

/** Those of the signed-in user that nobody waits for. */
export const openOrders = () =>
  stored().filter(({ orderId, userId }) => !underWay.has(orderId) && sameId(userId, useUserStore().user.id))

/** Answers whose open orders turn out to be paid. */
export async function settleOpenOrders() {
  const owners: string[] = []
  for (const { orderId, userId } of openOrders()) {
    if (!(await isOrderPaid(orderId))) continue
    forgetOrder(orderId)
    owners.push(userId)
  }
  return owners
}
