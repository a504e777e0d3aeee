import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { apprenticeshipRows as apprenticeRows } from '@/api/operations/apprenticeship'
import { catalogueRows } from '@/api/operations/catalogue'
import { declarationRows as rows } from '@/api/operations/declarations'
import { noticeRows } from '@/api/operations/notices'
import { shieldRows } from '@/api/operations/shield'
import { userRoleRows } from '@/api/operations/user-roles'
import { DAY, HOUR, SECOND } from '@/base/durations'
import { ResultCode } from '@/base/enums'
import { beginApprenticeship } from '../apprenticeship/apprenticeships'
import { recordId } from '../ids'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'

type Device = Awaited<ReturnType<ReturnType<typeof createTestWorld>['logIn']>>

const [monkey, sherlock] = [seededRoleId('01/sun-wukong'), seededRoleId('01/sherlock')]
const [daiyu, alice] = [seededRoleId('02/lin-daiyu'), seededRoleId('02/alice')]
const CAVE = '100000008' // the monkey's own
const TEA_PARTY = '100000003'
const [SEEKS_MASTER, TAKES_DISCIPLES] = [1, 2]

let world: ReturnType<typeof createTestWorld>
let me: Device
let other: Device
beforeEach(async () => {
  world = createTestWorld()
  me = await world.logIn('13800000001')
  other = await world.logIn('13800000002')
})
afterEach(() => {
  vi.useRealTimers()
  world.close()
})

const page = { pageNum: 1, pageSize: 100 }
const publish = (userRoleIds = [monkey], declarationContent = '有架打架，没架吃桃。', device = me) =>
  device.call(rows.publishDeclaration, { userRoleIds, declarationContent })
const friends = async (userRoleId = daiyu, device = other, filter = {}) =>
  (await device.call(rows.getDeclarationList, { ...page, userRoleId, ...filter })).data.dataList
const recruit = (groupId = CAVE, userRoleId = monkey, device = me) =>
  device.call(rows.publishGroupDeclaration, { groupId, userRoleId, declarationContent: '招孩儿们！' })
const groups = async (userRoleId = daiyu, device = other) =>
  (await device.call(rows.getGroupDeclarationList, { ...page, userRoleId })).data.dataList
const teach = (declarationType: number, myUserRoleId = monkey, device = me, more = {}) =>
  device.call(apprenticeRows.publishApprenticeDeclaration, {
    declarationType,
    myUserRoleId,
    declarationContent: '包教包会',
    ...more,
  })
const apprentices = async (declarationType: number, myUserRoleId = daiyu, device = other) =>
  (await device.call(apprenticeRows.queryApprenticeDeclarationList, { ...page, declarationType, myUserRoleId })).data
    .dataList
const by = (userRoleId: string) => (entry: { userRoleId?: string }) => entry.userRoleId === userRoleId

it('shows a role once, with its latest words, above all others for itself and the newest first for everybody', async () => {
  await publish([monkey], '一\n二\n三\n四')
  await publish([sherlock])
  await publish([monkey], '改了主意\n二\n三\n四')
  const seen = await friends()
  expect(seen[0]).toMatchObject({ userRoleId: daiyu, isMine: 1 })
  expect(seen[1]).toMatchObject({
    userRoleId: monkey,
    userRoleName: '孙悟空',
    declarationContent: '改了主意\n二\n三',
    isMine: 0,
    isFriend: 1,
  })
  expect(seen.filter(by(monkey))).toHaveLength(1)

  const roles = (await me.call(userRoleRows.queryUserRoleListV2, { ...page, type: 2 })).data.dataList
  expect(roles!.find(({ id }) => id === monkey)).toMatchObject({
    hasExpandDeclaration: 1,
    declarationContent: '改了主意\n二\n三',
  })
})

