import { afterEach, beforeEach, expect, it } from 'vitest'
import { giftRows } from '@/api/operations/gifts'
import { GiveType } from '@/base/enums'
import { addToBag } from './bag'
import { recordId } from '../ids'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

const given = () => world.world.database.all('select id from giftLogs').length

it.each<[string, { gift: string; count: number; tabType?: number }, string | Record<string, number>]>([
  ['云栖币 first', { gift: 'rose', count: 5 }, { usableQib: 50, usableStar: 200 }],
  ['星钻 for the rest', { gift: 'rose', count: 25 }, { usableQib: 0, usableStar: 50 }],
  ['nothing when both fall short', { gift: 'rose', count: 31 }, '余额不足'],
  ['星钻 alone for what costs 星钻', { gift: 'crystal-ball', count: 1 }, { usableQib: 100, usableStar: 12 }],
  ['the bag', { gift: 'coffee', count: 2, tabType: 2 }, { usableQib: 100, usableStar: 200 }],
  ['nothing when the bag has too few', { gift: 'coffee', count: 3, tabType: 2 }, '背包里的礼物不够了'],
])('takes %s', async (_, { gift, count, tabType = 1 }, expected) => {
  const device = await world.logIn('13800000001')
  const { database } = world.world
  database.run('update accounts set usableQib = 100, usableStar = 200 where id = ?', device.userId)
  addToBag(database, device.userId, recordId('gift coffee'), 2, '')
  const before = given()
  const reply = await device.call(giftRows.giveGift2025, {
    userRoleIdFrom: seededRoleId('01/sun-wukong'),
    userRoleIdTo: seededRoleId('02/lin-daiyu'),
    giveType: GiveType.GIVE_FRIEND,
    tabType,
    giftId: recordId(`gift ${gift}`),
    giftCount: count,
  })
  expect(reply).toMatchObject(typeof expected === 'string' ? { message: expected } : { data: expected })
  expect(given() - before).toBe(typeof expected === 'string' ? 0 : 1)
  if (typeof expected !== 'string') return
  expect(database.one('select usableQib, usableStar from accounts where id = ?', device.userId)).toEqual({
    usableQib: 100,
    usableStar: 200,
  })
})
