/*
 * Plays the badge and badge wall operations through logged-in devices against a world that is
 * built anew for each case. Merits are counted straight into that world, and the replies then show
 * what has been won, marked, hung or sold. The cases depend on the order of their calls: several
 * reads use up what they report, so repeating one is itself a check.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { badgeRows } from '@/api/operations/badges'
import { noticeRows } from '@/api/operations/notices'
import { BadgeWallLayout, CurrencyType, CustomMessageType, ResultCode } from '@/base/enums'
import type { CloudCustomData } from '@/messages/kind'
import { recordId } from '../ids'
import { messagingBackEnd } from '../messages/messaging-back-end'
import { balancesOf } from '../payment/purse'
import { seededRoleId } from '../seed'
import type { Merit } from '../tasks/merits'
import { count } from '../tasks/progress'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => {
  // The night case fakes Date and doesn't restore it itself. Done here, the clock is put right
  // even after a failed expectation.
  vi.useRealTimers()
  world.close()
})

const { ROW, HONEYCOMB_B, HONEYCOMB_A } = BadgeWallLayout
/** Both are new to all of this, and play for the same account. */
const [userRoleId, other] = ['01/sherlock', '01/lamp-keeper'].map(seededRoleId) as [string, string]
const badge = (key: string) => recordId(`badge ${key}`)
const does = (merit: Merit, times: number, role = userRoleId) => {
  for (let time = 0; time < times; time++) count(world.world, role, merit)
}
type Device = Awaited<ReturnType<typeof world.logIn>>
const wallOf = async (device: Device) => {
  const { data } = await device.call(badgeRows.getMyBadgeWall, { userRoleId })
  return { wallType: data.wallType, hung: data.badgeWearVoList.map(({ badgeId, siteIndex }) => [badgeId, siteIndex]) }
}

it('gives a role the badges that it has earned, and congratulates its player once', async () => {
  const [player, guest] = await Promise.all(['13800000001', '13800000002'].map(world.logIn))
  const announced = async (device = player!, role = userRoleId) =>
    (await device.call(badgeRows.getBadgePopUpList, { userRoleId: role })).data?.dataList.map(({ name }) => name)
  const marked = async (device: Device) => {
    const { data } = await device.call(badgeRows.getBadgeTypeList, { userRoleId })
    return data.dataList.filter(({ hasNew }) => hasNew).map(({ typeName }) => typeName)
  }
  const isNew = async () => (await player!.call(noticeRows.getUnreadCount, { userRoleId })).data.hasNewBadge

  // Nine posts reach the first writer step (1) but not the second (10); one gift reaches the first
  // giver step.
  does('post', 9)
  does('gift', 1)
  // The calls run from left to right: the guest looks first, and must neither see the marks nor
  // use them up for the player.
  expect([await isNew(), await marked(guest!), await marked(player!), await marked(player!)]).toEqual([
    ...[1, [], ['互动', '创作']],
    [],
  ])
  expect(await announced(guest)).toBeUndefined()
  // The account's other role asks first and gets nothing, which must leave the news of the role
  // that earned it untouched.
  expect([await announced(player, other), await announced(), await announced()]).toEqual([
    [],
    ['小试笔墨', '一点心意'],
    [],
  ])
  expect(await isNew()).toBe(0)

  does('post', 1)
  expect(await announced()).toEqual(['落笔成章'])
  const { data } = await player!.call(badgeRows.getBadgeDetail, { badgeId: badge('writer-1'), userRoleId })
  // Progress is capped at what each step needs: ten posts read as 1 of 1, 10 of 10 and 10 of 100.
  expect(data.groupDetailList.map(({ hasObtain, doneNum, needNum }) => [hasObtain, doneNum, needNum])).toEqual([
    [1, 1, 1],
    [1, 10, 10],
    [0, 10, 100],
  ])
  const seen = (await guest!.call(badgeRows.getBadgeDetail, { badgeId: badge('writer-1'), userRoleId })).data
  expect(seen.groupDetailList.map(({ doneNum }) => doneNum)).toEqual([undefined, undefined, undefined])
})

it('lets the owl come to those who still talk at night, once a night, and tells nobody else how', async () => {
  const device = await world.logIn('13800000001')
  // The word looked for stands in the task but not in the riddle, so the second value tells which
  // of the two was sent.
  const owl = async (phone = device) => {
    const { data } = await phone.call(badgeRows.getBadgeDetail, { badgeId: badge('nightowl-1'), userRoleId })
    return data.groupDetailList.map(({ hasObtain, content }) => [hasObtain, content.includes('零点')])
  }
  const talkAt = (time: string, message: CloudCustomData = {}) => {
    // With Date alone faked, real timers still run and awaited calls can finish. The fixed offset
    // makes the instant independent of the machine's time zone.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${time}+08:00`) })
    const backEnd = messagingBackEnd(
      world.world,
      () => {},
      (...merit) => count(world.world, ...merit),
    )
    const toUserRoleId = seededRoleId('05/lamp-keeper')
    backEnd.messageSent({ fromUserRoleId: userRoleId, toUserRoleId, ...message }, 'C2C')
  }
  talkAt('2027-01-01T05:00:00')
  // Messages, but no words.
  talkAt('2027-01-02T04:00:00', { extra: '{"kuolieMatchCardMessage":true}' })
  talkAt('2027-01-02T04:00:00', { imMsgZovType: CustomMessageType.RELATIONSHIP_CARD_CANCEL })
  expect((await owl())[0]).toEqual([0, false])
  // Eight lines in one night count once. Were each line counted, the second step, which needs 7,
  // would be won too.
  for (let line = 0; line < 8; line++) talkAt('2027-01-02T04:59:59')
  expect(await owl()).toEqual([
    [1, true],
    [0, false],
    [0, false],
  ])
  // Another account sees that the badge is won, yet still reads the riddle.
  expect((await owl(await world.logIn('13800000002')))[0]).toEqual([1, false])
})

