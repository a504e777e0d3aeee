/*
 * Checks how money becomes 星钻: through receipts from Apple, through payments that the service
 * reports, and within the limits of age and teen mode. Each test gets a fresh world, in which
 * devices log in and call the operations as the app would, while `pay` plays the payment service
 * over HTTP. A new account starts with 600 星钻, so the expected balances are 600 plus what the
 * tiers bring, bonus included.
 */
import { afterEach, beforeEach, expect, it, onTestFinished } from 'vitest'
import { paymentRows } from '@/api/operations/payments'
import { profileRows } from '@/api/operations/profile'
import { walletRows } from '@/api/operations/wallet'
import { createTestWorld } from '../test-device'
import { starTiers } from './star-tiers'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

/**
 * Gives only the HTTP status: 200 for money taken, 404 for no such order, 409 for an order that
 * can't be paid any more.
 */
const pay = async (payment: Record<string, unknown>) =>
  (await world.http.request('/stand-in/paid', { method: 'POST', body: JSON.stringify(payment) })).status

type Device = Awaited<ReturnType<typeof world.logIn>>
/**
 * Asking for the wallet also settles the payments heard by now, so reading a balance can change
 * it.
 */
const balance = async (device: Device) => (await device.call(walletRows.queryWallet)).data.usableStar

it('credits an Apple purchase once, to the owner of its order, whoever hands the receipt in', async () => {
  const [device, other] = [await world.logIn('13800000001'), await world.logIn('13800000002')]
  const order = async (skuId: string) => (await device.call(paymentRows.createIosOrder, { skuId, payChannel: 3 })).data!
  const verify = async (orderId: string, receipt: string, caller = device) =>
    (await caller.call(paymentRows.verifyAppleReceipt, { orderId, receipt })).data
  // `username` is the account the sale belongs to, which needn't be the one that hands the receipt
  // in.
  const buy = (productid: string, receipt: string, username: string) =>
    pay({ provider: 'appleiap', order: { productid, username }, receipt })
  const [first, second, dear] = [await order('star-60'), await order('star-60'), await order('star-680')]

  expect(await verify(first, 'r1')).toBe('fail')
  await buy('star.60', 'r1', device.userId)
  await buy('star.60', 'r2', other.userId)
  // `r1` is for the 60 tier and `r2` belongs to the other account, so neither fits.
  expect(await verify(dear, 'r1')).toBe('fail')
  expect(await verify(first, 'r2')).toBe('fail')
  // The other account hands it in first; the repeat succeeds as well, but credits nothing more.
  expect([await verify(first, 'r1', other), await verify(first, 'r1')]).toEqual(['success', 'success'])
  // A receipt stays with its first order, and an order that is paid takes no second receipt.
  expect(await verify(second, 'r1')).toBe('fail')
  await buy('star.60', 'r3', device.userId)
  expect([await verify(first, 'r3'), await verify(second, 'r3')]).toEqual(['fail', 'success'])
  // 600 + 60 + 60: `first` and `second` each brought their 星钻 once.
  expect([await balance(device), await balance(other)]).toEqual([720, 600])
})

it("finds the order of a purchase that its app has lost, once, and never another account's", async () => {
  const [device, other] = [await world.logIn('13800000001'), await world.logIn('13800000002')]
  const order = async (buyer: Device, skuId = 'star-60') =>
    (await buyer.call(paymentRows.createIosOrder, { skuId, payChannel: 3 })).data!
  const verify = async (buyer: Device, receipt: string) =>
    (await buyer.call(paymentRows.verifyAppleReceipt, { receipt })).data
  const sell = (receipt: string) =>
    pay({ provider: 'appleiap', order: { productid: 'star.60', username: device.userId }, receipt })
  // Neither of these two may match: the right tier in another account, and the right account with
  // another tier.
  await order(other)
  await order(device, 'star-680')
  await sell('unordered')
  expect(await verify(device, 'unordered')).toBe('fail')

  // Backing out doesn't stop Apple from selling, so a closed order can still be found and
  // credited.
  const backedOut = await order(device)
  await device.call(paymentRows.closeOrder, { orderId: backedOut })
  await sell('r1')
  await sell('r2')
  expect(await verify(other, 'r1')).toBe('fail')
  // `r1` settles the order and finds it again by its id when repeated; `r2` meets no unpaid order
  // for its product.
  expect([await verify(device, 'r1'), await verify(device, 'r1'), await verify(device, 'r2')]).toEqual([
    'success',
    'success',
    'fail',
  ])
  expect([await balance(device), await balance(other)]).toEqual([660, 600])
})

