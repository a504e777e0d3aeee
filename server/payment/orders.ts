import { CurrencyType, PAYMENT_CHANNEL, ResultCode } from '@/base/enums'
import type { Account } from '../accounts/accounts'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { recordId } from '../ids'
import { changeBalance } from './purse'
import { requirePayable } from './spending-limits'
import { tierOf } from './star-tiers'

export interface Order {
  id: string
  userId: string
  /** What it buys, which stays so when the tier changes or goes. */
  star: number
  tierName: string
  appleProductId: string
  payChannel: number
  closedAt: number | null
  /** When the payment service has taken the money. */
  takenAt: number | null
  /** When it tells the back end. */
  heardAt: number | null
  /** When the back end has credited it. */
  paidAt: number | null
}

export const orderRow = (database: Database, id: string) => database.one<Order>('select * from orders where id = ?', id)

/** From now on nobody can pay for what waits for a payment app. Apple's store can't be kept from selling. */
export const closeWaiting = (database: Database, userId: string) =>
  database.run(
    'update orders set closedAt = ? where userId = ? and takenAt is null and closedAt is null and payChannel <> ?',
    ...[Date.now(), userId, PAYMENT_CHANNEL.APPLEPAY],
  )

/** One order at a time waits for a payment app, so that limits hold and nobody pays for two by mistake. */
export function createOrder(database: Database, account: Account, tierId: string, payChannel: number) {
  if (account.isVisit) throw new Refusal('请先登录', ResultCode.NO_SUPPORT_VISIT)
  const tier = tierOf(tierId)
  if (!tier) throw new Refusal('该商品已下架')
  const { price, buyNum, giveNum, name: tierName, appleProductId } = tier
  const bought = { tierId, price, star: buyNum + giveNum, tierName, appleProductId }
  const id = recordId()
  database.transaction(() => {
    requirePayable(database, account, price)
    closeWaiting(database, account.id)
    database.insert('orders', { id, userId: account.id, ...bought, payChannel, createdAt: Date.now() })
  })
  return id
}

/** Credits what was bought to the order's owner; a second time nothing happens. */
export function settle(database: Database, { id, userId, star, tierName }: Order) {
  database.transaction(() => {
    const now = Date.now()
    const isFirst = database.run(
      'update orders set paidAt = ?, takenAt = ifnull(takenAt, ?) where id = ? and paidAt is null',
      now,
      now,
      id,
    )
    if (isFirst) changeBalance(database, userId, CurrencyType.STAR, star, `充值${tierName}`)
  })
}

/** Settles what the payment services have told of a user's orders by now. */
export function hearPayments(database: Database, userId: string) {
  const heard = database.all<Order>(
    'select * from orders where userId = ? and heardAt <= ? and paidAt is null',
    userId,
    Date.now(),
  )
  for (const order of heard) settle(database, order)
}

/** Its owner has backed out. Should Apple have sold it all the same, it is credited as any other. */
export function closeOrder(database: Database, userId: string, id: string) {
  database.run(
    'update orders set closedAt = ? where id = ? and userId = ? and takenAt is null and closedAt is null',
    Date.now(),
    id,
    userId,
  )
}

/**
 * The order for which Apple has sold something to a user, when the app has lost its id: the one that the receipt has
 * settled, or the newest that stood open by then.
 */
export const orderOfSale = (database: Database, userId: string, receipt: string) =>
  database.one<Order>(
    `select orders.* from appleReceipts join orders on appleProductId = productId and orders.userId = appleReceipts.userId
     where receipt = ? and orders.userId = ? and payChannel = ?
       and (orders.id = orderId or orderId is null and paidAt is null and createdAt <= appleReceipts.heardAt)
     order by closedAt is not null, createdAt desc`,
    receipt,
    userId,
    PAYMENT_CHANNEL.APPLEPAY,
  )

/** True when Apple has sold to the order's owner what it asks for; each order has one receipt, and each receipt one order. */
export function redeemAppleReceipt(database: Database, order: Order, receipt: string) {
  return database.transaction(() => {
    const isGood = database.run(
      `update appleReceipts set orderId = ?
       where receipt = ? and productId = ? and userId in ('', ?) and heardAt <= ?
         and (orderId = ? or orderId is null and ? is null)`,
      order.id,
      receipt,
      order.appleProductId,
      order.userId,
      Date.now(),
      order.id,
      order.paidAt,
    )
    if (isGood) settle(database, order)
    return Boolean(isGood)
  })
}
