/*
 * Plays through the rewards of roles and accounts: daily tasks and their boxes, signing in, the
 * first days of a newcomer, and the merits that pages report. A test builds its own world, logs a
 * device in, lets a role earn merits through `count` or through the app's own calls, then claims
 * and compares balances, levels and statuses. The tests share the variable `world`, which has to
 * be set before a helper is used and is closed after each test. The clock stands still at eight in
 * the evening unless a test moves it, so a new day begins exactly where a test wants it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { Operation } from '@/api/operation'
import { avatarRows } from '@/api/operations/avatars'
import { collectionRows } from '@/api/operations/collections'
import { followRows } from '@/api/operations/follows'
import { friendRows } from '@/api/operations/friends'
import { giftRows } from '@/api/operations/gifts'
import { immersionRows } from '@/api/operations/immersion'
import { newbieRows } from '@/api/operations/newbie'
import { noticeRows } from '@/api/operations/notices'
import { postRows } from '@/api/operations/posts'
import { profileRows } from '@/api/operations/profile'
import { redPacketRows } from '@/api/operations/red-packets'
import { rolePostRows } from '@/api/operations/role-posts'
import { shopRows } from '@/api/operations/shop'
import { taskRows } from '@/api/operations/tasks'
import { userRoleRows } from '@/api/operations/user-roles'
import type { NewbieDay } from '@/api/records/task'
import { DAY, HOUR } from '@/base/durations'
import { GiveType, ResultCode } from '@/base/enums'
import { recordId } from '../ids'
import { DRAMA } from '../planets/planets'
import { ranking } from '../rankings/ranking'
import { experienceFor } from '../roles/levels'
import { seededRoleId } from '../seed'
import { catalogueRoleId, planetId } from '../seed/catalogue'
import { createTestWorld } from '../test-device'
import type { Merit } from './merits'
import { timesDone } from './merits'
import { count } from './progress'

let world: ReturnType<typeof createTestWorld>
const evening = new Date('2027-01-01T20:00:00+08:00').getTime()
// Only `Date` is faked. Timers and promises run as usual, so awaited calls still finish while the
// time of day stands still.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: evening }))
// Closes whatever `world` holds, so a test that forgot to create one would close that of the test
// before it a second time.
afterEach(() => {
  vi.useRealTimers()
  world.close()
})

type Device = Awaited<ReturnType<typeof world.logIn>>
/**
 * Three roles of one account, the one that the first phone number logs in to. Several tests rest
 * on that: what one of them does must not count for another.
 */
const [monkey, detective, keeper] = ['sun-wukong', 'sherlock', 'lamp-keeper'].map(name =>
  seededRoleId(`01/${name}`),
) as [string, string, string]
/**
 * Reads the purse afresh on each call. Tests take it before and after a step and compare the
 * difference, so they don't depend on what the account starts with.
 */
const coins = ({ userId }: Device) =>
  world.world.database.one<{ usableQib: number }>('select usableQib from accounts where id = ?', userId)!.usableQib
/**
 * Writes the least experience of the level straight into the table. This goes round
 * `gainExperience`, so no level gifts are paid and no notice is sent, and it can lower a level as
 * well as raise it.
 */
const setLevel = (userRoleId: string, level: number) =>
  world.world.database.run('update userRoles set experience = ? where id = ?', experienceFor(level), userRoleId)
/**
 * Counts without a subject, so each round adds one to the day's number. With a subject, `count`
 * would drop the second round and those after it.
 */
const does = (userRoleId: string, merit: Merit, times = 1) => {
  for (let time = 0; time < times; time++) count(world.world, userRoleId, merit)
}

const POST = 12
/**
 * Fetches the list anew each time, because both the status and the id of a task go with the day.
 * The code is a number here but text in the answer, hence `String(code)`.
 */
async function taskOf(device: Device, userRoleId: string, code = POST) {
  const { data } = await device.call(taskRows.getMyTaskList, { type: 2, userRoleId, newVersion: true })
  return data.dataList.find(task => task.code === String(code))!
}

