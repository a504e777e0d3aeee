import { afterEach, beforeEach, expect, it } from 'vitest'
import { emojiRows } from '@/api/operations/emoji'
import { giftRows } from '@/api/operations/gifts'
import { messageRows } from '@/api/operations/messages'
import { noticeRows } from '@/api/operations/notices'
import { userRoleRows } from '@/api/operations/user-roles'
import { ItemType, ReadMarkerType } from '@/base/enums'
import { addToBag } from '../items/bag'
import { recordId } from '../ids'
import { catalogueRoleId } from '../seed/catalogue'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

it('counts what waits until it is read', async () => {
  const device = await world.logIn('13800000002')
  const waiting = async () => {
    const { data } = await device.call(noticeRows.getUnreadSummary)
    const official = data.officialAccountList.map(account => account.unreadCount)
    return [data.activityUnreadCount, data.friendReqUnreadCount, data.groupNoticeUnreadCount, ...official]
  }
  expect(await waiting()).toEqual([2, 1, 0, 2, 1])
  await device.call(messageRows.newReadMessage, { msgType: ReadMarkerType.ACTIVITY })
  await device.call(messageRows.newReadMessage, { msgType: ReadMarkerType.FRIEND_REQUESTS })
  const [first, second] = (await device.call(messageRows.queryOfficialAccountList)).data
  await device.call(messageRows.queryOfficialAccountDetail, { accountId: first!.accountId })
  expect(await waiting()).toEqual([0, 0, 0, 0, 1])

  await device.call(messageRows.setOfficialAccountPin, { accountId: second!.accountId, status: 1 })
  const pinned = (await device.call(messageRows.queryOfficialAccountList)).data
  expect(pinned[0]).toMatchObject({ accountId: second!.accountId, pinStatus: 1 })
  const newcomer = await world.logIn('13912345678')
  expect((await newcomer.call(noticeRows.getUnreadSummary)).data.activityUnreadCount).toBe(0)
})

it('shows that something new is in the bag until the bag is opened', async () => {
  const device = await world.logIn('13912345678')
  const { id: userRoleId } = (await device.call(userRoleRows.selectRole, { roleId: catalogueRoleId('ferry-man') })).data
  const fresh = async () =>
    (await device.call(noticeRows.getRedDotSummary, { userRoleId })).data.playBagRedDot!.bagRedList
  expect(await fresh()).toEqual([])
  addToBag(world.world.database, device.userId, recordId('gift rose'), 1, '')
  expect(await fresh()).toEqual([ItemType.GIFT])
  await device.call(giftRows.getGiftOverview, { tabType: 2 })
  expect(await fresh()).toEqual([])
})

it('keeps collected emoji in the user’s order, each once', async () => {
  const [device, other] = [await world.logIn('13800000002'), await world.logIn('13800000001')]
  const list = async () => (await device.call(emojiRows.queryCollectEmojiList)).data.collectEmojiList
  const pictures = async () => (await list()).map(({ emoji }) => emoji)
  await device.call(emojiRows.addCollectEmoji, {
    emojis: ['/media/test/a.png', 'javascript:alert(1)', '/media/test/b.png'],
  })
  const added = await device.call(emojiRows.addCollectEmoji, { emojis: ['/media/test/b.png', '/media/test/c.png'] })
  expect(added.data.dataList).toMatchObject([{ emoji: '/media/test/c.png' }])
  expect(await pictures()).toEqual(['/media/test/c.png', '/media/test/a.png', '/media/test/b.png'])

  const last = (await list())[2]!.id
  await device.call(emojiRows.batchSortCollectEmoji, { emojiIds: [last, 'nobody’s'] })
  expect(await pictures()).toEqual(['/media/test/b.png', '/media/test/c.png', '/media/test/a.png'])
  await other.call(emojiRows.batchDelCollectEmoji, { emojiIds: [last] })
  await device.call(emojiRows.batchDelCollectEmoji, { emojiIds: [(await list())[1]!.id] })
  expect(await pictures()).toEqual(['/media/test/b.png', '/media/test/a.png'])
})

it.each(Object.entries(ReadMarkerType))('takes it when the app tells that %s was read', async (_, msgType) => {
  const device = await world.logIn('13800000001')
  await device.call(messageRows.newReadMessage, { msgType, groupId: '1' })
})
