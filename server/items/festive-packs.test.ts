/*
 * Opens festive packs through the API and checks who ends up with what, in the wardrobe, the bag
 * or a letter. Each test starts from a fresh world and a logged-in device. Hiding a role and
 * giving a second pack are written straight to the database, the rest goes through the handlers.
 * Listing the packs clears their mark as new, so the order of the calls counts.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { anniversaryRows } from '@/api/operations/anniversary'
import { shopRows } from '@/api/operations/shop'
import { ItemType } from '@/base/enums'
import { recordId } from '../ids'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'
import { givePack } from './festive-packs'

let world: ReturnType<typeof createTestWorld>
let device: Awaited<ReturnType<typeof world.logIn>>
beforeEach(async () => {
  world = createTestWorld()
  device = await world.logIn('13800000001')
})
afterEach(() => world.close())

const { AVATAR_FRAME, CHAT_BUBBLE } = ItemType
const own = seededRoleId('01/sherlock')
const friend = seededRoleId('02/watson')

const packs = async () =>
  Object.fromEntries(
    (await device.call(anniversaryRows.getBoughtFestiveGiftList)).data.dataList.map(pack => [pack.packName, pack]),
  )
/**
 * `more` is spread last, so it can replace the role or add a requestId. The message is empty when
 * the pack was opened, otherwise it is the refusal.
 */
const open = async (name: string, friendUserRoleId = '', more = {}) => {
  const pack = { packId: recordId(`festive pack ${name}`), userRoleId: own, friendUserRoleId, ...more }
  return (await device.call(anniversaryRows.useFestiveGift, pack)).message
}
const wardrobe = async (owner: typeof device, userRoleId: string, type: number) => {
  const { data } = await owner.call(shopRows.getMyDecorateList, { userRoleId, type, pageSize: 99 })
  return data.dataList.filter(({ isCanUse }) => isCanUse).map(({ name, isUse }) => [name, isUse])
}

it('opens a pack once, for a role of its owner, who sees it as new once', async () => {
  expect((await packs()).月圆礼盒).toMatchObject({ num: 1, hasNew: 1, items: [{ itemType: 2, itemName: '月兔捣药' }] })
  expect((await packs()).月圆礼盒!.hasNew).toBe(0)
  expect(await open('moon-festival', '', { userRoleId: friend })).toBe('您没有权限')
  // Both calls start together with one pack held, so just one may succeed. Sorting puts the empty
  // message first, whichever call won.
  const taps = await Promise.all([open('moon-festival'), open('moon-festival')])
  expect(taps.sort()).toEqual(['', '背包里没有这个礼包了'])
  expect((await packs()).月圆礼盒).toBeUndefined()
  expect(await wardrobe(device, own, CHAT_BUBBLE)).toContainEqual(['月兔捣药', 1])
})

it('gives the half of a pack for two to a friend alone, and keeps it when there is none', async () => {
  expect(await open('side-by-side')).toBe('你们还不是好友')
  expect(await open('side-by-side', seededRoleId('02/lin-daiyu'))).toBe('你们还不是好友')
  const hide = (isHide: 0 | 1) =>
    world.world.database.run('update userRoles set isHide = ? where id = ?', isHide, friend)
  hide(1)
  expect(await open('side-by-side', friend)).toBe('该角色已被隐藏')
  hide(0)
  // Three attempts have been refused by now, and none of them has cost the pack.
  expect((await packs()).比翼礼盒).toMatchObject({ num: 1 })
  // Makes the count 2. The two calls with the same requestId use up one pack between them, and the
  // last attempt is refused, which leaves the 1 expected at the end.
  givePack(world.world.database, device.userId, recordId('festive pack side-by-side'))
  const lost = { requestId: 'the answer was lost', blessings: '比翼双飞' }
  expect([await open('side-by-side', friend, lost), await open('side-by-side', friend, lost)]).toEqual(['', ''])
  const watson = await world.logIn('13800000002')
  expect(await wardrobe(device, own, AVATAR_FRAME)).toContainEqual(['天使之翼', 1])
  expect(await wardrobe(watson, friend, AVATAR_FRAME)).toEqual([['天使之翼', 0]])
  // The letter waits to be opened, though the role has what it brings.
  const { id: giveItemLogId } = world.world.database.one('select id from itemGives where userRoleIdTo = ?', friend)
  const letter = async () => (await watson.call(shopRows.queryGiftSendLogDetail, { giveItemLogId, type: 1 })).data
  expect(await letter()).toMatchObject({ blessings: '比翼双飞', status: 1 })
  await watson.call(shopRows.claimAppearanceGift, { userRoleId: friend, giveItemLogId })
  expect((await letter()).status).toBe(2)
  const { itemId } = world.world.database.one('select itemId from itemGives where id = ?', giveItemLogId)
  // Claiming only marks the letter as opened. The frame was bound to the role when the pack was
  // opened, so no second copy may land in the bag.
  expect(world.world.database.one('select 1 from bag where userId = ? and itemId = ?', watson.userId, itemId)).toBe(
    undefined,
  )
  // One is left, but both have what is in it.
  expect(await open('side-by-side', friend)).toBe('夏洛克·福尔摩斯已拥有这件道具')
  expect((await packs()).比翼礼盒).toMatchObject({ num: 1 })
})

it('puts what nobody can wear into the bag', async () => {
  const cake = () =>
    world.world.database.one(
      'select count from bag where userId = ? and itemId = ?',
      device.userId,
      recordId('gift osmanthus-cake'),
    )
  // The elements are evaluated from left to right, so the bag is read once before the opening and
  // once after it.
  expect([cake(), await open('new-year'), cake()]).toEqual([undefined, '', { count: 1 }])
})