it('pays a task once, whoever claims it 1,000 times at once', async () => {
  world = createTestWorld()
  const device = await world.logIn('13800000001')
  does(monkey, 'post')
  const { id, qib, status } = await taskOf(device, monkey)
  // Taken after the merit and before the claims, so that the difference below is made by the
  // claims alone.
  const had = coins(device)
  const replies = await Promise.all(
    Array.from({ length: 1000 }, (_, turn) => {
      // Odd turns share five request ids, a hundred claims to each, and the 500 even turns have
      // one of their own: turn 13 sends `again-3`, turn 14 sends `14`. So both a repeated request
      // and a new request for the same task are tried.
      const requestId = turn % 2 ? `again-${turn % 10}` : String(turn)
      return device.call(taskRows.receiveAward, { id, userRoleId: monkey, requestId })
    }),
  )
  // How many replies report success is left open, as repeated requests are among them. What must
  // hold is that the purse has grown by the price of one task, and that a success shows status 3,
  // claimed.
  const paid = replies.filter(({ code }) => code === ResultCode.SUCCESS)
  expect([status, qib > 0, coins(device) - had]).toEqual([2, true, qib])
  expect(paid.map(({ data }) => data.status)).toContain(3)
})

it('refuses claims for what was not done, for another role, and of another day', async () => {
  world = createTestWorld()
  const [phone, stranger] = [await world.logIn('13800000001'), await world.logIn('13800000002')]
  const { id } = await taskOf(phone, monkey)
  const claim = async (device: Device, userRoleId: string, task = id) =>
    (await device.call(taskRows.receiveAward, { id: task, userRoleId })).message
  expect(await claim(phone, monkey)).toBe('还没有完成哦')
  does(monkey, 'post')
  // Merits belong to a role and not to its account: the post of one role leaves the same task
  // undone for the other, though one user plays both. A stranger is turned away for the role
  // itself, done or not.
  expect(await claim(phone, detective)).toBe('还没有完成哦')
  expect(await claim(stranger, monkey)).toBe('您没有权限')
  // The id of a task carries its day as text, so swapping the date makes the id of another day.
  // Yesterday and tomorrow are refused alike, even though today's task is done.
  for (const day of ['2026-12-31', '2027-01-02']) {
    expect(await claim(phone, monkey, id.replace('2027-01-01', day))).toBe('新的一天开始啦，昨天的奖励不能再领取了')
  }
  // One second before midnight the task still waits to be claimed, status 2. At midnight the list
  // starts over with status 1, and the id fetched the evening before has lost its worth, claimed
  // or not.
  vi.setSystemTime(evening + 4 * HOUR - 1000)
  expect((await taskOf(phone, monkey)).status).toBe(2)
  vi.setSystemTime(evening + 4 * HOUR)
  expect((await taskOf(phone, monkey)).status).toBe(1)
  expect(await claim(phone, monkey)).toBe('新的一天开始啦，昨天的奖励不能再领取了')
})

it('opens boxes by the score of claimed tasks, and raises levels by their experience', async () => {
  world = createTestWorld()
  const phone = await world.logIn('13800000001')
  const asked = { userRoleId: monkey }
  // Five short of level 8. The merits below must bring less than that in all, so that it is the
  // first claim that lifts the role, and the two after it report level 8 without a rise.
  world.world.database.run('update userRoles set experience = ? where id = ?', experienceFor(8) - 5, monkey)
  does(monkey, 'viewPost', 3)
  does(monkey, 'viewRankings')
  does(monkey, 'viewActivities')
  const claimed = []
  for (const code of [11, 40, 39]) {
    const { id } = await taskOf(phone, monkey, code)
    claimed.push((await phone.call(taskRows.receiveAward, { id, ...asked })).data)
  }
  expect(claimed.map(({ updateUserRoleLevel, newLevel }) => [updateUserRoleLevel, newLevel])).toEqual([
    [true, 8],
    [false, 8],
    [false, 8],
  ])
  const { data: role } = await phone.call(userRoleRows.queryUserRoleBaseInfo, { id: monkey })
  // The three claims together make a score of 20, which is enough for the first box and for none
  // of the others: status 2 can be opened, 1 can't yet.
  expect([role.level, role.userTodayActivityNum]).toEqual([8, 20])
  const { data } = await phone.call(taskRows.getMyTaskBox, asked)
  expect(data.dataList.map(({ status }) => status)).toEqual([2, 1, 1, 1, 1])
  const news = async () => (await phone.call(noticeRows.getUnreadCount, asked)).data.taxBoxCount
  // Read once the tasks have been claimed, so that only the coins of the box show up in the
  // difference.
  const had = coins(phone)
  const open = (box: number) => phone.call(taskRows.openTaskBox, { id: data.dataList[box]!.id, ...asked })
  expect([await news(), (await open(1)).code]).toEqual([1, ResultCode.FAIL])
  expect((await open(0)).data.dataList[0]!.status).toBe(3)
  // The entries are awaited from left to right, so the purse is read after the second try at the
  // same box. That try has to fail and leave the purse with one box's coins.
  expect([await news(), (await open(0)).code, coins(phone) - had]).toEqual([0, ResultCode.FAIL, data.dataList[0]!.qib])
})

