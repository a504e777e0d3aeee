/*
 * Drives the handlers of homes, gifts, bonds, apprenticeships and house invitations through
 * logged-in test devices. Each test gets a new world, and the devices log in by phone number as
 * accounts of the seeded world or as newcomers. Expected numbers and names, such as 6 bonds or the
 * first topics, come from the seed and must change with it. The database is touched directly just
 * to look something up or to bring about a state.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { apprenticeshipRows } from '@/api/operations/apprenticeship'
import { bondRows } from '@/api/operations/bonds'
import { giftRows } from '@/api/operations/gifts'
import { homeRows } from '@/api/operations/homes'
import { shieldRows } from '@/api/operations/shield'
import { userRoleRows } from '@/api/operations/user-roles'
import { HOUR } from '@/base/durations'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
// The void keeps the hook from returning anything, as vitest takes a function returned by
// beforeEach for a clean-up.
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

/**
 * Seeded ids are derived from a text, so these constants fit the rows of every new world.
 */
const monkey = seededRoleId('01/sun-wukong')
const monk = seededRoleId('03/tang-sanzang')

it('shows a home to others as it is, and nothing but its owner once it is hidden', async () => {
  const owner = await world.logIn('13800000003')
  const guest = await world.logIn('13800000001')
  const look = () => guest.call(userRoleRows.getRoleProfile, { userRoleId: monk, myUserRoleId: monkey })
  expect((await look()).data).toMatchObject({
    userRoleDetail: { id: monk, roleName: '唐三藏', followStatus: 1, followerCount: expect.any(Number) },
    likeTopics: [{ topic: '师徒四人' }],
  })
  // This account plays no role, so it sends no myUserRoleId and the handler works with an empty
  // viewer, who follows nobody.
  const newcomer = await world.logIn('13900000000')
  const seen = await newcomer.call(userRoleRows.getRoleProfile, { userRoleId: monk })
  expect(seen.data).toMatchObject({ userRoleDetail: { id: monk, followStatus: 0 } })
  // Hidden straight in the database so that the same look can be repeated: it passed before and
  // now gives code 1009, with the role still in the data.
  world.world.database.run('update userRoles set isHide = 1 where id = ?', monk)
  expect(await look()).toMatchObject({ code: 1009, data: { userRoleDetail: { id: monk } } })
  // The owner is compared by account, so the hidden home stays open to them.
  const own = await owner.call(userRoleRows.getRoleProfile, { userRoleId: monk, myUserRoleId: monk })
  expect(own.code).toBe(200)
})

// The seeded role begins with three topics of type 1. Two new ones make five, as the repeated one
// takes no place, and the next is refused.
it('keeps five topics of each kind, for the own role only', async () => {
  const { pid } = world.world.database.one<{ pid: string }>('select pid from userRoles where id = ?', monkey)!
  const owner = await world.logIn('13800000001')
  const stranger = await world.logIn('13800000005')
  const add = (device: typeof owner, topic: string) =>
    device.call(userRoleRows.addTopicPreference, { pid, topic, type: 1, topicId: '', isNew: true })
  // The stranger sends the pid of a role that belongs to another account.
  expect((await add(stranger, '偷桃')).code).not.toBe(200)
  await add(owner, '花果山')
  expect((await add(owner, '花果山')).code).toBe(200)
  await add(owner, '水帘洞')
  expect((await add(owner, '第六个')).message).toBe('最多只能添加5个标签')
  await owner.call(userRoleRows.removeTopicPreference, { pid, topic: '蟠桃自由', type: 1 })
  const { data } = await owner.call(userRoleRows.queryTopicPreferenceList, { pid, type: 1 })
  // Topics come in the order of adding, so the removed one leaves no trace and the two new ones
  // stand last.
  expect(data.map(({ topic }) => topic)).toEqual(['齐天大圣', '取经路上', '花果山', '水帘洞'])
})

it('lets the most generous giver write on the board, and the receiver clear it', async () => {
  const receiver = await world.logIn('13800000001')
  const board = async () =>
    (await receiver.call(giftRows.queryStarValueRank, { pageNum: 1, pageSize: 10, userRoleIdTo: monkey })).data.dataList
  const [first, second] = await board()
  // Who leads the board is up to the seeded gifts, so the phone number to log in with is found
  // through the account of the role.
  const phoneOf = (id: string) =>
    world.world.database.one<{ identity: string }>(
      `select identity from identities join userRoles on userRoles.userId = identities.userId where userRoles.id = ?`,
      id,
    )!.identity
  // Sends back the id of the board's own row, which names both giver and receiver.
  const write = async (row: typeof first, messageBoard: string) => {
    const device = await world.logIn(phoneOf(row!.userRoleIdA))
    return device.call(giftRows.updateMessageBoard, { id: row!.id, userRoleIdA: row!.userRoleIdA, messageBoard })
  }
  // The second giver writes under their own row and is still refused, because the ranking puts
  // somebody else first.
  expect((await write(second, '我才是第一')).message).toBe('只有榜首可以留言')
  expect((await write(first, '桃子管够')).code).toBe(200)
  expect((await board())[0]!.messageBoard).toBe('桃子管够')
  // The same call by the receiver is refused with a text and clears the board without one.
  const clear = (messageBoard: string) =>
    receiver.call(giftRows.updateMessageBoard, { id: first!.id, userRoleIdB: monkey, messageBoard })
  expect((await clear('我替你写')).code).not.toBe(200)
  expect((await clear('')).code).toBe(200)
  expect((await board())[0]!.messageBoard).toBe('')
  // The receiver is named in the id, and that is enough to clear. No message belongs to such a
  // giver, so the delete matches nothing and is no error.
  const ofNobody = { id: `nobody-${monkey}`, userRoleIdB: monkey, messageBoard: '' }
  expect((await receiver.call(giftRows.updateMessageBoard, ofNobody)).code).toBe(200)
  // The giver is still the first, so the refusal that follows can only come from the shield.
  await receiver.call(shieldRows.addShield, { userRoleId: monkey, targetUserRoleId: first!.userRoleIdA })
  expect((await write(first, '又是我')).message).toBe('你已被对方屏蔽，无法留言')
})

