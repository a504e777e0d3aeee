/*
 * Follows the money of red packets from purse to purse, through the calls a device makes. Each
 * test starts from a fresh world with a giver and a friend logged in and 100 in every account, so
 * a balance tells exactly what was taken or paid. Time is not waited for: the tests move
 * `createdAt` in the database instead. Refusals are told by their message, and mostly followed by
 * a look at the purse, which must be untouched.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { messageRows } from '@/api/operations/messages'
import { redPacketRows } from '@/api/operations/red-packets'
import { DAY, MINUTE } from '@/base/durations'
import { CustomMessageType, RedPacketType } from '@/base/enums'
import { readExtra } from '@/base/read-extra'
import { dateText, timeOf } from '../date-text'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'

type Device = Awaited<ReturnType<typeof world.logIn>>

let world: ReturnType<typeof createTestWorld>
let giver: Device
let friend: Device
beforeEach(async () => {
  world = createTestWorld()
  giver = await world.logIn('13800000001')
  friend = await world.logIn('13800000004')
  // Without a condition this reaches all accounts, also that of the monk who logs in later within
  // some tests.
  world.world.database.run('update accounts set usableStar = 100')
})
afterEach(() => world.close())

const wukong = seededRoleId('01/sun-wukong')
const bajie = seededRoleId('04/zhu-bajie')
const sanzang = seededRoleId('03/tang-sanzang')
const JOURNEY = '100000002'

const stars = (device: Device) =>
  world.world.database.one<{ usableStar: number }>('select usableStar from accounts where id = ?', device.userId)!
    .usableStar
/**
 * A whole day back is enough: a packet expires when its age is equal to its lifetime, not only
 * beyond it.
 */
const agePacket = () => world.world.database.run('update redPackets set createdAt = createdAt - ?', DAY)

it('moves money once, and tells the giver', async () => {
  const packet = { userRoleId: wukong, toUserRoleId: bajie, totalAmount: 30, bless: '买馒头' }
  const { redPacketId, usableStar } = (await giver.call(redPacketRows.redPacketSendSingle, packet)).data
  expect(usableStar).toBe(70)

  const claim = { userRoleId: bajie, redPacketId }
  const asGiver = { userRoleId: wukong, redPacketId }
  expect((await giver.call(redPacketRows.redPacketReceiveSingle, asGiver)).message).toBe('这个红包不是给你的')
  // Three claims at once must pay out once. The giver goes from 100 to 70 and the friend to 130,
  // not to 190.
  const claims = await Promise.all([1, 2, 3].map(() => friend.call(redPacketRows.redPacketReceiveSingle, claim)))
  expect(claims.map(reply => reply.code)).toEqual([200, 1001, 1001])
  expect(claims[0]!.data).toEqual({ usableStar: 130, status: 2 })
  // Everything has been claimed, so the expiry that the next read brings about has 30 - 30 = 0 to
  // give back, and both balances must stay.
  agePacket()
  expect((await giver.call(redPacketRows.redPacketdetailSingle, asGiver)).data).toMatchObject({
    status: 2,
    receiveNum: 1,
  })
  expect([stars(giver), stars(friend)]).toEqual([70, 130])

  const pair = { userRoleIdA: wukong, userRoleIdB: bajie }
  const [last] = (await giver.call(messageRows.getHistoryMsgListSingleFriend, pair)).data.dataList
  // Two layers: the custom data is read first, then the `extra` text within it.
  const { imMsgZovType, extra } = readExtra(last!.msgCustomData)
  expect(imMsgZovType).toBe(CustomMessageType.RED_PACKET_RECEIVED)
  expect(readExtra(extra)).toMatchObject({ redPacketId, redToUserId: friend.userId, redSendUserId: giver.userId })
})

// 101 is more than the purse holds. -50 is a whole number and is stopped by the smallest amount,
// while '1.9' and 1e300 fail earlier, as numbers. The last two fail on the roles: one is not the
// giver's to act for, the other is the giver itself.
it.each([
  [{ totalAmount: 101 }, '余额不足'],
  [{ totalAmount: -50 }, '红包金额不能少于1星钻'],
  [{ totalAmount: '1.9' }, '红包金额有误'],
  [{ totalAmount: 1e300 }, '红包金额有误'],
  [{ userRoleId: bajie }, '您没有权限'],
  [{ toUserRoleId: wukong }, '不能给自己发红包'],
])('takes no money for nothing: %o', async (changed, expected) => {
  const packet = { userRoleId: wukong, toUserRoleId: bajie, totalAmount: 10, ...changed }
  const reply = await giver.call(redPacketRows.redPacketSendSingle, packet)
  expect(reply.message).toBe(expected)
  expect(stars(giver)).toBe(100)
})

