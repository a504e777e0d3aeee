/*
 * Each test starts from a new world with three logged-in devices, for the disciple, the master and
 * a bystander, and drives the apprenticeship operations through them as a client would. The
 * helpers chain the usual steps: `apply` sends an application, `answer` lets a master react to it,
 * and `begin` does both and expects success. Results are read back partly through the operations
 * and partly from the database directly, which is also how tests bring about states that would
 * otherwise take days. Where time matters, the clock is faked after the records exist, so that
 * these grow old.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { apprenticeshipRows as rows } from '@/api/operations/apprenticeship'
import { giftRows } from '@/api/operations/gifts'
import { messageRows } from '@/api/operations/messages'
import { DAY } from '@/base/durations'
import { CustomMessageType, GiveType, ResultCode } from '@/base/enums'
import { readExtra } from '@/base/read-extra'
import { endLogOffs } from '../accounts/log-off'
import { areFriends } from '../friends/friends'
import { recordId } from '../ids'
import { addToBag } from '../items/bag'
import { cardOf } from '../messages/cards'
import { experienceFor } from '../roles/levels'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'
import { endUnanswered } from './applications'

type Device = Awaited<ReturnType<ReturnType<typeof createTestWorld>['logIn']>>

/**
 * The gift that `apply` offers. Its worth to a master is 10, which the sums below rely on.
 */
const STUDY = recordId('item study')
const [alice, sherlock] = [seededRoleId('02/alice'), seededRoleId('01/sherlock')]
const [hatter, monk] = [seededRoleId('04/mad-hatter'), seededRoleId('03/tang-sanzang')]

let world: ReturnType<typeof createTestWorld>
let disciple: Device
let master: Device
let other: Device

// The disciple begins with two of the gift. One is spent when a master agrees, and the second
// allows another open application beside the first, or a second beginning later on.
beforeEach(async () => {
  world = createTestWorld()
  disciple = await world.logIn('13800000002')
  master = await world.logIn('13800000001')
  other = await world.logIn('13800000004')
  addToBag(world.world.database, disciple.userId, STUDY, 2, '')
})
// Some tests fake `Date`. Without going back to the real clock, the next test would log in and
// apply days ahead.
afterEach(() => {
  vi.useRealTimers()
  world.close()
})

/**
 * By default Alice asks Sherlock. A test that passes another role must pass the device of its
 * player too, and that account needs a gift of its own.
 */
const apply = (masterUserRoleId = sherlock, discipleUserRoleId = alice, device = disciple) =>
  device.call(rows.apprenticeApply, {
    masterUserRoleId,
    discipleUserRoleId,
    giftId: STUDY,
    applicationMessage: '请多指教',
  })
/**
 * `me` is the role that answers, and the device must belong to its player. `discipleUserRoleId`
 * stays Alice even where Hatter has applied, which does no harm: the handlers take both roles from
 * the application's row.
 */
const answer = (row: typeof rows.apprenticeAgree, masterDiscipleApplyId: string, device = master, me = sherlock) =>
  device.call(row, { myUserRoleId: me, masterUserRoleId: me, discipleUserRoleId: alice, masterDiscipleApplyId })
/**
 * Uses up one gift and leaves the application accepted. The expectation inside makes a failed
 * beginning show here rather than as a puzzling result further down.
 */
async function begin() {
  const { masterDiscipleApplyId } = (await apply()).data
  expect((await answer(rows.apprenticeAgree, masterDiscipleApplyId)).code).toBe(ResultCode.SUCCESS)
  return masterDiscipleApplyId
}
/**
 * Asked as Alice, so it works for applications in which she has a part. Others need a query by
 * their own role.
 */
const stateOf = async (masterDiscipleApplyId: string) =>
  (await disciple.call(rows.queryApprenticeApplyStatus, { myUserRoleId: alice, masterDiscipleApplyId })).data?.status
/**
 * The same master's list as seen by different roles: who looks decides whether a disciple who has
 * left still appears.
 */
const witness = async (device: Device, myUserRoleId: string) =>
  (await device.call(rows.masterWitnessList, { masterUserRoleId: sherlock, myUserRoleId, pageNum: 1, pageSize: 10 }))
    .data.dataList
const masterValue = async () =>
  (await disciple.call(rows.queryMasterWitness, { masterUserRoleId: sherlock })).data.masterValue
const held = () =>
  world.world.database.one('select count from bag where itemId = ? and userId = ?', STUDY, disciple.userId)