it('wins a role nothing by what it does to another one of its account, on no board either', async () => {
  world = createTestWorld()
  const phone = await world.logIn('13800000001')
  const { database } = world.world
  const giftId = recordId('gift rose')

  /** Whether merits are counted, and how much the other one rises. */
  async function approach(other: string, character: string) {
    const post = { id: `post of ${other}`, userRoleId: other, planetId: planetId('journey-to-the-west') }
    // Put into the table directly, so that the post itself earns no merit. It is there before the
    // first measurement, and only the four deeds that follow can change the sums.
    database.insert('posts', { ...post, type: 2, content: '花', createdAt: Date.now() })
    // Four sums: all merits of all roles, the amounts on boards 1 and 2 for the other one's
    // character, and those on board 4 for the character of the role that acts. `approach` tells
    // for each whether it rose.
    const won = () => [
      database.one<{ number: number }>('select ifnull(sum(number), 0) as number from merits')!.number,
      ...[1, 2].map(board =>
        ranking(database, board, 3, catalogueRoleId(character)).reduce((sum, { amount }) => sum + amount, 0),
      ),
      ranking(database, 4, 3, catalogueRoleId('sun-wukong')).reduce((sum, { amount }) => sum + amount, 0),
    ]
    const before = won()
    const answer = { userRoleId: monkey, postId: post.id }
    const gift = { userRoleIdFrom: monkey, userRoleIdTo: other, giftId, giftCount: 1, giveType: GiveType.GIVE_FRIEND }
    const replies = [
      await phone.call(followRows.userRoleFollow, { fromUserRoleId: monkey, toUserRoleId: other }),
      await phone.call(postRows.thumbupPost, answer),
      await phone.call(postRows.createPostReply, { ...answer, replyContent: '好花' }),
      await phone.call(giftRows.giveGift2025, gift),
    ]
    // Each deed has to succeed, with an empty message. Otherwise sums that stay put could mean
    // that the deed was refused, and not that it went uncounted.
    expect(replies.map(({ message }) => message)).toEqual(['', '', '', ''])
    return won().map((amount, index) => amount > before[index]!)
  }
  expect(await approach(detective, 'sherlock')).toEqual([false, false, false, false])
  // The same deeds towards a role of another account raise all four sums. Without this the four
  // `false` above would also hold if nothing were ever counted.
  expect(await approach(seededRoleId('04/mad-hatter'), 'mad-hatter')).toEqual([true, true, true, true])
})

it('signs each role in once a day, and from level 10 on all that have reached level 7', async () => {
  world = createTestWorld()
  const phone = await world.logIn('13800000001')
  for (const role of [monkey, detective, keeper]) setLevel(role, role === keeper ? 6 : 7)
  const state = async (userRoleId: string) => {
    const { status, isEnableOneSign } = (await phone.call(taskRows.querySignin, { userRoleId })).data
    return [status, isEnableOneSign]
  }
  const signIn = async (row: typeof taskRows.signin, userRoleId: string) => (await phone.call(row, { userRoleId })).code
  // The highest level is 7, so no roles sign in together yet: signing in for all is refused and
  // must leave the role unsigned, status 1.
  expect([await signIn(taskRows.signinOne, monkey), await state(monkey)]).toEqual([ResultCode.FAIL, [1, 0]])
  expect([await signIn(taskRows.signin, monkey), await state(monkey)]).toEqual([ResultCode.SUCCESS, [3, 0]])
  expect([await signIn(taskRows.signin, monkey), await state(detective)]).toEqual([ResultCode.FAIL, [1, 0]])

  // A new day, since the first role has already signed in on this one and its status 3 would prove
  // nothing about signing in together.
  vi.setSystemTime(evening + DAY)
  setLevel(monkey, 10)
  // One role at level 10 opens it for the account, but each role still needs level 7 to take part.
  // The one at 7 may start it, the one at 6 may not.
  expect([await state(detective), await state(keeper)]).toEqual([
    [1, 1],
    [1, 0],
  ])
  // Started by the role at level 7, not by the one at 10: any role that takes part can sign in for
  // the others. The one at level 6 is left out and can still sign in by itself.
  expect(await signIn(taskRows.signinOne, detective)).toBe(ResultCode.SUCCESS)
  expect([await state(monkey), await state(detective), await state(keeper)]).toEqual([
    [3, 1],
    [3, 1],
    [1, 0],
  ])
})

