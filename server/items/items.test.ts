/*
 * Follows decorations and titles through their life on a role: bought, bound, worn, taken off, run
 * out and renewed. `player` logs in and wraps the calls for home themes, so that a test reads as a
 * chain of short steps that answer with a refusal or an empty message. Each step builds on the
 * state left by the one before, and reading a list clears the marks as new, so the steps can't be
 * reordered freely.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { noticeRows } from '@/api/operations/notices'
import { shopRows } from '@/api/operations/shop'
import { titleRows } from '@/api/operations/titles'
import { userRoleRows } from '@/api/operations/user-roles'
import { DAY } from '@/base/durations'
import { ItemType } from '@/base/enums'
import { recordId } from '../ids'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'
import { addToBag } from './bag'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => {
  // One test fakes the date; undoing it here works even when that test fails halfway.
  vi.useRealTimers()
  world.close()
})

const { AVATAR_FRAME, HOME_THEME } = ItemType
const own = seededRoleId('01/sherlock')
const stranger = seededRoleId('02/alice')
/** For good, and for 30 days. */
const ice = recordId('item theme daylight-ice')
const starlight = recordId('item theme daylight')

/**
 * Logs in and returns helpers for home themes. They act on `own` unless a test names another role,
 * which it does to see the refusal.
 */
async function player() {
  const device = await world.logIn('13800000001')
  const themes = async (userRoleId = own) => {
    const { data } = await device.call(shopRows.getMyDecorateList, { type: HOME_THEME, userRoleId, pageSize: 20 })
    return data.dataList
  }
  return {
    device,
    themes,
    theme: async (id: string) => (await themes()).find(({ itemId }) => itemId === id)!,
    // Undefined when the role has no theme on.
    worn: async () => {
      const { data } = await device.call(userRoleRows.getUserUsingItemList, { userRoleIds: [own] })
      return data.dataList[0]!.themeItemMap[HOME_THEME]?.code
    },
    buy: async (itemId: string) =>
      (await device.call(shopRows.exchangeItem, { num: 1, itemId, type: HOME_THEME, userRoleId: own })).message,
    bind: async (shopItemId: string, userRoleId = own) =>
      (await device.call(shopRows.useItem, { type: HOME_THEME, userRoleIdFrom: own, userRoleId, shopItemId })).message,
    wear: async (shopItemId: string | number, userRoleId = own, type: number = HOME_THEME) =>
      (await device.call(shopRows.useDecorate, { type, userRoleId, shopItemId })).message,
  }
}

it('lets a role wear what has been bought and bound to it, and nothing else', async () => {
  const { device, theme, worn, buy, bind, wear } = await player()
  expect(await wear(ice)).toBe('该角色还没有这件装扮')
  expect(await bind(ice)).toBe('背包里没有这件道具了')
  expect(await buy(ice)).toBe('')
  // Buying only fills the bag: num is 1, but the role can't use the theme until it is bound.
  expect(await theme(ice)).toMatchObject({ num: 1, isCanUse: 0, isUse: 0 })
  expect(await wear(ice)).toBe('该角色还没有这件装扮')
  expect(await bind(ice, stranger)).toBe('该角色不存在')

  const dots = async () =>
    (await device.call(noticeRows.getRedDotSummary, { userRoleId: own })).data.playBagRedDot!.decorateRedList
  // One copy was bought, so the second attempt finds the bag empty.
  expect([await bind(ice), await bind(ice)]).toEqual(['', '背包里没有这件道具了'])
  // Has to be read before `theme` is called, since that fetches the list, marks the theme as seen
  // and so puts out the dot.
  expect(await dots()).toEqual([HOME_THEME])
  expect(await worn()).toBe('daylight-ice')
  const expected = { num: 0, isCanUse: 1, isUse: 1, countdown: '', deadlineTime: '' }
  expect(await theme(ice)).toMatchObject({ ...expected, hasNew: 1 })
  expect(await dots()).toEqual([])
  expect(await theme(ice)).toMatchObject({ ...expected, hasNew: 0 })

  // A theme belongs to the role it was bound to, not to the account, so another role of the same
  // player doesn't have it. The stranger's role below is refused for a different reason: it isn't
  // the caller's.
  expect(await wear(ice, seededRoleId('01/sun-wukong'))).toBe('该角色还没有这件装扮')
  expect(await wear(ice, stranger)).toBe('您没有权限')
  expect([await wear(-1), await worn()]).toEqual(['', undefined])
  expect([await wear(ice), await worn()]).toEqual(['', 'daylight-ice'])
})