it('takes the gift when the master agrees, and makes the two friends and worth something to each other', async () => {
  const before = await masterValue()
  const id = (await apply()).data.masterDiscipleApplyId
  // Applying takes nothing: both gifts are still there and the status is 1, open. Agreeing then
  // takes one, sets status 2 and adds the gift's 10 to the master's value.
  expect([held(), await stateOf(id)]).toEqual([{ count: 2 }, 1])
  await answer(rows.apprenticeAgree, id)
  expect([held(), await stateOf(id), await masterValue()]).toEqual([{ count: 1 }, 2, before + 10])
  expect(areFriends(world.world.database, alice, sherlock)).toBe(true)
  expect((await witness(other, hatter)).at(-1)).toMatchObject({ discipleUserRoleId: alice, guardValue: 10, status: 1 })
  const home = { myUserRoleId: alice, userRoleId: alice, queryType: 1 }
  expect((await disciple.call(rows.queryHomepageApprenticeListInfo, home)).data).toMatchObject({
    masterInfo: { masterUserRoleId: sherlock },
    discipleList: [{ discipleUserRoleId: alice }],
  })
})

// In the first three cases the wrong role answers an open application, and the lookup by master
// finds none for it. In the last two the right master answers one that `begin` has already
// settled.
it.each<[string, () => Promise<{ code: number }>]>([
  [
    'its own applicant',
    async () => answer(rows.apprenticeAgree, (await apply()).data.masterDiscipleApplyId, disciple, alice),
  ],
  ['a stranger', async () => answer(rows.apprenticeAgree, (await apply()).data.masterDiscipleApplyId, other, hatter)],
  [
    'another role of the master’s player',
    async () =>
      answer(rows.apprenticeAgree, (await apply()).data.masterDiscipleApplyId, master, seededRoleId('01/sun-wukong')),
  ],
  ['the master a second time', async () => answer(rows.apprenticeAgree, await begin())],
  ['the master who has agreed', async () => answer(rows.apprenticeRefuse, await begin())],
])('lets an application be answered once, by the master asked: not by %s', async (_, act) => {
  expect([ResultCode.FAIL, ResultCode.NO_AUTHC]).toContain((await act()).code)
  // After `begin` one gift is left, so a second agreement that went through would bring this to 0.
  expect((held() as { count: number }).count).toBeGreaterThan(0)
})

it('ends with time, and when it can’t come true any more: agreeing then answers a code of its own', async () => {
  // Two applications are open at once here, one for each gift. When Sherlock agrees, Alice has a
  // master, and the one to the monk becomes void, status 5, without the monk doing anything.
  const toMonk = (await apply(monk)).data.masterDiscipleApplyId
  await begin()
  expect(await stateOf(toMonk)).toBe(5)
  const late = await world.logIn('13800000003')
  // A void application is told apart from one already answered by its code, `ALREADY_SETTLED`.
  expect((await answer(rows.apprenticeAgree, toMonk, late, monk)).code).toBe(ResultCode.ALREADY_SETTLED)

  // Hatter belongs to another account, which holds none of the gifts given out before each test.
  addToBag(world.world.database, other.userId, STUDY, 1, '')
  const old = (await apply(sherlock, hatter, other)).data.masterDiscipleApplyId
  // Only `Date` is faked, so real timers go on working for the awaited calls. The application was
  // made at or before this moment, so three days later it has run out even at the exact boundary.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3 * DAY })
  // Nothing has swept the row yet and it still says open. The refusal comes from its age alone, as
  // does the status 4 below.
  expect((await answer(rows.apprenticeAgree, old)).code).toBe(ResultCode.ALREADY_SETTLED)
  const asked = { myUserRoleId: hatter, masterDiscipleApplyId: old }
  expect((await other.call(rows.queryApprenticeApplyStatus, asked)).data.status).toBe(4)
  // The second sweep must find nothing: the first has set the row to expired, so the history below
  // holds exactly one message. It is sent at all because the application is less than a day
  // overdue.
  endUnanswered(world.world)
  endUnanswered(world.world)
  const pair = { userRoleIdA: hatter, userRoleIdB: sherlock }
  const { data } = await other.call(messageRows.getHistoryMsgListSingleFriend, pair)
  // The extra is text inside text: the outer reading opens the message's custom data, the inner
  // one its `extra`.
  expect(data.dataList.map(({ msgCustomData }) => readExtra(readExtra(msgCustomData).extra))).toMatchObject([
    { situationType: 4, discipleUserRoleId: hatter },
  ])
})

