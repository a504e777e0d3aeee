import { Hono } from 'hono'
import { MINUTE } from '@/base/durations'
import { text, whole } from '../arguments'
import type { World } from '../world'
import { hearPayments, orderRow } from './orders'

/** The order that a payment names: in the prepaid id, or in the order text. */
const orderIdIn = (order: unknown) =>
  typeof order === 'string'
    ? (new URLSearchParams(order).get('out_trade_no') ?? '')
    : text((order as { prepayid?: unknown } | null)?.prepayid)

const LONGEST_DELAY = MINUTE

/** Plays the payment services: takes the money that a user of the browser pays, once an order, and tells the back end. */
export function standInPayments({ database, settings }: World) {
  const payments = new Hono()
  payments.post('/paid', async context => {
    if (settings.env === 'prod') return context.notFound()
    const { provider, order, receipt, lateBy } = await context.req.json()
    const heardAt = Date.now() + whole(lateBy, 0, 0, LONGEST_DELAY)
    if (provider === 'appleiap') {
      database.run(
        'insert or ignore into appleReceipts (receipt, productId, userId, heardAt) values (?, ?, ?, ?)',
        text(receipt),
        text(order?.productid),
        text(order?.username),
        heardAt,
      )
      return context.body(null, 200)
    }
    const found = orderRow(database, orderIdIn(order))
    if (!found) return context.notFound()
    if (found.closedAt || found.takenAt) return context.body(null, 409)
    database.run('update orders set takenAt = ?, heardAt = ? where id = ?', Date.now(), heardAt, found.id)
    hearPayments(database, found.userId)
    return context.body(null, 200)
  })
  return payments
}
