// @vitest-environment node
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { giftRows } from '@/api/operations/gifts'
import { shopRows } from '@/api/operations/shop'
import { CurrencyType, GiveType, ItemType, ResultCode } from '@/base/enums'
import { recordId } from '../ids'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'
import { changeBalance } from './purse'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

const sumOf = (sql: string, ...values: string[]) => world.world.database.one<{ sum: number }>(sql, ...values)!.sum

// Ten devices of one account buy 100 times each while connections break; in the end the purse, the
// ledger, the gifts given and the bag must all tell the same sum. A retry may neither charge twice
// nor lose a purchase.
it('adds up after 1,000 purchases from ten devices at once, over connections that break', async () => {
  const server = createServer(getRequestListener(world.http.fetch))
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  const { port } = server.address() as AddressInfo
  // One phone number, so all ten share an account and its purse; they log in before the
  // connections begin to break.
  const devices = await Promise.all(Array.from({ length: 10 }, () => world.logIn('13800000001')))
  const { userId } = devices[0]!
  const { database } = world.world
  // Enough for most, so that the last ones meet an empty purse.
  changeBalance(database, userId, CurrencyType.QIB, 15_000, '')
  changeBalance(database, userId, CurrencyType.STAR, 30_000, '')
  // A new account holds 3,000 云栖币 and 600 星钻; the purchases would cost 10 × 7,204 = 72,040, more
  // than these 48,600.
  const had = 3_600 + 45_000

  let cuts = 0
  vi.spyOn(world.http, 'request').mockImplementation(async (path, init) => {
    // One in three connections breaks: before, while or after the back end works.
    const signal = Math.random() < 0.33 ? AbortSignal.timeout(Math.random() * 30) : undefined
    return fetch(`http://127.0.0.1:${port}${path as string}`, { ...init, signal })
  })

  const [rose, crystal] = [recordId('gift rose'), recordId('gift crystal-ball')]
  const roles = { userRoleIdFrom: seededRoleId('01/sun-wukong'), userRoleIdTo: seededRoleId('02/lin-daiyu') }
  const given = () => sumOf('select ifnull(sum(worth), 0) as sum from giftLogs')
  const givenBefore = given()
  const give = { ...roles, giveType: GiveType.GIVE_FRIEND, tabType: 1, giftCount: 1 }
  const purchases = [
    { row: giftRows.giveGift2025, args: { ...give, giftId: rose }, worth: 10 },
    { row: giftRows.giveGift2025, args: { ...give, giftId: crystal }, worth: 188 },
    { row: giftRows.exchangeGift, args: { id: rose, giftCount: 2 }, worth: 20 },
  ]

  async function buy(device: (typeof devices)[number], turn: number) {
    const { row, args, worth } = purchases[turn % purchases.length]!
    // Repeats of one purchase share this id, by which the back end tells them from a new one.
    const requestId = `${devices.indexOf(device)}-${turn}`
    for (;;) {
      try {
        const asked = device.call(row, { ...args, requestId })
        // Every fifth turn sends the request twice at once; when the copy breaks, the outcome of
        // `asked` counts for both.
        const repeated = turn % 5 ? asked : device.call(row, { ...args, requestId }).catch(() => asked)
        const [{ code }] = await Promise.all([asked, repeated])
        // A refusal, as from an empty purse, costs nothing and isn't tried again.
        return code === 200 ? worth : 0
      } catch {
        // The answer is lost, but the purchase may have gone through, so the loop asks again with
        // the same id.
        cuts++
      }
    }
  }
  const spent = await Promise.all(
    devices.map(async device => {
      let sum = 0
      for (let turn = 0; turn < 100; turn++) sum += await buy(device, turn)
      return sum
    }),
  )
  server.close()
  server.closeAllConnections()

  // Gifts bought for oneself land in the bag rather than in `giftLogs`; a rose is worth 10, so two
  // count as 20.
  const bag = sumOf(
    `select ifnull(sum(count), 0) * 10 as sum from bagLogs where userId = ? and descr = '商城购买'`,
    userId,
  )
  const total = spent.reduce((sum, one) => sum + one)
  const { usableQib, usableStar } = database.one('select * from accounts where id = ?', userId)
  const ledger = (currency: number) =>
    sumOf(`select sum(amount) as sum from ledger where userId = ? and currency = ${currency}`, userId)
  // Shows that enough connections did break for the test to mean something.
  expect(cuts).toBeGreaterThan(50)
  expect([usableQib, usableStar]).toEqual([ledger(CurrencyType.QIB), ledger(CurrencyType.STAR)])
  expect(Math.min(usableQib, usableStar)).toBeGreaterThanOrEqual(0)
  // The two currencies can be added up because one 星钻 replaces one 云栖币.
  expect(had - usableQib - usableStar).toBe(total)
  expect(given() - givenBefore + bag).toBe(total)
})