it('credits an order once the payment service tells of it, and lets nobody pay for one twice', async () => {
  const device = await world.logIn('13800000001')
  const order = async () => (await device.call(paymentRows.createOrder, { skuId: 'star-180', payChannel: 2 })).data
  const statusOf = async (orderId: string) => (await device.call(paymentRows.queryPaymentStatus, { orderId })).data
  // Awaited one after the other, so the second order closes the first, which is why paying `given`
  // yields 409 below.
  const [given, paid] = [await order(), await order()]
  const payFor = ({ orderStr }: typeof paid, lateBy = 0) => pay({ provider: 'alipay', order: orderStr, lateBy })

  expect(await pay({ provider: 'alipay', order: 'out_trade_no=unknown' })).toBe(404)
  // The payment for `paid` is taken at once but told a second later, so another one is refused
  // already.
  expect([await payFor(given), await payFor(paid, 1000), await payFor(paid)]).toEqual([409, 200, 409])
  expect([await statusOf(paid.orderId), await balance(device)]).toEqual([1, 600])
  await expect.poll(() => statusOf(paid.orderId)).toBe(2)
  // 600 + 180 + 10, and asking twice credits once.
  expect([await balance(device), await balance(device)]).toEqual([790, 790])
})

it('credits what was ordered also when its tier has been withdrawn', async () => {
  const device = await world.logIn('13800000001')
  const { data: bought } = await device.call(paymentRows.createIosOrder, { skuId: 'star-680', payChannel: 3 })
  const { data: paid } = await device.call(paymentRows.createOrder, { skuId: 'star-180', payChannel: 2 })
  // `splice(0)` empties the very array that the server reads, where a new array would leave the
  // tiers on sale. It is refilled afterwards because other tests share it.
  const tiers = starTiers.splice(0)
  onTestFinished(() => void starTiers.push(...tiers))

  await pay({ provider: 'alipay', order: paid.orderStr })
  expect(await balance(device)).toBe(790)
  await pay({ provider: 'appleiap', order: { productid: 'star.680', username: device.userId }, receipt: 'r' })
  const verified = await device.call(paymentRows.verifyAppleReceipt, { orderId: bought!, receipt: 'r' })
  // The order itself holds the amount: 790 + 680 + 70 = 1540.
  expect([verified.data, await balance(device)]).toEqual(['success', 1540])
})

/** Somebody who is so old today. */
const idCardAt = (age: number) => `110101${new Date().getFullYear() - age}01011234`

// Prices add up in yuan: 128 + 68 = 196 passes for an unnamed user and 128 + 128 = 256 doesn't; at
// 15, six times 30 makes 180, and a seventh would reach 210, over 200.
it.each<[string, { age?: number; teenMode?: boolean; paid?: string[]; wanted: string }, string]>([
  ['an unnamed user 128 yuan', { wanted: 'star-1280' }, ''],
  ['an unnamed user 196 yuan a day', { paid: ['star-1280'], wanted: 'star-680' }, ''],
  ['an unnamed user 256 yuan a day', { paid: ['star-1280'], wanted: 'star-1280' }, '请先完成实名认证后再支付'],
  ['an adult as much as they like', { age: 18, paid: ['star-3280'], wanted: 'star-3280' }, ''],
  ['a child of 7 anything', { age: 7, wanted: 'star-60' }, '未满8周岁的用户不能充值'],
  ['a child of 8 30 yuan', { age: 8, wanted: 'star-300' }, ''],
  ['a child of 15 68 yuan', { age: 15, wanted: 'star-680' }, '未满16周岁的用户，单次充值不能超过50元'],
  [
    'a child of 15 210 yuan a month',
    { age: 15, paid: Array(6).fill('star-300'), wanted: 'star-300' },
    '未满16周岁的用户，每月充值不能超过200元',
  ],
  ['a child of 16 68 yuan', { age: 16, wanted: 'star-680' }, ''],
  ['a child of 17 128 yuan', { age: 17, wanted: 'star-1280' }, '未满18周岁的用户，单次充值不能超过100元'],
  [
    'anybody in teen mode 6 yuan',
    { age: 30, teenMode: true, wanted: 'star-60' },
    '当前正在青少年模式中，不能购买或充值哦~',
  ],
])('lets %s pay, or says why not', async (_, { age, teenMode, paid = [], wanted }, refusal) => {
  const device = await world.logIn('13800000001')
  const order = (skuId: string, row: typeof paymentRows.createOrder = paymentRows.createOrder) =>
    device.call(row, { skuId, payChannel: 2 })
  if (age) await device.call(paymentRows.submitRealName, { realName: '张三', idCardNo: idCardAt(age) })
  // Each order is paid before the next is made, since a new order closes the one that waits.
  for (const skuId of paid) await pay({ provider: 'alipay', order: (await order(skuId)).data.orderStr })
  if (teenMode) world.world.database.run('update accounts set adolescentStatus = 1 where id = ?', device.userId)
  expect((await order(wanted)).message).toBe(refusal)
  // The limits hold for both ways of ordering, and a blank message means that the order went
  // through.
  expect((await order(wanted, paymentRows.createIosOrder as any)).message).toBe(refusal)
})