it('pays a role that has signed in nothing more when another one signs in for all', async () => {
  world = createTestWorld()
  const phone = await world.logIn('13800000001')
  setLevel(monkey, 10)
  setLevel(detective, 7)
  const experience = (id: string) => world.world.database.one('select experience from userRoles where id = ?', id)
  await phone.call(taskRows.signin, { userRoleId: detective })
  // Read after the role's own sign-in and before the common one, so that a second payment would
  // show as a difference.
  const paid = experience(detective)
  const had = experience(monkey)
  expect((await phone.call(taskRows.signinOne, { userRoleId: monkey })).code).toBe(ResultCode.SUCCESS)
  expect(experience(monkey)).not.toEqual(had)
  expect(experience(detective)).toEqual(paid)
})

it('hears from the pages where tasks are done that they were', async () => {
  world = createTestWorld()
  const phone = await world.logIn('13800000001')
  const peer = seededRoleId('02/lin-daiyu')
  const { database } = world.world
  const postId = database.one<{ id: string }>('select id from posts where userRoleId = ? and not isPrivate', peer)!.id
  const { itemId } = database.one<{ itemId: string }>('select itemId from decorations where userRoleId = ?', monkey)!
  const { roleHeadEntrepotId } = database.one<{ roleHeadEntrepotId: string }>(
    `select roleAvatars.id as roleHeadEntrepotId from roleAvatars join userRoles using (roleId) where userRoles.id = ?`,
    monkey,
  )!
  // Finds one public post that is a drama and one that isn't. The operator is written into the
  // statement because a placeholder can stand only for a value.
  const [scene, other] = ['=', '<>'].map(
    is => database.one<{ id: string }>(`select id from posts where type ${is} ? and not isPrivate`, DRAMA)!.id,
  )
  const rose = recordId('gift rose')
  const give = { giveType: GiveType.GIVE_POST, postId, tabType: 1, giftId: rose, giftCount: 1 }
  const stranger = seededRoleId('12/persephone')
  // Each entry names the merit, the operation that should earn it and its arguments. A page that
  // stops reporting its merit fails here under the merit's name.
  const done: [Merit, Operation<any, any>, Record<string, unknown>][] = [
    ['viewDrama', postRows.queryPostDetailV2, { postId: scene }],
    ['viewHome', userRoleRows.getRoleProfile, { userRoleId: peer, myUserRoleId: monkey }],
    ['editRole', userRoleRows.modifyUserRoleInfo, { id: monkey, signature: '俺老孙来也' }],
    ['editRole', avatarRows.changeAvatar, { userRoleId: monkey, roleHeadEntrepotId }], // a teen writes nothing
    ['editCard', profileRows.saveRoleCard, { userRoleId: monkey, signatureTitle: '五百年' }],
    ['wear', shopRows.useDecorate, { userRoleId: monkey, shopItemId: itemId }],
    [
      'createCollection',
      collectionRows.createCollection,
      { userRoleId: monkey, title: '取经日记', desc: '十万八千里' },
    ],
    ['postGift', giftRows.giveGift2025, { userRoleIdFrom: monkey, userRoleIdTo: peer, ...give }],
    ['redPacket', redPacketRows.redPacketSendSingle, { userRoleId: monkey, toUserRoleId: peer, totalAmount: 10 }],
    ['askFriend', friendRows.friendApply, { userRoleIdFrom: monkey, userRoleIdTo: stranger }],
    ['immersion', immersionRows.startImmersion, { fromUserRoleId: monkey, toUserRoleId: peer }],
  ]
  for (const [merit, row, args] of done) {
    const times = () => timesDone(database, [monkey], merit, '2027-01-01')
    // Measured anew for each entry, since `editRole` comes twice and the second change has to
    // count as well.
    const before = times()
    const { message } = await phone.call(row, args)
    // The label carries the answer's message, so a call that was refused shows its reason beside
    // the missing merit.
    expect(times() - before, `${merit}: ${message}`).toBe(1)
  }
  await phone.call(postRows.queryPostDetailV2, { postId: other })
  expect(timesDone(database, [monkey], 'viewDrama')).toBe(1)
})