it('refuses counts that give money back, prices of the caller, and an id that stood for something else', async () => {
  const device = await world.logIn('13800000001')
  const buy = async (args: Record<string, unknown>) =>
    (await device.call(giftRows.exchangeGift, { id: recordId('gift rose'), giftCount: 1, ...args })).message
  // Zero, negative, broken and huge counts, and values that aren't numbers, get the same refusal.
  for (const giftCount of [0, -5, 0.5, 1e9, '2e9', 'NaN', null, [3, 4]])
    expect(await buy({ giftCount })).toBe('购买数量有误')
  const shown = { price: 10, currencyType: CurrencyType.QIB }
  // A refused price doesn't use up id `a`: the next call succeeds with it.
  for (const wrong of [{ price: 0 }, { price: -10 }, { price: 'NaN' }, { currencyType: CurrencyType.STAR }])
    expect(await buy({ requestId: 'a', ...shown, ...wrong })).toBe('价格已变更，请重新确认')
  expect(await buy({ requestId: 'a', ...shown })).toBe('')
  expect(await buy({ requestId: 'a', ...shown, price: 12 })).toBe('') // asked again after a lost answer: the first holds
  // Same id but another count, so it isn't a repeat and is refused.
  expect(await buy({ requestId: 'a', ...shown, giftCount: 2 })).toBe('请求已失效，请重试')
  // 3,000 - 10: one rose was paid for, however often it was asked for.
  expect(sumOf('select usableQib as sum from accounts where id = ?', device.userId)).toBe(2990)
})

it('takes no more 星钻 than were agreed to, however few 云栖币 are left', async () => {
  const device = await world.logIn('13800000001')
  const { database } = world.world
  // Leaves 7 云栖币, so a rose for 10 needs 3 星钻.
  changeBalance(database, device.userId, CurrencyType.QIB, -2993, '')
  const shown = { price: 10, currencyType: CurrencyType.QIB }
  const roses = {
    userRoleId: seededRoleId('01/sun-wukong'),
    itemId: recordId('gift rose'),
    type: ItemType.GIFT,
    num: 1,
  }
  const buy = (limit: object) => device.call(shopRows.exchangeItem, { ...roses, requestId: 'a', ...shown, ...limit })
  // One short of the 3 needed: refused and told the true cost, while id `a` stays free for the
  // next call.
  const { code, data } = await buy({ starLimit: 2 })
  expect([code, data]).toEqual([ResultCode.PRICE_CHANGED, { ...shown, starCost: 3 }])
  expect((await buy({ starLimit: 3 })).code).toBe(200)
  expect((await buy({ starLimit: 0 })).code).toBe(200) // asked again after a lost answer: the first holds
  expect((await buy({ requestId: 'b' })).code).toBe(200) // a hosted page sets no limit
  const { usableQib, usableStar } = database.one('select * from accounts where id = ?', device.userId)
  // The first rose took 7 云栖币 and 3 星钻, the second 10 星钻, as no 云栖币 were left.
  expect([usableQib, usableStar]).toEqual([0, 600 - 3 - 10])
})