it('takes no money for what was ordered before the teen mode began', async () => {
  const device = await world.logIn('13800000001')
  const { data } = await device.call(paymentRows.createOrder, { skuId: 'star-60', payChannel: 2 })
  const mode = { adolescentStatus: 1, adolescentPassword: '2580' }
  await device.call(profileRows.setChildPsw, mode)
  await device.call(profileRows.setChildModelState, mode)
  // 409 and an unchanged 600: the order made earlier can't be paid once the mode is on.
  expect([await pay({ provider: 'alipay', order: data.orderStr }), await balance(device)]).toEqual([409, 600])
})

it("counts what somebody may be paying at Apple's store, until they back out or would have come back", async () => {
  const [device, other] = [await world.logIn('13800000001'), await world.logIn('13800000002')]
  const order = () => device.call(paymentRows.createIosOrder, { skuId: 'star-300', payChannel: 3 })
  const refusal = async () => (await order()).message
  await device.call(paymentRows.submitRealName, { realName: '张三', idCardNo: idCardAt(15) })
  // All eight go out at once, yet six pass: 6 × 30 = 180 yuan, and one more would exceed 200.
  const answers = await Promise.all(Array.from({ length: 8 }, order))
  expect(answers.filter(({ message }) => !message)).toHaveLength(6)
  const orderId = answers.find(({ data }) => data)!.data
  // Closing another account's order changes nothing, so the limit still refuses.
  await other.call(paymentRows.closeOrder, { orderId })
  expect(await refusal()).toBe('未满16周岁的用户，每月充值不能超过200元')
  await device.call(paymentRows.closeOrder, { orderId })
  // Backing out frees 30 yuan, enough for exactly one more order.
  expect([await refusal(), await refusal()]).toEqual(['', '未满16周岁的用户，每月充值不能超过200元'])
  // Makes the orders ten minutes older, after which the unpaid ones no longer count.
  world.world.database.run('update orders set createdAt = createdAt - 600000')
  expect(await refusal()).toBe('')
})

it.each([
  ['a minor stays one', 15, 40, '未成年人的实名信息不能更换'],
  ['a minor may repeat the same', 15, 15, ''],
  ['an adult may change', 30, 40, ''],
])('takes another identity only from adults: %s', async (_, first, second, refusal) => {
  const device = await world.logIn('13800000001')
  const submit = (age: number) => device.call(paymentRows.submitRealName, { realName: '张三', idCardNo: idCardAt(age) })
  await submit(first)
  expect((await submit(second)).message).toBe(refusal)
  const { data } = await device.call(paymentRows.getRealNameInfo)
  // A refused change leaves the first identity in place.
  expect(data.age).toBe(refusal ? first : second)
})

it('keeps no full number of an identity card, and takes none of a day that never was', async () => {
  const device = await world.logIn('13800000001')
  const submit = (idCardNo: string) => device.call(paymentRows.submitRealName, { realName: '张三', idCardNo })
  // Month 00 and day 00 exist in no calendar.
  expect((await submit('110101199000001234')).message).toBe('认证失败，请检查身份信息')
  await submit('11010119900307123x')
  const { data } = await device.call(paymentRows.getRealNameInfo)
  // Only the first and last characters survive, and a small x comes back as X.
  expect(data).toMatchObject({ authStatus: 1, isAdult: true, idCardNo: '1****************X' })
  // Looks at the stored rows too, as masking the answer alone would not do.
  expect(JSON.stringify(world.world.database.all('select * from realNames'))).not.toContain('0307123')
})