it('hears of a comment that becomes the best one, once', async () => {
  world = createTestWorld()
  const phone = await world.logIn('13800000001')
  const { database } = world.world
  const reply = database.one<{ id: string; userRoleId: string }>(
    `select replies.* from replies join posts on posts.id = postId join userRoles on userRoles.id = posts.userRoleId
     where threadId is null and replies.likeCount = 0 and not isPrivate and not isHide and replies.userRoleId <> ? limit 1`,
    monkey,
  )!
  const fans = database.all<{ id: string }>('select id from userRoles where id <> ? limit 60', monkey)
  // The marks go straight into the table, past the operation that looks for the best comment. The
  // like below is thus the first one that can notice it.
  for (const { id } of fans) {
    database.insert('replyMarks', { replyId: reply.id, userRoleId: id, type: 1, createdAt: 1 })
  }
  const like = () => phone.call(postRows.evaluatePostReply, { replyId: reply.id, userRoleId: monkey, type: 1 })
  expect([(await like()).code, (await like()).code]).toEqual([ResultCode.SUCCESS, ResultCode.SUCCESS])
  // The merit goes to the writer of the comment, not to the role that likes it, and a second call
  // on the same comment adds nothing.
  expect(timesDone(database, [reply.userRoleId], 'bestComment', '2027-01-01')).toBe(1)
})

/** A new account in its first hour, with its first role. */
async function newcomer(settings: Parameters<typeof createTestWorld>[0]) {
  // Sets the shared `world` itself, so a test that starts from here must not create another one.
  world = createTestWorld(settings)
  const phone = await world.logIn('13912345678')
  const { data } = await phone.call(userRoleRows.selectRole, { roleId: catalogueRoleId('nezha') })
  return { phone, role: data.id }
}

// Runs the same story for both forms. `first` is a task of the first day and `second` one of the
// next, and the merits in the test are chosen to fit them.
it.each([
  {
    form: 3,
    list: async (phone: Device) => (await phone.call(taskRows.getNewbieTaskList)).data.dataList,
    claim: async (phone: Device, type: number) => (await phone.call(taskRows.receiveAwardNewbieTask, { type })).message,
    first: 16,
    second: 23,
  },
  {
    form: 7,
    list: async (phone: Device) => (await phone.call(taskRows.getSevenTaskList)).data.taskList,
    claim: async (phone: Device, taskType: number) =>
      (await phone.call(taskRows.receiveAwardSevenTask, { taskType })).message,
    first: 105,
    second: 205,
  },
] as const)('opens the $form days of a newcomer one by one', async ({ form, list, claim, first, second }) => {
  const { phone, role } = await newcomer({ newcomerDays: form })
  const find = (days: NewbieDay[], type: number) =>
    days.flatMap(({ taskList }) => taskList).find(task => task.type === type)!
  does(role, form === 3 ? 'gift' : 'follow')
  const days = await list(phone)
  expect(days.map(({ isUnLock }) => isUnLock)).toEqual([1, ...Array(form - 1).fill(0)])
  // Two different refusals: the first task is open but not done, the second belongs to a day that
  // has not begun.
  expect([await claim(phone, first), await claim(phone, second)]).toEqual(['还没有完成哦', '第2天开启任务噢'])

  // Days go by the calendar and not by 24 hours from the start: the account is made at 20:00, and
  // its second day opens four hours later.
  const midnight = evening + 4 * HOUR
  vi.setSystemTime(midnight)
  does(role, form === 3 ? 'post' : 'viewHome')
  const had = coins(phone)
  // A task of the first day can still be done and claimed on the second. Claimed again it is
  // refused, so the purse grows by each of the two rewards once.
  expect([await claim(phone, first), await claim(phone, first), await claim(phone, second)]).toEqual([
    '',
    '奖励已经领取过了',
    '',
  ])
  expect(coins(phone) - had).toBe(find(days, first).qibNum + find(days, second).qibNum)
  const { data } = await phone.call(noticeRows.getRedDotSummary, { userRoleId: role })
  // At the first midnight all days but one are left: `48:00:00` for the form of 3, `144:00:00` for
  // that of 7. The clock stands still, so the text is exact to the second.
  expect([data.isSeven, data.isEnd.isEnd, data.isEnd.expireTime]).toEqual([
    Number(form === 7),
    0,
    `${(form - 1) * 24}:00:00`,
  ])

  // The very moment at which that time has run out. The list is empty, and even a task that was
  // claimed answers that the newcomer's tasks are over.
  vi.setSystemTime(midnight + (form - 1) * DAY)
  expect([await list(phone), await claim(phone, first)]).toEqual([[], '新手任务已经结束啦'])
})