it('sells a wall once for its own price, and gives another one for six badges', async () => {
  const [device, stranger] = await Promise.all(['13800000001', '13800000002'].map(world.logIn))
  const use = async (wallType: number) => (await device!.call(badgeRows.useWall, { wallType, userRoleId })).code
  const take = async () => (await device!.call(badgeRows.receiveWall, { wallType: HONEYCOMB_B, userRoleId })).code
  const { SUCCESS, FAIL, NO_AUTHC } = ResultCode
  expect([await use(HONEYCOMB_A), await use(HONEYCOMB_B), await take()]).toEqual([FAIL, FAIL, FAIL])

  const had = balancesOf(world.world.database, device!.userId).usableQib
  const order = { wallType: HONEYCOMB_A, userRoleId, value: 300, valueType: CurrencyType.QIB }
  expect((await stranger!.call(badgeRows.buyWall, order)).code).toBe(NO_AUTHC)
  // An order that shows another price or currency is answered with the current ones. Neither
  // refusal may leave the wall behind, or none of the orders below could succeed.
  for (const shown of [{ value: 1 }, { valueType: CurrencyType.STAR }]) {
    const { code, data } = await device!.call(badgeRows.buyWall, { ...order, ...shown })
    expect([code, data]).toEqual([ResultCode.PRICE_CHANGED, { price: 300, currencyType: CurrencyType.QIB }])
  }
  const replies = await Promise.all(
    Array.from({ length: 1000 }, (_, turn) => device!.call(badgeRows.buyWall, { ...order, requestId: `tap ${turn}` })),
  )
  expect(replies.filter(({ code }) => code === SUCCESS)).toHaveLength(1)
  expect(had - balancesOf(world.world.database, device!.userId).usableQib).toBe(300)
  expect(await use(HONEYCOMB_A)).toBe(SUCCESS)

  // Two friend badges, two giver badges and one writer badge make five, one short of the six that
  // HONEYCOMB_B asks for.
  does('befriend', 5)
  does('gift', 10)
  does('post', 1)
  expect(await take()).toBe(FAIL)
  does('match', 1)
  expect([await take(), await take(), await use(HONEYCOMB_B)]).toEqual([SUCCESS, FAIL, SUCCESS])
})

it('keeps an arrangement whole through every change of the wall', async () => {
  const device = await world.logIn('13800000001')
  const decorate = async (...worn: [string, unknown][]) => {
    const badgeWearReqList = worn.map(([badgeId, siteIndex]) => ({ badgeId, siteIndex }))
    return (await device.call(badgeRows.decorateWall, { userRoleId, wallType: ROW, badgeWearReqList })).code
  }
  does('gift', 10)
  world.world.database.run('insert into ownedWalls (userRoleId, wallType) values (?, ?)', userRoleId, HONEYCOMB_A)
  expect(await wallOf(device)).toEqual({ wallType: ROW, hung: [] })
  // Places count from 0, so 8 is the last of nine.
  const hung: [string, number][] = [
    [badge('giver-2'), 1],
    [badge('giver-1'), 8],
  ]
  expect(await decorate(...hung)).toBe(ResultCode.SUCCESS)
  for (const wallType of [HONEYCOMB_A, ROW]) {
    await device.call(badgeRows.useWall, { wallType, userRoleId })
    expect(await wallOf(device)).toEqual({ wallType, hung })
  }

  // The first three begin with a valid entry: if half an arrangement were saved, giver-1 would be
  // missing from the wall checked below. The others try a taken place, a badge hung twice, a place
  // past 8 and one that is no number.
  const mistakes: [string, unknown][][] = [
    [hung[0]!, [badge('giver-3'), 0]], // not won
    [hung[0]!, [badge('giver-1'), 1]],
    [hung[0]!, [badge('giver-2'), 2]],
    [[badge('giver-1'), 9]],
    [[badge('giver-1'), 'x']],
  ]
  for (const mistake of mistakes) expect(await decorate(...mistake), JSON.stringify(mistake)).toBe(ResultCode.FAIL)
  expect((await wallOf(device)).hung).toEqual(hung)
  // An empty list is a valid arrangement and takes everything down.
  await decorate()
  expect((await wallOf(device)).hung).toEqual([])
})
