import { afterEach, beforeEach, expect, it } from 'vitest'
import { accountRows } from '@/api/operations/account'
import { followRows } from '@/api/operations/follows'
import { friendRows } from '@/api/operations/friends'
import { messageRows } from '@/api/operations/messages'
import { profileRows } from '@/api/operations/profile'
import { shieldRows } from '@/api/operations/shield'
import { MINUTE } from '@/base/durations'
import { CustomMessageType } from '@/base/enums'
import { genR2RSid } from '@/base/ids'
import { readExtra } from '@/base/read-extra'
import { countLine } from './friendship-levels'
import { notifyRoles } from '../messages/notices-between-roles'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

const nezha = seededRoleId('08/nezha')
const daiyu = seededRoleId('02/lin-daiyu')
const ask = { userRoleIdFrom: nezha, userRoleIdTo: daiyu, addWording: '海边风大，出来玩？' }

const logInBoth = async () => [await world.logIn('13800000008'), await world.logIn('13800000002')] as const

/** Kinds and texts between the two roles, oldest first. */
async function said(device: Awaited<ReturnType<typeof world.logIn>>) {
  const { data } = await device.call(messageRows.getHistoryMsgListSingleFriend, {
    userRoleIdA: nezha,
    userRoleIdB: daiyu,
  })
  return data.dataList
    .map(message => [readExtra(message.msgCustomData).imMsgZovType, message.msgBody[0]!.MsgContent.Text])
    .reverse()
}

it('leads from a request to the first message, and back to strangers', async () => {
  const [asker, asked] = await logInBoth()
  expect((await asker.call(friendRows.friendApply, ask)).message).toBe('好友申请已发送')
  const requests = await asked.call(friendRows.getFriendReqList, { reqType: 1, reqStatus: 1 })
  expect(requests.data).toMatchObject({
    totalNum: 2,
    dataList: [{ userRoleIdA: nezha, hasNew: 1, isRead: 0 }, {}],
  })
  expect((await asker.call(friendRows.getFriendReqList, { reqType: 2, reqStatus: 1 })).data.dataList).toMatchObject([
    { id: requests.data.dataList[0]!.id, hasNew: 0, isRead: 1 },
  ])

  const friendId = requests.data.dataList[0]!.id
  expect((await asker.call(friendRows.friendApplyAgree, { friendId })).message).toBe('该好友申请不存在')
  const hide = (isHide: 0 | 1) =>
    world.world.database.run('update userRoles set isHide = ? where id = ?', isHide, nezha)
  hide(1)
  expect((await asked.call(friendRows.friendApplyAgree, { friendId })).message).toBe('该角色已注销')
  hide(0)
  await asked.call(friendRows.friendApplyAgree, { friendId })
  expect((await asked.call(friendRows.friendApplyAgree, { friendId })).message).toBe('该好友申请已处理')

  notifyRoles(world.world, { from: nezha, to: daiyu, kind: CustomMessageType.C2C_MESSAGE, text: '走，踩浪去！' })
  expect(await said(asked)).toEqual([
    [CustomMessageType.FRIEND_REQUEST, ask.addWording],
    [CustomMessageType.C2C_NOTICE, expect.stringContaining('好友请求')],
    [CustomMessageType.C2C_MESSAGE, '走，踩浪去！'],
  ])

  const pair = { userRoleIdFrom: daiyu, userRoleIdTo: nezha }
  const { data: friend } = await asked.call(friendRows.getFriendDetail, pair)
  expect(friend).toMatchObject({ userRoleIdA: daiyu, roleNameB: '哪吒', status: 'bothway' })
  await asked.call(profileRows.updateRoleNameBRemark, { friendId: friend!.id, roleNameBRemark: '火娃' })
  expect((await asked.call(friendRows.getFriendDetail, pair)).data).toMatchObject({ roleNameBRemark: '火娃' })
  expect((await asker.call(friendRows.getFriendDetail, pair)).data).toMatchObject({
    userRoleIdA: nezha,
    roleNameARemark: '',
    roleNameBRemark: '',
  })

  const sid = genR2RSid([nezha, daiyu])
  await asker.call(messageRows.setconversationstate, { id: sid, isPinned: 1 })
  await asked.call(friendRows.deleteFriend, pair)
  const states = (await asker.call(messageRows.getconversationstate, {})).data.dataList
  expect(states).toContainEqual({ id: sid, isDelete: 1, isPinned: 0, isMuted: 0 })
  expect((await asker.call(friendRows.getFriendDetail, pair)).data).toBeNull()
  const ended = await asker.call(friendRows.getFriendDetail, { id: friend!.id })
  expect(ended.data).toMatchObject({ userRoleIdA: nezha, userRoleIdB: daiyu, status: 'ended' })
})

