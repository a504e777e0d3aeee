import { afterEach, beforeEach, expect, it } from 'vitest'
import { paymentRows } from '@/api/operations/payments'
import { walletRows } from '@/api/operations/wallet'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

const pay = async (payment: Record<string, unknown>) =>
  (await world.http.request('/stand-in/paid', { method: 'POST', body: JSON.stringify(payment) })).status
const buy = (productid: string, receipt: string) => pay({ provider: 'appleiap', order: { productid }, receipt })

it('credits an Apple purchase once, to its own order', async () => {
  const [device, other] = [await world.logIn('13800000001'), await world.logIn('13800000002')]
  const order = async (skuId: string) => (await device.call(paymentRows.createIosOrder, { skuId, payChannel: 3 })).data!
  const verify = async (orderId: string, receipt: string, caller = device) =>
    (await caller.call(paymentRows.verifyAppleReceipt, { orderId, receipt })).data
  const [first, second, dear] = [await order('star-60'), await order('star-60'), await order('star-3280')]

  expect(await verify(first, 'r1')).toBe('fail')
  await buy('star.60', 'r1')
  expect(await verify(dear, 'r1')).toBe('fail')
  expect(await verify(first, 'r1', other)).toBe('fail')
  expect([await verify(first, 'r1'), await verify(first, 'r1')]).toEqual(['success', 'success'])
  expect(await verify(second, 'r1')).toBe('fail')
  expect((await device.call(walletRows.queryWallet)).data.usableStar).toBe(660)
})

it('credits an order when the payment service says that it is paid', async () => {
  const device = await world.logIn('13800000001')
  const { orderId, orderStr } = (await device.call(paymentRows.createOrder, { skuId: 'star-180', payChannel: 2 })).data
  const status = async () => (await device.call(paymentRows.queryPaymentStatus, { orderId })).data
  expect(await status()).toBe(1)
  expect(await pay({ provider: 'alipay', order: 'out_trade_no=unknown' })).toBe(404)
  expect([
    await pay({ provider: 'alipay', order: orderStr }),
    await pay({ provider: 'alipay', order: orderStr }),
  ]).toEqual([200, 200])
  expect(await status()).toBe(2)
  expect((await device.call(walletRows.queryWallet)).data.usableStar).toBe(790)
})