it('is over for both once the master agrees and the gift has gone', async () => {
  const id = (await apply()).data.masterDiscipleApplyId
  // The gift runs out between applying and agreeing, a case the check at application time can't
  // foresee.
  world.world.database.run('update bag set expiresAt = ? where itemId = ?', Date.now() - 1, STUDY)
  expect((await answer(rows.apprenticeAgree, id)).code).toBe(ResultCode.ALREADY_SETTLED)
  // The refused call still leaves its mark: the application is void, so refusing it afterwards
  // gets the same code.
  expect(await stateOf(id)).toBe(5)
  expect((await answer(rows.apprenticeRefuse, id)).code).toBe(ResultCode.ALREADY_SETTLED)
})

// Each case first brings about one hindrance, then applies as usual and compares the message. With
// the bag's count at 0 and nothing open, 0 gifts are unpromised; for the seats, the
// apprenticeships already in the world are all moved to Sherlock.
it.each<[string, () => unknown, string]>([
  ['who has one', begin, '你已经有师父了'],
  ['who has asked already', () => apply(), '你已经向TA发出过申请，请等待对方处理'],
  [
    'whose gifts are promised',
    () => world.world.database.run('update bag set count = 0 where itemId = ?', STUDY),
    '背包里没有多余的这份拜师礼了',
  ],
  [
    'when all seats are taken',
    () => world.world.database.run('update apprenticeships set masterId = ?', sherlock),
    '对方徒弟已满，暂时不能拜TA为师噢~',
  ],
])('finds no master for a role %s', async (_, happens, refusal) => {
  await happens()
  expect((await apply()).message).toBe(refusal)
})

it.each([
  { level: 9, seats: 3 },
  { level: 10, seats: 4 },
  { level: 60, seats: 6 },
])('gives a master of level $level $seats seats, and not one more', async ({ level, seats }) => {
  const { database } = world.world
  database.run('update userRoles set experience = ? where id = ?', experienceFor(level), sherlock)
  // The world has apprenticeships from the start, and they would take up seats that this test
  // counts itself.
  database.run('delete from apprenticeships')
  // Fills all seats but one with other roles, whose own ids serve as ids of the rows too. Alice
  // and Hatter are left out since they apply below. At level 9 that makes 2 rows, Alice takes the
  // third seat and Hatter is turned away.
  database.run(
    `insert into apprenticeships (id, masterId, discipleId, createdAt)
     select id, ?1, id, 1 from userRoles where id not in (?1, ?2, ?3) limit ?4`,
    ...[sherlock, alice, hatter, seats - 1],
  )
  await begin()
  addToBag(database, other.userId, STUDY, 1, '')
  expect((await apply(sherlock, hatter, other)).message).toBe('对方徒弟已满，暂时不能拜TA为师噢~')
})

// With two gifts, the three attempts find 2, 1 and 0 unpromised, so the third fails although both
// gifts are still in the bag.
it('promises each gift to one master at a time', async () => {
  const masters = [sherlock, monk, seededRoleId('07/bai-suzhen')]
  const answers = []
  for (const one of masters) answers.push((await apply(one)).code)
  expect(answers).toEqual([ResultCode.SUCCESS, ResultCode.SUCCESS, ResultCode.FAIL])
})

it('counts thanks for the master and its guard, and takes them from nobody else', async () => {
  await begin()
  // The cheapest gift of this currency; its `friendship` is what a single one adds to the master's
  // value.
  const { id: giftId, friendship } = world.world.database.one(
    'select * from gifts where currencyType = 2 order by currencyValue',
  )
  const thank = (device: Device, userRoleIdFrom: string) =>
    device.call(giftRows.giveGift2025, {
      userRoleIdFrom,
      userRoleIdTo: sherlock,
      giveType: GiveType.MASTER_GIFT,
      tabType: 1,
      giftId,
      giftCount: 2,
    })
  // Read after `begin`, so the 10 of the first gift is already in it and what follows is the
  // thanks alone.
  const before = await masterValue()
  expect((await thank(other, hatter)).message).toBe('你们之间还没有这样的关系')
  expect((await thank(disciple, alice)).code).toBe(ResultCode.SUCCESS)
  const popularity = () =>
    world.world.database.one('select sum(worth) as sum from giftLogs where userRoleIdTo = ?', sherlock)
  // What a master gives to himself raises his value but not the sum of worth in the gift logs.
  const liked = popularity()
  expect((await thank(master, sherlock)).code).toBe(ResultCode.SUCCESS)
  expect(popularity()).toEqual(liked)
  // Two accepted gifts of 2 pieces each make 4 times `friendship`. Hatter's refused one adds
  // nothing. The values may be fractions, hence the comparison by closeness.
  expect(await masterValue()).toBeCloseTo(before + 4 * friendship)
  const list = { myUserRoleId: hatter, masterUserRoleId: sherlock, pageNum: 1, pageSize: 10 }
  const [first] = (await other.call(rows.masterDiscipleGuardList, list)).data.dataList
  // The guard grows by Alice's own 2 pieces, on top of the first 10. The master's gift to himself
  // belongs to no disciple.
  expect(first).toMatchObject({ discipleUserRoleId: alice, guardValue: 10 + 2 * friendship, identityLabel: '大弟子' })
  // Newest first, and the last of the three is the single gift that came with the application.
  const gifts = (await other.call(rows.masterDiscipleGiftList, list)).data.dataList
  expect(gifts.slice(0, 3).map(gift => [gift.senderUserRoleId, gift.giftNum])).toEqual([
    [sherlock, 2],
    [alice, 2],
    [alice, 1],
  ])
})