it('keeps what a role has for good already in the bag', async () => {
  const { device, bind, theme } = await player()
  addToBag(world.world.database, device.userId, ice, 2, '')
  // The first attempt uses one of the 2 copies. The second is refused because the theme is there
  // for good, and the copy stays in the bag, so num is 1.
  expect([await bind(ice), await bind(ice)]).toEqual(['', '该角色已拥有这件道具'])
  expect(await theme(ice)).toMatchObject({ num: 1 })
})

it('takes off what has run out, until it is renewed', async () => {
  const { device, bind, wear, worn, theme } = await player()
  addToBag(world.world.database, device.userId, starlight, 2, '')
  // Counts on from the faked present and adds a second. After 20 days, 10 days less a second
  // remain of the 30, shown as 10天; another 10 days make 30 days and 2 seconds, just past the end.
  const later = (days: number) => vi.setSystemTime(Date.now() + days * DAY + 1000)
  // Only Date is faked, so real timers go on running while the calls are awaited.
  vi.useFakeTimers({ toFake: ['Date'] })
  await bind(starlight)
  later(20)
  expect(await theme(starlight)).toMatchObject({ isUse: 1, countdown: '10天' })
  expect(await worn()).toBe('daylight')
  later(10)
  expect(await worn()).toBeUndefined()
  expect(await theme(starlight)).toMatchObject({ isUse: 0, isCanUse: 0, num: 1 })
  expect(await wear(starlight)).toBe('该角色还没有这件装扮')
  const { data } = await device.call(shopRows.getExpireItem, { shopItemId: starlight })
  expect(data).toMatchObject({ usableItemNum: 1, itemPrice: 58, name: '月下星尘' })
  // The copy left in the bag gives the role the theme again, and binding it also puts it back on.
  expect([await bind(starlight), await worn()]).toEqual(['', 'daylight'])
})

it('has every decoration on sale, and what the role wears at the head of its list', async () => {
  const device = await world.logIn('13800000001')
  for (const type of [AVATAR_FRAME, ItemType.CHAT_BUBBLE, ItemType.HOME_WELCOME, HOME_THEME]) {
    const list = { type, userRoleId: seededRoleId('01/sun-wukong'), pageSize: 100 }
    const { dataList } = (await device.call(shopRows.getMyDecorateList, list)).data
    // Gives 2 for what is worn, 1 for what the role merely has and 0 for what is only on offer. A
    // list such as 2, 1, 0 equals its sorted and reversed copy, while 1, 2, 0 doesn't.
    const owned = dataList.map(({ isUse, isCanUse }) => isUse + isCanUse)
    expect(owned).toEqual(owned.toSorted().reverse())
    expect(owned[0]).toBeGreaterThan(0)
    expect(dataList.filter(({ price }) => !price)).toEqual([])
  }
})

it('lets a role wear the titles that it has, until they run out', async () => {
  const device = await world.logIn('13800000001')
  const { database } = world.world
  const [legend, star, emperor] = ['legend', 'new-star', 'emperor'].map(key => recordId(`title ${key}`))
  const userRoleId = seededRoleId('01/sun-wukong')
  // An end 100 seconds away leaves the title usable during the test, but gives it validityType 2
  // where the one for good has 1.
  database.run('update ownedTitles set isNew = 1, expiresAt = ? where titleId = ?', Date.now() + 100_000, star)
  const list = async () => (await device.call(titleRows.getTitleList, { userRoleId, pageSize: 50 })).data.dataList
  const wear = async (titleId?: string) =>
    (await device.call(titleRows.bindTitle, { userRoleId, isWear: titleId ? 1 : 0, titleId })).message
  const worn = async () => (await device.call(titleRows.getTitleDetail, { userRoleId })).data.currentTitleName
  const dots = async () =>
    (await device.call(noticeRows.getRedDotSummary, { userRoleId })).data.playBagRedDot!.decorateRedList

  // Read before `list`, which clears the mark that lights this dot.
  expect(await dots()).toEqual([16])
  const [first, ...others] = await list()
  expect(first).toMatchObject({ id: legend, type: 1, validityType: 1 })
  expect(others.find(({ id }) => id === star)).toMatchObject({ type: 1, validityType: 2, hasNew: 1 })
  expect(others.find(({ id }) => id === emperor)).toMatchObject({ type: 0, hasNew: 0 })
  expect(await dots()).toEqual([])

  expect([await wear(emperor), await worn()]).toEqual(['该角色还没有这个称号', '传说'])
  expect([await wear(star), await worn()]).toEqual(['', '新星'])
  database.run('update ownedTitles set expiresAt = 0 where titleId = ?', star)
  // A title that has run out isn't replaced by the one worn before it: the name stays empty until
  // another is put on.
  expect([await worn(), await wear(star)]).toEqual(['', '该角色还没有这个称号'])
  // Called without an id, `wear` sends isWear 0, which takes the title off.
  expect([await wear(legend), await wear(), await worn()]).toEqual(['', '', ''])
})
