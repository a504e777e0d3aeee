/*
 * Sells 星钻 by fixed tiers: an order names a tier, and paying it credits the account once. A
 * payment by order text or prepaid id settles its order straight away from the `/paid` route. An
 * Apple purchase takes two steps, since the route only notes the receipt and `redeemAppleReceipt`
 * must later tie it to an order before anything is credited.
 */
import { Hono } from 'hono'
import type { StarTier } from '@/api/records/wallet'
import { text } from '../arguments'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { recordId } from '../ids'
import type { World } from '../world'

/**
 * One number makes both ids: 60 gives `star-60` for orders and `star.60` for Apple's product.
 */
const tier = (price: number, buyNum: number, giveNum: number): StarTier => ({
  id: `star-${buyNum}`,
  name: `${buyNum}星钻`,
  price,
  buyNum,
  giveNum,
  icon: '/static/my/wallet-star.png',
  tag: giveNum ? '赠' : '',
  appleProductId: `star.${buyNum}`,
  descNum: '',
})

/** What 星钻 cost, in yuan. */
export const starTiers = [
  tier(6, 60, 0),
  tier(18, 180, 10),
  tier(30, 300, 25),
  tier(68, 680, 70),
  tier(128, 1280, 150),
  tier(328, 3280, 450),
]

/**
 * Keeps only the tier's id, so the tier is looked up again when the order is settled.
 */
interface Order {
  id: string
  userId: string
  tierId: string
  paidAt: number | null
}

const tierOf = (id: string) => starTiers.find(one => one.id === id)
export const orderRow = (database: Database, id: string) => database.one<Order>('select * from orders where id = ?', id)

export function createOrder(database: Database, userId: string, tierId: string) {
  if (!tierOf(tierId)) throw new Refusal('该商品已下架')
  const id = recordId()
  database.insert('orders', { id, userId, tierId, createdAt: Date.now() })
  return id
}

/** Credits what was bought; a second time nothing happens. */
function settle(database: Database, { id, userId, tierId }: Order) {
  const { buyNum, giveNum } = tierOf(tierId)!
  database.transaction(() => {
    // `paidAt is null` lets one call through; order and balance change in one transaction, so
    // neither stands without the other.
    const first = database.run('update orders set paidAt = ? where id = ? and paidAt is null', Date.now(), id)
    if (first) database.run('update accounts set usableStar = usableStar + ? where id = ?', buyNum + giveNum, userId)
  })
}

/** True when Apple sold what the order asks for, and the receipt has paid for no other one. */
export function redeemAppleReceipt(database: Database, userId: string, orderId: string, receipt: string) {
  const order = orderRow(database, orderId)
  // Covers an unknown order too, whose `userId` is undefined.
  if (order?.userId !== userId) return false
  // `ifnull` accepts a free receipt or one already tied to this order, so repeating the call
  // succeeds while another order gets nothing.
  const isGood = database.run(
    'update appleReceipts set orderId = ? where receipt = ? and productId = ? and ifnull(orderId, ?) = ?',
    orderId,
    receipt,
    tierOf(order.tierId)!.appleProductId,
    orderId,
    orderId,
  )
  if (isGood) settle(database, order)
  return Boolean(isGood)
}

/** The order that a payment names: in the prepaid id, or in the order text. */
const orderIdIn = (order: unknown) =>
  typeof order === 'string'
    ? (new URLSearchParams(order).get('out_trade_no') ?? '')
    : text((order as { prepayid?: unknown } | null)?.prepayid)

/** Plays the payment services: hears from a browser what its user has paid. */
export function standInPayments({ database, settings }: World) {
  const payments = new Hono()
  payments.post('/paid', async context => {
    if (settings.env === 'prod') return context.notFound()
    const { provider, order, receipt } = await context.req.json()
    if (provider === 'appleiap') {
      // `or ignore` leaves a receipt that is already known as it is, with the order it may be tied
      // to.
      database.run(
        'insert or ignore into appleReceipts (receipt, productId) values (?, ?)',
        text(receipt),
        text(order?.productid),
      )
      return context.body(null, 200)
    }
    const found = orderRow(database, orderIdIn(order))
    if (!found) return context.notFound()
    settle(database, found)
    return context.body(null, 200)
  })
  return payments
}