// 0.5 is no whole number, the others lie outside 1 to 2000. The two checks stand in different
// places but answer with the same words. 3000 shares of 10 would also be too small, but the number
// is checked first.
it.each([0, -1, 0.5, 3000])('shares a packet in no %s parts', async totalNum => {
  const packet = { userRoleId: wukong, groupId: JOURNEY, totalAmount: 10, totalNum }
  expect((await giver.call(redPacketRows.redPacketSendGroup, packet)).message).toBe('红包个数有误')
  expect(stars(giver)).toBe(100)
})

it('shares a packet in a group to the last 星钻', async () => {
  const monk = await world.logIn('13800000003')
  const packet = { userRoleId: wukong, groupId: JOURNEY, totalAmount: 10, totalNum: 3 }
  const { redPacketId } = (await giver.call(redPacketRows.redPacketSendGroup, packet)).data
  const claim = (device: Device, userRoleId: string) =>
    device.call(redPacketRows.redPacketReceiveGroup, { userRoleId, redPacketId, groupId: JOURNEY })
  // The friend's account may act for this role, but the role is no member: membership belongs to
  // the role and not to the account.
  expect((await claim(friend, seededRoleId('04/mad-hatter'))).message).toBe('该角色不在群聊中')
  const statuses = []
  for (const [device, role] of [
    [giver, wukong],
    [friend, bajie],
    [monk, sanzang],
  ] as const) {
    // Awaited one after the other, because only the third claim may close the packet.
    statuses.push((await claim(device, role)).data.status)
  }
  expect(statuses).toEqual([1, 1, 2])
  expect((await claim(friend, bajie)).message).toBe('你已经领取过这个红包了')
  // The giver may see the packet, but not as a single one.
  const asSingle = await giver.call(redPacketRows.redPacketdetailSingle, { userRoleId: wukong, redPacketId })
  expect(asSingle.message).toBe('该红包不存在')
  const { data } = await monk.call(redPacketRows.redPacketdetailGroup, { userRoleId: sanzang, redPacketId })
  expect(data).toMatchObject({ receiveAmount: 10, receiveNum: 3, totalNum: 3, status: 2 })
  expect(data.receiveDetailList.every(({ redAmount }) => redAmount >= 1)).toBe(true)
  // The shares are random, their sum is not: the 10 left one purse and came back into the three.
  expect(stars(giver) + stars(friend) + stars(monk)).toBe(300)
})

it('gives back after a day what nobody claimed', async () => {
  const packet = { userRoleId: wukong, groupId: JOURNEY, totalAmount: 40, totalNum: 2 }
  const { redPacketId } = (await giver.call(redPacketRows.redPacketSendGroup, packet)).data
  const claim = (device: Device, userRoleId: string) =>
    device.call(redPacketRows.redPacketReceiveGroup, { userRoleId, redPacketId, groupId: JOURNEY })
  // The share is random, from 1 to 39 out of 40, so it is worked out from the new balance.
  const claimed = (await claim(friend, bajie)).data.usableStar - 100
  agePacket()
  expect((await claim(await world.logIn('13800000003'), sanzang)).message).toBe('红包已过期')
  // The refused claim has looked at the expired packet already. Looking again must not return the
  // rest twice: with 15 claimed, the giver ends at 100 - 40 + 25 = 85.
  await giver.call(redPacketRows.redPacketdetailGroup, { userRoleId: wukong, redPacketId })
  expect(stars(giver)).toBe(100 - claimed)
})