it('takes a request to somebody who has asked as well for a yes', async () => {
  const [asker, asked] = await logInBoth()
  await asker.call(friendRows.friendApply, ask)
  const back = { userRoleIdFrom: daiyu, userRoleIdTo: nezha, addWording: '正想找你。' }
  expect((await asked.call(friendRows.friendApply, back)).message).toBe('添加好友成功')
  for (const [device, userRoleIdFrom, userRoleIdTo] of [
    [asker, nezha, daiyu],
    [asked, daiyu, nezha],
  ] as const) {
    const { data: friend } = await device.call(friendRows.getFriendDetail, { userRoleIdFrom, userRoleIdTo })
    expect(friend).toMatchObject({ userRoleIdB: userRoleIdTo, status: 'bothway' })
    const { data: open } = await device.call(friendRows.getFriendReqList, { reqType: 0, reqStatus: 1 })
    expect(open.dataList.filter(({ userRoleIdA, userRoleIdB }) => [userRoleIdA, userRoleIdB].includes(nezha))).toEqual(
      [],
    )
  }
  expect((await said(asker)).at(-1)).toEqual([CustomMessageType.C2C_NOTICE, expect.stringContaining('好友请求')])
})

it('ignores all requests that an account received, none that it sent', async () => {
  const [asker, asked] = await logInBoth()
  await asker.call(friendRows.friendApply, ask)
  await asked.call(friendRows.friendApply, { userRoleIdFrom: daiyu, userRoleIdTo: seededRoleId('06/cao-cao') })
  await asked.call(friendRows.zovFriendAllIgnore, {})
  const open = async (reqType: number) =>
    (await asked.call(friendRows.getFriendReqList, { reqType, reqStatus: 1 })).data.totalNum
  expect([await open(1), await open(2)]).toEqual([0, 1])
})

it('refuses requests that cannot lead anywhere', async () => {
  const [asker, asked] = await logInBoth()
  const apply = async (changed = {}) => (await asker.call(friendRows.friendApply, { ...ask, ...changed })).message
  expect(await apply({ userRoleIdFrom: daiyu })).toBe('您没有权限')
  expect(await apply({ userRoleIdTo: nezha })).toBe('不能添加自己为好友')
  expect(await apply({ userRoleIdTo: seededRoleId('01/sun-wukong') })).toBe('你们已经是好友了')
  expect(await apply({ addWording: '长'.repeat(51) })).toBe('验证信息不能超过50字')
  await asked.call(shieldRows.addShield, { userRoleId: daiyu, targetUserRoleId: nezha })
  expect(await apply()).toBe('你已被对方屏蔽，无法添加好友')
  world.world.database.insert('roleMutes', { userRoleId: nezha, endsAt: Date.now() + MINUTE })
  expect(await apply()).toBe('您已被禁言')
})

it('tells only the friends that changed since', async () => {
  const device = await world.logIn('13800000001')
  const names = async (args = {}) =>
    (await device.call(friendRows.getFriendList, { pageNum: 1, pageSize: 5000, ...args })).data.dataList.map(
      friend => friend.roleNameB,
    )
  expect(await names()).toHaveLength(8)
  expect(await names({ pageNum: 2 })).toEqual([])
  const updatedAt = Math.floor(Date.now() / 1000)
  expect(await names({ updatedAt })).toEqual([])
  const pair = { userRoleIdFrom: seededRoleId('01/sun-wukong'), userRoleIdTo: daiyu }
  await device.call(friendRows.followUser, pair)
  expect(await names({ updatedAt })).toEqual(['林黛玉'])
  expect(await names({ isFollow: 1 })).toEqual(['林黛玉'])
})