it.each([59, 61])('keeps a disciple’s place for sixty days: after %i', async days => {
  await begin()
  const [row] = await witness(disciple, alice)
  const value = await masterValue()
  // A value that tells the two outcomes apart: coming back in time gives 50 + 10 = 60, a new start
  // gives 10.
  world.world.database.run('update apprenticeships set guardValue = 50 where id = ?', row!.masterDiscipleId)
  const leave = { masterDiscipleRelationId: row!.masterDiscipleId, exitDeclaration: '后会有期' }
  // A stranger hears the same as somebody whose apprenticeship is over. So does the master,
  // because leaving looks for the acting role as disciple.
  expect((await other.call(rows.exitMaster, { ...leave, myUserRoleId: hatter })).message).toBe('你们已经不是师徒了')
  expect((await master.call(rows.exitMaster, { ...leave, myUserRoleId: sherlock })).message).toBe('你们已经不是师徒了')
  expect((await disciple.call(rows.exitMaster, { ...leave, myUserRoleId: alice })).code).toBe(ResultCode.SUCCESS)
  expect((await disciple.call(rows.exitMaster, { ...leave, myUserRoleId: alice })).code).toBe(ResultCode.FAIL)
  // What the disciple has given stays with the master.
  expect(await masterValue()).toBe(value)
  // The one who left stays visible to the two concerned, with status 2, and is gone for others.
  const seen = await Promise.all([witness(disciple, alice), witness(master, sherlock), witness(other, hatter)])
  expect(seen.map(list => list.map(({ status }) => status))).toEqual([[2], [2], []])

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + days * DAY })
  expect(await witness(disciple, alice)).toHaveLength(days < 60 ? 1 : 0)
  // Spends the second gift. After 59 days the old row is taken up again, after 61 it is replaced.
  await begin()
  expect((await witness(other, hatter))[0]!.guardValue).toBe(days < 60 ? 60 : 10)
})

it('keeps no disciple bound to a master who is gone', async () => {
  await begin()
  const { database } = world.world
  // Hiding the master's role doesn't end the apprenticeship, so Alice still counts as having a
  // master.
  database.run('update userRoles set isHide = 1 where id = ?', sherlock)
  // From its page the disciple may leave.
  expect((await disciple.call(rows.queryMasterWitness, { masterUserRoleId: sherlock })).data.totalDiscipleNum).toBe(1)
  expect((await apply(monk)).message).toBe('你已经有师父了')

  // Leaving since the year 1970 is long enough for the log-off to be completed at once. That ends
  // the apprenticeship as if the master had sent her away, `dissolveType` 2.
  database.run('update accounts set leavingSince = 1 where id = ?', master.userId)
  endLogOffs(world.world)
  expect((await apply(monk)).code).toBe(ResultCode.SUCCESS)
  expect(await witness(disciple, alice)).toMatchObject([{ discipleUserRoleId: alice, status: 2, dissolveType: 2 }])
})

it('writes on the card what was applied for, between these two alone', async () => {
  const apprenticeApplyId = (await apply()).data.masterDiscipleApplyId
  // The message claims a false declaration. The card must show the one stored with the
  // application.
  const card = (role: string, receiver: string) =>
    cardOf(
      world.world.database,
      CustomMessageType.APPRENTICE_CARD_APPLY,
      { apprenticeApplyId, declaration: '假的' },
      { ID: '1', userID: disciple.userId, role, receiver, to: master.userId, inGroup: false },
    )
  expect(card(alice, sherlock)).toMatchObject({
    declaration: '请多指教',
    cardItem: { name: '书斋', userRoleId: alice, receiveUserRoleId: sherlock },
  })
  // Neither another receiver nor another sender gets a card out of this application's id.
  expect([card(alice, monk), card(hatter, sherlock)]).toEqual([undefined, undefined])
})