it('filters by area and work, and never hides from a role what it says itself', async () => {
  const { data } = await other.call(catalogueRows.queryRoleLevel1AndLevel3)
  const area = data.dataList!.find(({ name }) => name === '异域奇谭')!
  const work = area.children.find(({ name }) => name.includes('爱丽丝'))!
  const own = (await other.call(userRoleRows.queryUserRoleBaseInfo, { id: alice })).data.roleId
  expect((await other.call(userRoleRows.queryDeriveCategoryInfo, { id: own })).data).toEqual({
    id1: area.id,
    id3: work.id,
  })

  const [first, ...rest] = await friends(daiyu, other, { characterCategoryThree: [work.id] })
  expect(first!.userRoleId).toBe(daiyu)
  expect(new Set(rest.map(entry => entry.characterCategoryThree))).toEqual(new Set([work.id]))
  const works = area.children.map(({ id }) => id)
  const [, ...inArea] = await friends(daiyu, other, { characterCategory: [area.id] })
  expect(inArea.length).toBeGreaterThan(rest.length)
  expect(inArea.every(entry => works.includes(entry.characterCategoryThree!))).toBe(true)
})

it('counts and marks what others have said since the user last looked, as whichever role', async () => {
  const unread = async () => (await other.call(noticeRows.getUnreadCount, { userRoleId: daiyu })).data
  const news = async (userRoleId: string) =>
    (await friends(userRoleId)).filter(entry => entry.unread).map(entry => entry.userRoleId)
  expect(await unread()).toMatchObject({ expandDeclarationUnread: 0, groupDeclarationUnread: 0 })
  expect(await news(alice)).toEqual([])

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 1000 })
  await publish([sherlock])
  await publish([alice], '也来', other) // the user's own
  expect(await unread()).toMatchObject({ expandDeclarationUnread: 1, groupDeclarationUnread: 0 })
  expect(await news(daiyu)).toEqual([sherlock])
  expect((await unread()).expandDeclarationUnread).toBe(0)

  // An open list is read anew every 20 s, and its further pages still tell what is new.
  for (const later of [20 * SECOND, 20 * SECOND]) {
    vi.setSystemTime(Date.now() + later)
    expect(await news(daiyu)).toEqual([sherlock])
  }
  vi.setSystemTime(Date.now() + HOUR)
  expect(await news(daiyu)).toEqual([])
})

it('lets the heads of a group recruit five times a day, however much they take down, and shows the group once', async () => {
  const left = (await me.call(rows.getGroupDeclarationSelectList, { ...page, userRoleId: monkey })).data.dataList
  expect(left!.map(({ groupId }) => groupId)).toEqual([CAVE])
  const count = async () => (await me.call(rows.getGroupDeclarationTodayCount, { userRoleId: monkey })).data

  const { todayCount, maxCount } = await count()
  for (let times = todayCount; times < maxCount; times++) {
    expect((await recruit()).code).toBe(ResultCode.SUCCESS)
    if (times > todayCount) continue
    const [own] = await groups(monkey, me)
    await me.call(rows.deleteGroupDeclaration, { declarationId: own!.declarationId })
    expect((await groups()).some(({ groupId }) => groupId === CAVE)).toBe(false)
  }
  expect(await recruit()).toMatchObject({ code: ResultCode.FAIL, message: '今日群宣次数已用完' })
  expect(await count()).toEqual({ todayCount: 5, maxCount: 5 })
  expect((await groups()).filter(({ groupId }) => groupId === CAVE)).toHaveLength(1)

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + DAY })
  expect((await recruit()).code).toBe(ResultCode.SUCCESS)

  // Who is no head of it any more doesn't speak for it.
  world.world.database.run('update groupMembers set permissionType = 0 where groupId = ?', CAVE)
  expect((await groups()).some(({ groupId }) => groupId === CAVE)).toBe(false)
})

