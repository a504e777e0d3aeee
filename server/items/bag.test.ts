/*
 * Tests the bag mostly through the calls a logged-in device makes, with a new world for each test.
 * Portions are put straight into the database with addToBag, then listed or bound to a role, to
 * check order, expiry, the marks for new things and that one portion can't be spent twice.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { noticeRows } from '@/api/operations/notices'
import { shopRows } from '@/api/operations/shop'
import { HOUR } from '@/base/durations'
import { GIFT_TYPE, ItemType } from '@/base/enums'
import { recordId } from '../ids'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'
import { addToBag } from './bag'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

const { GIFT, AVATAR_FRAME, HOME_THEME } = ItemType
const royal = recordId('item royal')

async function player(phone: string) {
  const device = await world.logIn(phone)
  return {
    ...device,
    list: async (type: number) => (await device.call(shopRows.getMyBag, { type, pageSize: 200 })).data.dataList,
    // Resolves to the reply's message: empty on success, otherwise the text of the refusal.
    bind: async (userRoleId: string) => {
      const item = { type: AVATAR_FRAME, userRoleIdFrom: userRoleId, userRoleId, shopItemId: royal }
      return (await device.call(shopRows.useItem, item)).message
    },
  }
}

it('shows what an account has, the latest first, each portion that runs out by itself, then what there is to be had', async () => {
  const { userId, list } = await player('13800000001')
  const { database } = world.world
  database.run('delete from bag')
  const rose = recordId('gift rose')
  addToBag(database, userId, rose, 2, '')
  // 30 hours are 1.25 days, which daysOf rounds to the "1天" expected below.
  addToBag(database, userId, rose, 1, '', Date.now() + 30 * HOUR)
  addToBag(database, userId, rose, 9, '', Date.now() - HOUR)
  // Portions added in the same millisecond would tie on receivedAt. Copying the expiry gives a
  // fixed order: the lasting portion has the largest value and comes first, then the one with 30
  // hours left.
  database.run('update bag set receivedAt = expiresAt')
  const [lasting, won, ...missing] = await list(GIFT)
  expect(lasting).toMatchObject({ itemId: rose, subType: GIFT_TYPE.GIFT_SHOP, num: 2, isCanUse: 1 })
  expect(won).toMatchObject({ itemId: rose, subType: GIFT_TYPE.GIFT_TASK, num: 1, expireDay: '1天' })
  // The rose must not turn up again, neither for its expired portion nor as something still to be
  // had.
  expect(missing.some(({ num, isCanUse, itemId }) => num || isCanUse || itemId === rose)).toBe(false)
  expect(new Set([lasting, won, ...missing].map(entry => entry!.id)).size).toBe(missing.length + 2)
})

it('marks what is new until it has been shown, to its owner alone', async () => {
  const [owner, other] = [await player('13800000001'), await player('13800000002')]
  addToBag(world.world.database, owner.userId, royal, 1, '')
  const dots = async () => {
    const reply = await owner.call(noticeRows.getRedDotSummary, { userRoleId: seededRoleId('01/sherlock') })
    return reply.data.playBagRedDot!.bagRedList.includes(AVATAR_FRAME)
  }
  const mark = async ({ list }: typeof owner) => {
    const { num, hasNew } = (await list(AVATAR_FRAME)).find(({ itemId }) => itemId === royal)!
    return [num, hasNew]
  }
  // Looking at another type must leave the mark on the frame alone.
  await owner.list(HOME_THEME)
  expect([await mark(other), await dots()]).toEqual([[0, 0], true])
  // The awaits in the array run from left to right: the first look still finds the mark, the
  // second finds it cleared, and only then is the dot read.
  expect([await mark(owner), await mark(owner), await dots()]).toEqual([[1, 1], [1, 0], false])
})

it('gives one thing to one role, however many windows tap at once', async () => {
  const [phone, other] = [await player('13800000001'), await player('13800000002')]
  addToBag(world.world.database, phone.userId, royal, 1, '')
  expect(await other.bind(seededRoleId('02/alice'))).toBe('背包里没有这件道具了')
  // Both calls start before either is awaited. The winner brings the count to 0, so takeFromBag
  // finds a sum below 1 for the other and returns false.
  const taps = [phone.bind(seededRoleId('01/sherlock')), phone.bind(seededRoleId('01/lamp-keeper'))]
  // Either tap may win, so the messages are sorted; the empty one comes first.
  expect((await Promise.all(taps)).sort()).toEqual(['', '背包里没有这件道具了'])
})