it('lists what a role has given and received, and how much of it today', async () => {
  const toFriend = { userRoleId: wukong, toUserRoleId: bajie, totalAmount: 30 }
  await giver.call(redPacketRows.redPacketSendSingle, toFriend)
  const midnight = timeOf(`${dateText(Date.now()).slice(0, 10)} 00:00:00`)
  // The only packet so far moves to the last millisecond of yesterday: it stays in the list but
  // drops out of today's sum.
  world.world.database.run('update redPackets set createdAt = ?', midnight - 1)
  const { redPacketId } = (await giver.call(redPacketRows.redPacketSendSingle, { ...toFriend, totalAmount: 20 })).data
  const shared = { userRoleId: wukong, groupId: JOURNEY, totalAmount: 10, totalNum: 2 }
  await giver.call(redPacketRows.redPacketSendGroup, shared)
  await friend.call(redPacketRows.redPacketReceiveSingle, { userRoleId: bajie, redPacketId })

  // What the group was called is known after its end, too.
  world.world.database.run('update roleGroups set dissolvedAt = 1 where id = ?', JOURNEY)
  const of = async (device: Device, userRoleId: string, type: number) => {
    const list = (await device.call(redPacketRows.redPacketLogList, { userRoleId, type, pageNum: 1, pageSize: 2 })).data
    const today = (await device.call(redPacketRows.redPacketLogOverview, { userRoleId, type })).data
    return { list, today }
  }
  const given = await of(giver, wukong, 2)
  // Today has the 20 and the 10, without the 30 of yesterday.
  expect(given.today).toEqual({ redPacketNum: 2, totalAmount: 30 })
  // Three packets were given and a page holds two.
  expect(given.list.hasMore).toBe(1)
  // In any order, since both may bear the same millisecond, and then their ids decide. The shared
  // packet has no receiver, so the name of the dissolved group stands in that place.
  expect(given.list.dataList).toEqual(
    expect.arrayContaining([
      expect.objectContaining({ roleName: '猪八戒', redAmount: 20, receiveNum: 1, totalNum: 1 }),
      expect.objectContaining({
        roleName: expect.stringMatching('.'),
        pid: '',
        redAmount: 10,
        receiveNum: 0,
        totalNum: 2,
      }),
    ]),
  )
  const received = await of(friend, bajie, 1)
  expect(received.today).toEqual({ redPacketNum: 1, totalAmount: 20 })
  // A received packet names its giver in `toRoleName`.
  expect(received.list.dataList).toMatchObject([{ id: redPacketId, toRoleName: '孙悟空', redAmount: 20 }])
})

it('keeps an exclusive packet for the one it is meant for', async () => {
  const exclusive = { subType: RedPacketType.GROUP_EXCLUSIVE, toUserRoleId: bajie, totalNum: 1 }
  const packet = { userRoleId: wukong, groupId: JOURNEY, totalAmount: 5, ...exclusive }
  const { redPacketId } = (await giver.call(redPacketRows.redPacketSendGroup, packet)).data
  const claim = { userRoleId: sanzang, redPacketId, groupId: JOURNEY }
  const monk = await world.logIn('13800000003')
  // Being a member of the group does not help; the packet names another role.
  expect((await monk.call(redPacketRows.redPacketReceiveGroup, claim)).message).toBe('这个红包不是给你的')
  const own = await friend.call(redPacketRows.redPacketReceiveGroup, { ...claim, userRoleId: bajie })
  // Its one share is the whole amount, so the first claim adds 5 and closes it.
  expect(own.data).toEqual({ usableStar: 105, status: 2 })
})

it('takes no money for somebody who has blocked the giver, in a group neither', async () => {
  const block = { userRoleId: bajie, targetUserRoleId: wukong, kind: 'shield', createdAt: Date.now() }
  world.world.database.insert('blocks', block)
  const packet = { userRoleId: wukong, toUserRoleId: bajie, totalAmount: 10 }
  const exclusive = { ...packet, groupId: JOURNEY, subType: RedPacketType.GROUP_EXCLUSIVE, totalNum: 1 }
  const replies = [
    await giver.call(redPacketRows.redPacketSendSingle, packet),
    await giver.call(redPacketRows.redPacketSendGroup, exclusive),
  ]
  expect(replies.map(({ message }) => message)).toEqual(Array(2).fill('你已被对方屏蔽，无法发红包'))
  // Still 100 after both: the block is looked up before anything is paid.
  expect(stars(giver)).toBe(100)
})

it('takes no money from who is muted: the message with the packet would reach nobody', async () => {
  world.world.database.insert('roleMutes', { userRoleId: wukong, endsAt: Date.now() + MINUTE })
  const packet = { userRoleId: wukong, totalAmount: 10 }
  const replies = [
    await giver.call(redPacketRows.redPacketSendSingle, { ...packet, toUserRoleId: bajie }),
    await giver.call(redPacketRows.redPacketSendGroup, { ...packet, groupId: JOURNEY, totalNum: 2 }),
  ]
  // The same words from two checks, one for speaking at all and one for speaking in the group.
  expect(replies.map(({ message }) => message)).toEqual(['您已被禁言', '您已被禁言'])
  expect(stars(giver)).toBe(100)
})