it('lists masters with their free seats, and pupils until they have found one', async () => {
  const { database } = world.world
  expect((await teach(TAKES_DISCIPLES)).code).toBe(ResultCode.SUCCESS)
  expect((await teach(SEEKS_MASTER, alice, other)).code).toBe(ResultCode.SUCCESS)
  const seats = async () => (await apprentices(TAKES_DISCIPLES)).find(by(monkey))!.emptySlotCount!
  const before = await seats()
  const isListed = async () => (await apprentices(SEEKS_MASTER, monkey, me)).some(by(alice))
  expect(await isListed()).toBe(true)
  beginApprenticeship(database, monkey, alice, recordId('item study'))
  expect(await isListed()).toBe(false)
  expect((await teach(SEEKS_MASTER, alice, other)).message).toBe('这个角色已经有师父了')
  expect(await seats()).toBe(before - 1)

  const detail = { declarationType: TAKES_DISCIPLES, myUserRoleId: monkey }
  const { declarationId } = (await me.call(apprenticeRows.queryApprenticeDeclarationDetail, detail)).data!
  const changed = { ...detail, declarationId, declarationContent: '只收会翻跟头的' }
  await me.call(apprenticeRows.updateApprenticeDeclaration, changed)
  const { data } = await me.call(apprenticeRows.queryApprenticeDeclarationDetail, detail)
  expect(data).toEqual({ declarationId, declarationContent: '只收会翻跟头的' })
})

it('tells a role what it lacks to teach, and two roles what stands between them', async () => {
  world.world.database.run('update userRoles set experience = 0 where id = ?', sherlock)
  const check = await me.call(apprenticeRows.checkApprenticeMasterCondition, { myUserRoleId: sherlock })
  expect(check.data).toMatchObject({ canApply: false, conditions: [{ satisfied: false }, { satisfied: true }] })
  expect((await teach(TAKES_DISCIPLES, sherlock)).message).toBe('你暂还不满足成为师父的条件~')
  expect((await teach(SEEKS_MASTER, sherlock)).code).toBe(ResultCode.SUCCESS)

  const between = async (masterUserRoleId: string, discipleUserRoleId: string, checkType: number) =>
    (await me.call(apprenticeRows.checkApprenticeCondition, { masterUserRoleId, discipleUserRoleId, checkType })).data
  expect(await between(daiyu, sherlock, 1)).toMatchObject({ canApply: true, message: '' })
  expect(await between(daiyu, monkey, 1)).toMatchObject({ canApply: false, message: '你已经有师父了' })
  expect(await between(sherlock, daiyu, 2)).toMatchObject({ canApply: false, message: '' })
})

it.each<[string, () => Promise<{ code: number }>, number?]>([
  ['publish for another account’s role', () => publish([monkey], '我是假的', other), ResultCode.NO_AUTHC],
  ['slip one in among own roles', () => publish([daiyu, monkey], '我是假的', other), ResultCode.NO_AUTHC],
  ['publish nothing', () => publish([monkey], ' \n ')],
  ['publish more than fits', () => publish([monkey], '桃'.repeat(46))],
  ['recruit for a group it is only a member of', () => recruit(CAVE, daiyu, other)],
  ['recruit for a group it is not in', () => recruit(TEA_PARTY)],
  [
    'take down what another says',
    async () => {
      const { declarationId } = (await friends(monkey, me)).find(by(daiyu))!
      return me.call(rows.deleteDeclaration, { declarationId })
    },
  ],
  [
    'change what another says',
    async () => {
      const { declarationId } = (await apprentices(TAKES_DISCIPLES)).find(by(monkey))!
      const own = { declarationType: TAKES_DISCIPLES, myUserRoleId: daiyu, declarationContent: '改' }
      return other.call(apprenticeRows.updateApprenticeDeclaration, { ...own, declarationId })
    },
  ],
])('lets nobody %s', async (_, attempt, code = ResultCode.FAIL) => {
  expect((await attempt()).code).toBe(code)
})

it('shows two roles nothing of each other once one has blocked the other, and nobody a hidden role', async () => {
  await publish([monkey, sherlock])
  await me.call(shieldRows.addShield, { userRoleId: monkey, targetUserRoleId: daiyu })
  expect((await friends()).some(by(monkey))).toBe(false)
  expect((await friends(monkey, me)).some(by(daiyu))).toBe(false)
  expect((await friends(alice)).some(by(monkey))).toBe(true)
  await me.call(userRoleRows.hideMyRole, { id: sherlock })
  expect((await friends()).some(by(sherlock))).toBe(false)
})