it('keeps a task of a newcomer done once it was rewarded', async () => {
  const { phone, role } = await newcomer({ newcomerDays: 3 })
  const sign = (signature: string) => phone.call(userRoleRows.modifyUserRoleInfo, { id: role, signature })
  const SIGNATURE = 11
  await sign('风火轮也算身高')
  expect((await phone.call(taskRows.receiveAwardNewbieTask, { type: SIGNATURE })).message).toBe('')
  // Takes back what the task asked for. As the reward was claimed before, the task must go on
  // showing as done and rewarded.
  await sign('')
  const [{ taskList }] = (await phone.call(taskRows.getNewbieTaskList)).data.dataList as [NewbieDay]
  expect(taskList.find(({ type }) => type === SIGNATURE)).toMatchObject({ finishNum: 1, status: 1, rewardStatus: 1 })
})

it('takes the word of the device for nothing but what happens there alone', async () => {
  const { phone } = await newcomer({})
  await phone.call(newbieRows.grantReward)
  const tell = async (taskType: string) => (await phone.call(taskRows.doSevenTask, { taskType })).code
  // All five are told within the account's first hour. Three are taken on the device's word, the
  // other two are refused with 1001 and must not show as done below.
  expect(await Promise.all(['107', '302', '403', '105', '703'].map(tell))).toEqual([200, 200, 200, 1001, 1001])
  const { taskList } = (await phone.call(taskRows.getSevenTaskList)).data
  const done = taskList.flatMap(day => day.taskList).filter(({ status }) => status)
  // 101 is done without the device having told of it. `sort` compares numbers as text, which gives
  // the right order here because all have three digits.
  expect(done.map(({ type }) => type).sort()).toEqual([101, 107, 302, 403])
  expect((await phone.call(taskRows.receiveCompletion)).message).toBe('还没有完成全部任务哦')
})

it('counts what is made and deleted over and over as one', async () => {
  world = createTestWorld()
  const phone = await world.logIn('13800000001')
  const times = (merit: Merit) => timesDone(world.world.database, [monkey], merit)
  const had = [times('post'), times('createCollection')]
  const draft = { userRoleId: monkey, planetId: planetId('journey-to-the-west'), type: 2, content: '俺老孙来也' }
  const make = async () => ({
    post: (await phone.call(postRows.createPost, draft)).data.id,
    list: (await phone.call(collectionRows.createCollection, { userRoleId: monkey, title: '西行', desc: '一路' })).data
      .id,
  })
  // Each round makes the same number again: with N posts there, the new one is number N + 1, and
  // deleting it frees that number. The day's subject is already known from the second round on, so
  // five rounds count as one.
  for (let time = 0; time < 5; time++) {
    const { post, list } = await make()
    await phone.call(rolePostRows.deleteUserRolePostPrivate, { postId: post })
    await phone.call(collectionRows.deletecollection, { postListId: list })
  }
  expect([times('post'), times('createCollection')]).toEqual(had.map(number => number + 1))
  await make()
  await make()
  // Of the two that stay, the first is number N + 1, counted in the loop, and the second is N + 2,
  // which is new. That makes two in all, not three.
  expect([times('post'), times('createCollection')]).toEqual(had.map(number => number + 2))
})
