/*
 * Plays a new user's first steps through the same calls that the app makes. Each test starts its
 * own world, which is closed after it. The tests cover when an account stops being new, whether
 * the scripts and talks are well formed, and whether chosen interests change the recommendations.
 */
import { afterEach, expect, it } from 'vitest'
import { accountRows } from '@/api/operations/account'
import { newbieRows } from '@/api/operations/newbie'
import { profileRows } from '@/api/operations/profile'
import { taskRows } from '@/api/operations/tasks'
import { userRoleRows } from '@/api/operations/user-roles'
import { LineKind, ResultCode } from '@/base/enums'
import { catalogueRoleId } from '../seed/catalogue'
import { createTestWorld } from '../test-device'
import { talkOf } from './talks'

let world: ReturnType<typeof createTestWorld>
afterEach(() => world?.close())

type Device = Awaited<ReturnType<typeof world.logIn>>
/**
 * Gives the pair of the switch for the way in and whether the account is new, such as [1, true].
 */
const standing = async (device: Device) => {
  const { data } = await device.call(accountRows.syncUserInfoAggregate)
  return [data.userInfo.newBieSwitch, data.isNew]
}
const play = (device: Device, character = 'sun-wukong') =>
  device.call(userRoleRows.selectRole, { roleId: catalogueRoleId(character), isNewbie: 1 })

it('takes somebody for new until a role is played, or, on the other way in, until the chat has ended', async () => {
  world = createTestWorld()
  const seeded = await world.logIn('13800000001')
  const player = await world.logIn('13900000001')
  expect([await standing(seeded), await standing(player)]).toEqual([
    [1, false],
    [1, true],
  ])
  await play(player)
  expect(await standing(player)).toEqual([1, false])

  // What the operators change holds for accounts that are made from then on.
  world.world.settings.firstRun = 'chat'
  // Set after the first player has logged in, whose switch stays 1. The talker gets 0, and playing
  // a role doesn't end his being new.
  const talker = await world.logIn('13900000002')
  await play(talker)
  expect([await standing(player), await standing(talker)]).toEqual([
    [1, false],
    [0, true],
  ])
  const coins = async () => (await talker.call(accountRows.getUserInfo)).data.usableQib
  const before = await coins()
  const told = { gender: 'F', birth: '2000-01-01', hobby: '悬疑', planetIds: [] }
  // Told twice, paid once: the coins grow by 10, not by 20.
  for (let time = 0; time < 2; time++) await talker.call(profileRows.saveGuideUserInfo, told)
  expect([await standing(talker), (await coins()) - before]).toEqual([[0, false], 10])
})

it('has scripts that can be played to their end', async () => {
  world = createTestWorld()
  const { call } = await world.logIn('13900000001')
  const [play] = (await call(newbieRows.getScript)).data
  const kinds = play!.dialogueOptions.map(({ isMyPerspective }) => isMyPerspective)
  expect(new Set(kinds)).toEqual(new Set(Object.values(LineKind)))
  // The guide to it points at what somebody says, then at the answers.
  expect(kinds.slice(kinds.indexOf(LineKind.MASCOT_BOX) - 1).slice(0, 3)).toEqual([
    LineKind.NPC_MESSAGE,
    LineKind.MASCOT_BOX,
    LineKind.PLAYER_OPTION,
  ])

  const { dataList: groups } = (await call(taskRows.getTbTaskList)).data
  const lessons = groups.flatMap(({ tbTaskList }) => tbTaskList)
  for (const talk of ['first-run', ...lessons.map(({ id }) => id)].map(talkOf)) {
    const questions = talk.flatMap(({ question }) => question ?? [])
    // Type 4 marks the end, so its first place must also be the last. For a name without a talk
    // the list is empty and this holds too, as -1 equals -1; the count of questions after it
    // catches that.
    expect(talk.map(({ type }) => type).indexOf(4)).toBe(talk.length - 1)
    expect(questions.length).toBeGreaterThan(0)
    for (const { type, options, answers, analysis } of questions) {
      // Each question has several options and an explanation, and is of type 2 exactly when more
      // than one answer is right.
      expect([options.length > 1, answers!.length > 1, Boolean(analysis)]).toEqual([true, type === 2, true])
    }
  }

  const read = (tbTaskId: string) => call(taskRows.getTbMsgList, { tbTaskId })
  expect((await read(lessons[0]!.id)).data.dataList).toEqual(talkOf(lessons[0]!.id))
  // At this point the second lesson can't be read yet, and an unknown id fails in the same way.
  expect([(await read(lessons[1]!.id)).code, (await read('x')).code]).toEqual([ResultCode.FAIL, ResultCode.FAIL])
})

it('recommends roles from the works that a new user likes', async () => {
  world = createTestWorld()
  const { call } = await world.logIn('13900000001')
  const { newbieIpConfigList } = (await call(newbieRows.getIpConfig)).data
  // The last of type 2 is the least played of the works, so its roles don't come first by
  // themselves.
  const work = newbieIpConfigList.filter(({ type }) => type === 2).at(-1)!
  const second = async () => {
    const { dataList } = (await call(newbieRows.recommendRoles, { pageNum: 1, pageSize: 9 })).data
    // The role of playing oneself is passed over, since it stands first whatever is liked.
    return dataList.find(role => !role.isNamedMyself)!.category!.name3
  }
  expect(await second()).not.toBe(work.businessName)
  // The null and the unknown id must neither fail the call nor keep the real choice from being
  // saved.
  await call(newbieRows.saveInterestIp, { configList: [work, null, { businessId: 'x' }] })
  expect(await second()).toBe(work.businessName)
  await call(newbieRows.saveInterestIp, { configList: [] })
  expect(await second()).not.toBe(work.businessName)
})
