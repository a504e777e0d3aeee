/*
 * Checks the store as a buyer meets it: what goods cost, which are marked as new, when the free
 * coins can be had and what seeding again brings back. Each test has a world of its own. Balances
 * are compared before and after rather than with fixed sums, so the tests don't depend on what the
 * seed puts into a purse.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { anniversaryRows } from '@/api/operations/anniversary'
import { shopRows } from '@/api/operations/shop'
import { walletRows } from '@/api/operations/wallet'
import { CurrencyType, ItemType, ResultCode } from '@/base/enums'
import { seededRoleId, seedWorld } from '../seed'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => {
  vi.useRealTimers()
  world.close()
})

const NUMBER = '13800000001'
const balances = async (device: Awaited<ReturnType<typeof world.logIn>>) =>
  (await device.call(walletRows.queryWallet)).data

it('sells whatever stands on a shelf, for what it says there', async () => {
  const device = await world.logIn(NUMBER)
  // Fills both purses so that no purchase in the loops below fails for want of money.
  world.world.database.run('update accounts set usableQib = 90000, usableStar = 90000')
  const halves = await Promise.all([1, 2].map(shopType => device.call(shopRows.getItemTypeList, { shopType })))
  const types = halves.flatMap(({ data }) => data.dataList)
  expect(types.length).toBeGreaterThan(5)
  const userRoleId = seededRoleId('01/sun-wukong')
  for (const { type, typeName } of types) {
    const { data } = await device.call(shopRows.getShopItemList, { type, pageNum: 1, pageSize: 100 })
    expect(data.dataList, typeName).not.toEqual([])
    for (const { itemId, name, discountPrice, price, currencyType, imageUrl } of data.dataList) {
      // Read before the wrong price is tried, so the difference below also shows that the refused
      // order took nothing.
      const before = await balances(device)
      const shown = { num: 1, itemId, type, userRoleId, currencyType }
      expect((await device.call(shopRows.exchangeItem, { ...shown, price: 0 })).code).toBe(ResultCode.PRICE_CHANGED)
      const { code } = await device.call(shopRows.exchangeItem, { ...shown, price: discountPrice })
      const after = await balances(device)
      const currency = currencyType === CurrencyType.STAR ? 'usableStar' : 'usableQib'
      expect([code, before[currency] - after[currency]], name).toEqual([200, discountPrice])
      // `price` is the former one where goods are reduced, so it may lie above what is paid but
      // not below.
      expect([price >= discountPrice, Boolean(imageUrl)], name).toEqual([true, true])
    }
  }
})

it('marks what is new until its shelf has been looked at', async () => {
  const device = await world.logIn(NUMBER)
  const type = ItemType.AVATAR_FRAME
  const news = async () => (await device.call(shopRows.shopTypeNew)).data.includes(type)
  const marks = async () => {
    const { data } = await device.call(shopRows.getShopItemList, { type, pageNum: 1, pageSize: 20 })
    return data.dataList.map(({ hasNew }) => hasNew)
  }
  expect(await news()).toBe(true)
  // The latest goods stand first, so the two new frames lead the list. This call also records the
  // visit, which is why the marks are gone right after it.
  expect((await marks()).slice(0, 3)).toEqual([1, 1, 0])
  expect([await news(), (await marks()).includes(1)]).toEqual([false, false])

  // Someone who has visited no shelf yet is measured by when the account was created, which is
  // later than any of the goods.
  const newcomer = await world.logIn('13900000077')
  expect((await newcomer.call(shopRows.shopTypeNew)).data).toEqual([])
})

it('gives the free coins once a day, by the day in China, to two windows as to one', async () => {
  // This is 15:59 UTC, and the time set further down is 16:01 UTC of the same day. Counted by UTC,
  // the second day's claim would be refused.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-01T23:59:00+08:00') })
  const phone = await world.logIn(NUMBER)
  const had = (await balances(phone)).usableQib
  // Sends two claims at once and answers how many got through.
  const claim = async () => {
    const replies = await Promise.all(
      [phone, phone].map(window => window.call(anniversaryRows.claimDailyZudizuvodCoin)),
    )
    return replies.filter(({ code }) => code === 200).length
  }
  const { data } = await phone.call(anniversaryRows.getDailyZudizuvodCoin)
  expect([data.claimed, await claim()]).toEqual([false, 1])
  expect((await phone.call(anniversaryRows.getDailyZudizuvodCoin)).data.claimed).toBe(true)
  vi.setSystemTime(new Date('2027-01-02T00:01:00+08:00'))
  expect([await claim(), await claim()]).toEqual([1, 0])
  // Two days were claimed at 20 coins each, so the purse holds 40 more than before, whatever the
  // refused claims tried.
  expect((await balances(phone)).usableQib).toBe(had + 2 * data.dailyQib)
})

it('brings a world that is older than its goods what the store sells now', async () => {
  const device = await world.logIn(NUMBER)
  const { database } = world.world
  const shelf = async () => {
    const { data } = await device.call(shopRows.getShopItemList, { type: ItemType.HOME_THEME, pageNum: 1 })
    return data.dataList.map(({ name, price }) => [name, price])
  }
  const whole = await shelf()
  // Without a currencyValue the themes are off sale, and the emptied names show whether seeding
  // restores more than the price.
  database.run(`update items set currencyValue = null, name = '' where type = ${ItemType.HOME_THEME}`)
  expect(await shelf()).toEqual([])
  // Runs over a world that already has these rows, so it has to refresh them and not just add
  // those that are absent.
  seedWorld(world.world)
  expect(await shelf()).toEqual(whole)
})