it('lifts a friendship by answered lines, thirty a day, and tells each side once', async () => {
  const { database } = world.world
  const [one, other] = [seededRoleId('01/sun-wukong'), daiyu]
  database.run('delete from friendshipPoints where session = ?', genR2RSid([one, other]))
  const risen = Array.from({ length: 100 }, (_, index) =>
    index % 2 ? countLine(database, other, one) : countLine(database, one, other),
  )
  expect(risen.filter(Boolean)).toHaveLength(3)
  expect(countLine(database, one, seededRoleId('11/hades'))).toBe(false)

  const device = await world.logIn('13800000002')
  const level = async () =>
    (await device.call(friendRows.queryFriendShipLevelUpInfo, { userRoleIdA: other, userRoleIdB: one })).data
  expect(await level()).toMatchObject({ interactLevel: 4, levelTipFlag: 1, bigLevelTipFlag: 0 })
  expect(await level()).toMatchObject({ interactLevel: 4, levelTipFlag: 0 })
})

it.each([
  ['哪吒', ['哪吒']],
  ['孙悟空', ['孙悟空']],
  ["%' or 1 --", []],
])('finds people by %s', async (keyword, expected) => {
  const device = await world.logIn('13800000001')
  const myUserRoleId = seededRoleId('01/sun-wukong')
  const found = await device.call(friendRows.searchUserRoleUnified, { keyword, myUserRoleId })
  expect(found.data.dataList.map(role => role.roleName)).toEqual(expected)
  expect(found.data.dataList.every(role => role.isFriend === 1)).toBe(true)
})

it('lists fans, whom one follows and the mutual ones, by name too, and tells once which fans are new', async () => {
  const [owner, fan] = [await world.logIn('13800000002'), await world.logIn('13800000009')]
  const [mine, theirs] = [seededRoleId('02/lin-daiyu'), (await fan.call(accountRows.getUserInfo)).data.userRole!.id]
  const list = async (rows: 'fanList' | 'followList' | 'mutualList', more = {}) =>
    (await owner.call(followRows[rows], { userRoleId: mine, pageNum: 1, pageSize: 5000, ...more })).data.dataList
  const newFans = async () => (await list('fanList')).filter(({ isNew }) => isNew).map(({ userRoleId }) => userRoleId)

  await owner.call(followRows.fanRead, { userRoleId: mine })
  await fan.call(followRows.cancelFollow, { fromUserRoleId: theirs, toUserRoleId: mine })
  await fan.call(followRows.userRoleFollow, { fromUserRoleId: theirs, toUserRoleId: mine })
  expect((await owner.call(followRows.countFanUnread, { userRoleId: mine })).data).toBe(1)
  expect(await newFans()).toEqual([theirs])
  await owner.call(followRows.fanRead, { userRoleId: mine })
  expect(await newFans()).toEqual([])

  await owner.call(followRows.userRoleFollow, { fromUserRoleId: mine, toUserRoleId: theirs })
  const [latest] = await list('followList')
  expect(latest).toMatchObject({ userRoleId: theirs, followStatus: 1, fansStatus: 1 })
  expect(await list('mutualList', { keywords: latest!.roleName })).toMatchObject([{ userRoleId: theirs }])
  await owner.call(followRows.removeFan, { fromUserRoleId: theirs, toUserRoleId: mine })
  expect(await list('mutualList', { keywords: latest!.roleName })).toEqual([])

  // By the total a list notices who has gone from the pages before, also on a page that is empty by now.
  const followed = (pageNum: number, pageSize: number) =>
    owner.call(followRows.followList, { userRoleId: mine, pageNum, pageSize, keywords: '' })
  const { totalNum } = (await followed(1, 1)).data
  expect((await followed(2, totalNum! - 1)).data).toMatchObject({ dataList: [{}], totalNum, hasMore: 0 })
  await owner.call(followRows.cancelFollow, { fromUserRoleId: mine, toUserRoleId: theirs })
  expect((await followed(2, totalNum! - 1)).data).toMatchObject({ dataList: [], totalNum: totalNum! - 1 })
})