// Adds up the single gifts from the log and expects the summary to reach the same totals.
it('counts the gifts of each kind that a role has got', async () => {
  const { call } = await world.logIn('13800000001')
  // Both answers have to fit into one page, or the sums would be taken over a part of the gifts.
  const asked = { pageNum: 1, pageSize: 100, userRoleIdTo: monkey }
  const total = new Map<string, number>()
  for (const { giftName, giftCount } of (await call(giftRows.queryRoleGiftLog, asked)).data.dataList) {
    total.set(giftName, (total.get(giftName) ?? 0) + giftCount)
  }
  const { dataList } = (await call(giftRows.giftLogReceivedSummary, asked)).data
  // Maps are compared without regard to order, so the next line checks by itself that the greatest
  // total comes first.
  expect(new Map(dataList.map(({ giftName, totalGiftCount }) => [giftName, totalGiftCount]))).toEqual(total)
  expect(dataList[0]!.totalGiftCount).toBe(Math.max(...total.values()))
})

it('tells bonds from the strongest on, and what one may become to a master', async () => {
  const guest = await world.logIn('13800000001')
  const { data } = await guest.call(bondRows.queryFriendBond, { userRoleId: monkey, pageNum: 1, pageSize: 4 })
  // Four of the six bonds fill the page, so more must follow.
  expect(data).toMatchObject({ hasMore: 1, totalNum: 6 })
  expect(data.dataList.map(({ bondCardName, rankNo }) => [bondCardName, rankNo])).toEqual([
    ['同路人', 1],
    ['桃园结义', 2],
    ['宿敌', 3],
    ['茶话会', 4],
  ])
  const options = (userRoleId: string) =>
    guest.call(apprenticeshipRows.queryHomepageApprenticeFields, { userRoleId, myUserRoleId: monkey })
  // The monk is the monkey's master already, which rules out becoming his disciple again.
  expect((await options(monk)).data).toMatchObject({ isMyMaster: 1, isCanDiscipleHim: 0 })
  // Here the monkey would be the one to teach: she has no master yet, and his level is high
  // enough.
  expect((await options(seededRoleId('02/lin-daiyu'))).data).toMatchObject({ isMyMaster: 0, isCanMasterHim: 1 })

  const newcomer = await world.logIn('13900000000') // plays nobody yet
  const asked = { userRoleId: monkey, myUserRoleId: '' }
  // Without a role of one's own neither direction is open, and the request still has to succeed.
  const nothing = await newcomer.call(apprenticeshipRows.queryHomepageApprenticeFields, asked)
  expect(nothing.data).toMatchObject({ isCanDiscipleHim: 0, isCanMasterHim: 0 })
  // The list of a master's disciples has to work for a viewer without a role too.
  const witness = { masterUserRoleId: monk, myUserRoleId: '', pageNum: 1, pageSize: 10 }
  const disciples = (await newcomer.call(apprenticeshipRows.masterWitnessList, witness)).data.dataList
  expect(disciples.map(({ discipleUserRoleId }) => discipleUserRoleId)).toContain(monkey)
})

it('invites friends alone to a house, for a day', async () => {
  const [host, guest, stranger] = await Promise.all(['13800000001', '13800000003', '13800000005'].map(world.logIn))
  const invite = (inviteUserRoleId: string) =>
    host!.call(homeRows.saveInviteHome, { myUserRoleId: monkey, userHouseId: 'h1', inviteUserRoleId })
  // The two are not friends, and this is checked before anything is stored.
  expect((await invite(seededRoleId('05/lamp-keeper'))).message).toBe('你们还不是好友')
  const { inviteId } = (await invite(monk)).data
  const look = (device: typeof guest, myUserRoleId: string) =>
    device!.call(homeRows.queryInviteHome, { myUserRoleId, inviteId })
  expect((await look(guest, monk)).data.inviteStatus).toBe(0)
  // Somebody who is neither host nor guest hears the same as for an invitation that does not
  // exist.
  expect((await look(stranger, seededRoleId('05/lamp-keeper'))).message).toBe('该邀请不存在')
  // Only Date is replaced, so real timers go on running. 25 hours are just past the day for which
  // an invitation holds.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 25 * HOUR })
  expect((await look(guest, monk)).data.inviteStatus).toBe(1)
  vi.useRealTimers()
})
