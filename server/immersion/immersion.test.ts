/*
 * Plays through the theater of two friends from both sides, with a third role as an outsider, and
 * checks the answers, the state that each side sees and the messages left between them. Before
 * every test a new world is made and three players log in. Each action of a player reads the
 * current theater and story ids first, so the tests need not carry them along. Instead of waiting,
 * the tests set times back in the database.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { immersionRows as rows } from '@/api/operations/immersion'
import { messageRows } from '@/api/operations/messages'
import { shieldRows } from '@/api/operations/shield'
import type { Operation } from '@/api/operation'
import { MINUTE } from '@/base/durations'
import { CustomMessageType, ResultCode } from '@/base/enums'
import { readExtra } from '@/base/read-extra'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'
import { endUnanswered } from './proposals'

let world: ReturnType<typeof createTestWorld>
let poet: Awaited<ReturnType<typeof player>>
let monkey: Awaited<ReturnType<typeof player>>
let stranger: Awaited<ReturnType<typeof player>>

const wukong = seededRoleId('01/sun-wukong')
const daiyu = seededRoleId('02/lin-daiyu')
const sanzang = seededRoleId('03/tang-sanzang')

/** One side of the theater between the monkey and the poet. */
async function player(phone: string, role: string, peer: string) {
  const device = await world.logIn(phone)
  // The peer is fixed here, so a player always looks at the same theater, though args can send
  // other ids.
  const pair = { fromUserRoleId: role, toUserRoleId: peer }
  const state = async () => (await device.call(rows.queryImmersionDetail, pair)).data
  return {
    device,
    state,
    // Gives the whole reply, whereas does boils it down to a text.
    enter: () => device.call(rows.startImmersion, pair),
    /** Answers "ok", or what the user is told. */
    async does(operation: Operation<any, any>, args = {}) {
      const { theaterId, storyId } = await state()
      // The args come last and can replace the ids or even the role, which the tests with an ended
      // story and a borrowed role make use of.
      const reply = await device.call(operation, { myUserRoleId: role, theaterId, storyId, ...args })
      return reply.code === ResultCode.SUCCESS ? 'ok' : reply.message
    },
    acts: async () => {
      const { theaterId, storyId } = await state()
      // One page of 20 holds all acts in the tests that read them.
      const asked = { myUserRoleId: role, theaterId, storyId, pageNum: 1, pageSize: 20 }
      return (await device.call(rows.queryImmersionSceneList, asked)).data.dataList
    },
  }
}

beforeEach(async () => {
  world = createTestWorld()
  // Poet and monkey mirror each other: the role of one is the peer of the other.
  poet = await player('13800000002', daiyu, wukong)
  monkey = await player('13800000001', wukong, daiyu)
  stranger = await player('13800000003', sanzang, wukong)
})
afterEach(() => world.close())

/**
 * The narration begins with two wide blanks, so a test can notice if they get trimmed.
 */
const scene = (title: string) => ({ title, content: `　　${title}的旁白`, backgroundImage: '/content/a.webp' })

/** The poet has entered and written these acts. */
async function stage(...titles: string[]) {
  // Only the poet enters, so the monkey is outside until a test lets it in. Without titles this
  // leaves an open theater with no acts.
  await poet.enter()
  await poet.does(rows.startImmersionSceneEdit)
  for (const title of titles) expect(await poet.does(rows.addImmersionScene, scene(title))).toBe('ok')
  await poet.does(rows.completeImmersionSceneEdit)
}

/** What stands between the two about their story, oldest first. */
async function told() {
  const pair = { userRoleIdA: daiyu, userRoleIdB: wukong }
  const { data } = await poet.device.call(messageRows.getHistoryMsgListSingleFriend, pair)
  // The history comes with the newest first, hence the reverse. Messages of other kinds give an
  // empty list, which flatMap drops.
  return data.dataList.reverse().flatMap(message => {
    const { imMsgZovType, extra, fromUserRoleId } = readExtra(message.msgCustomData)
    // The details are packed a second time inside the extra, so it is read twice.
    const { situationType, orderNum, actTitle } = readExtra(extra)
    const who = fromUserRoleId === daiyu ? 'poet' : 'monkey'
    if (imMsgZovType === CustomMessageType.IMMERSION_PLOT_CONTENT) return `${who}: ${orderNum} ${actTitle}`
    return imMsgZovType === CustomMessageType.IMMERSION_MODE_NOTIFICATION ? `${who} ${situationType}` : []
  })
}

it('plays a story act by act, each step agreed on by both', async () => {
  await stage('葬花', '还锄')
  // Fields beginning with "to" tell of the peer and those with "from" of the viewer: the poet's
  // proposal shows as toStartStatus to the monkey and as fromStartStatus to the poet.
  expect(await monkey.state()).toMatchObject({ totalActs: 2, currentActIndex: 0, toEnableStatus: 1, configStatus: 0 })

  expect(await poet.does(rows.startStory)).toBe('ok')
  expect(await monkey.state()).toMatchObject({ toStartStatus: 1, currentActIndex: 0 })
  expect(await monkey.does(rows.refuseStartStory)).toBe('ok')
  // The refusal has ended the proposal, so there is nothing left to accept.
  expect(await monkey.does(rows.acceptStartStory)).toBe('该请求已失效')
  expect(await poet.state()).toMatchObject({ fromStartStatus: 0, currentActIndex: 0 })

  await poet.does(rows.startStory)
  expect(await monkey.does(rows.acceptStartStory)).toBe('ok')
  expect(await monkey.state()).toMatchObject({ currentActIndex: 1, currentActTitle: '葬花', storyStatus: 1 })
  // Act 1 of 2 is playing, so the story cannot end yet. The same call passes once the second act
  // plays.
  expect(await poet.does(rows.endStory)).toBe('故事已有新的进展，请重试')

  // The monkey could answer from outside, but needs to be inside to propose the next act.
  await monkey.enter()
  await monkey.does(rows.nextAct)
  await poet.does(rows.acceptNextAct)
  await poet.does(rows.endStory)
  // Read before the end, because afterwards the state belongs to a new, empty story and its id
  // would be sent instead.
  const { storyId } = await poet.state()
  expect(await monkey.does(rows.acceptEndStory)).toBe('ok')
  expect(await poet.state()).toMatchObject({ totalActs: 0, currentActIndex: 0, fromEnableStatus: 1 })
  expect(await monkey.does(rows.startStory, { storyId })).toBe('这个故事已经结束了')
  // An act is told in the name of who proposed it, not of who accepted: the first comes from the
  // poet, the second from the monkey. Attempts that were refused leave no line.
  expect(await told()).toEqual([
    ...['poet 1', 'poet 4', 'poet 5'],
    ...['poet 6', 'monkey 12', 'poet 6', 'monkey 9', 'poet: 1 葬花'],
    ...['monkey 2', 'monkey 7', 'poet 10', 'monkey: 2 还锄'],
    ...['poet 8', 'monkey 11'],
  ])
})

it('lets nobody answer for another, propose twice or go ahead alone', async () => {
  await stage('葬花')
  // The theater is open, but the monkey has not entered it.
  expect(await monkey.does(rows.startStory)).toBe('请先进入沉浸模式')
  await poet.does(rows.startStory)
  await monkey.enter()
  expect(await poet.does(rows.startStory)).toBe('已经发起过了，请等待对方确认或拒绝')
  expect(await monkey.does(rows.startStory)).toBe('对方已经发起，请先回应')
  // Who has proposed cannot also accept.
  expect(await poet.does(rows.acceptStartStory)).toBe('该请求已失效')
  // With the claim in hand, the refusal below comes from the poet's open proposal and not from
  // missing the right to edit.
  await monkey.does(rows.startImmersionSceneEdit)
  const { actId } = (await monkey.acts())[0]!
  const forged = { actId, ...scene('我是傻瓜') }
  expect(await monkey.does(rows.editImmersionScene, forged)).toBe('对方已经发起，请先回应')
  // A proposal is open, but to start and not to end.
  expect(await monkey.does(rows.acceptEndStory)).toBe('该请求已失效')
  const { theaterId, storyId } = await poet.state()
  for (const operation of [rows.acceptStartStory, rows.startImmersionSceneEdit, rows.queryImmersionSceneList]) {
    // Under its own role the outsider does not find the theater. Under the monkey's role it fails
    // earlier, as that role belongs to another account.
    expect(await stranger.does(operation, { theaterId, storyId })).toBe('该剧场不存在')
    expect(await stranger.does(operation, { theaterId, storyId, myUserRoleId: wukong })).toBe('您没有权限')
  }
  // None of the attempts has moved the story or touched the poet's proposal.
  expect(await poet.state()).toMatchObject({ currentActIndex: 0, fromStartStatus: 1 })
  const away = { fromUserRoleId: daiyu, toUserRoleId: seededRoleId('08/nezha') }
  expect((await poet.device.call(rows.startImmersion, away)).message).toBe('你们还不是好友')
})

it('ends a proposal that nobody answers, and that of who leaves', async () => {
  await stage('葬花')
  await poet.does(rows.startStory)
  // A new proposal outlasts this call. Once proposedAt is a minute older, the same call ends it.
  endUnanswered(world.world)
  expect(await poet.state()).toMatchObject({ fromStartStatus: 1 })
  world.world.database.run('update theaters set proposedAt = proposedAt - ?', MINUTE)
  endUnanswered(world.world)
  expect(await poet.state()).toMatchObject({ fromStartStatus: 0 })
  expect(await monkey.does(rows.acceptStartStory)).toBe('该请求已失效')

  await poet.does(rows.startStory)
  // Leaving withdraws the proposal, and the monkey sees both that and the poet's absence.
  await poet.does(rows.leaveImmersion)
  expect(await monkey.state()).toMatchObject({ toStartStatus: 0, toEnableStatus: 0 })
})

it('leaves the acts to one of the two at a time', async () => {
  await stage('葬花')
  // Makes a time older by some minutes. The column name stands in the statement itself, as a
  // parameter can only be a value.
  const age = (column: string, minutes: number) =>
    world.world.database.run(`update theaters set ${column} = ${column} - ?`, minutes * MINUTE)
  const heartbeat = async (who: typeof poet) => who.does(rows.heartbeatImmersionSceneEdit)
  const ended = '您停留的时间过长，请退出后重新进入。'

  await poet.does(rows.startImmersionSceneEdit)
  // The editor is shown by account, not by role.
  expect(await monkey.state()).toMatchObject({ configStatus: 1, editingUserId: poet.device.userId })
  expect(await monkey.does(rows.startImmersionSceneEdit)).toBe('对方正在编辑剧幕，请稍后再试')
  // Who never had the claim hears the same as who has lost it.
  expect(await monkey.does(rows.addImmersionScene, scene('抢戏'))).toBe(ended)

  // Silent for long, but nobody has missed the list: what is being written is not lost.
  age('editorHeardAt', 10)
  expect(await heartbeat(poet)).toBe('ok')
  // The heartbeat has just renewed the time, so it is set back again. This time the monkey asks,
  // and a claim that has fallen silent may be taken over.
  age('editorHeardAt', 10)
  expect(await monkey.does(rows.startImmersionSceneEdit)).toBe('ok')
  expect(await heartbeat(poet)).toBe(ended)
  expect(await heartbeat(monkey)).toBe('ok')
  // The heartbeats were in time, but nothing has been changed for 30 minutes, which ends the claim
  // all the same.
  age('editorBusyAt', 30)
  expect(await heartbeat(monkey)).toBe(ended)
  expect(await poet.does(rows.startImmersionSceneEdit)).toBe('ok')
})

it('keeps what has been played in its place', async () => {
  await stage('一', '二', '三', '四')
  await poet.does(rows.startStory)
  await monkey.does(rows.acceptStartStory)
  await poet.does(rows.nextAct)
  await monkey.does(rows.acceptNextAct)
  await poet.does(rows.startImmersionSceneEdit)
  // Each act reads as position, title and status: 2二1 is the act 二 in second place, playing.
  const order = async () => (await poet.acts()).map(({ title, orderIndex, status }) => `${orderIndex}${title}${status}`)
  // The names keep to the acts, not to their positions, through all the moves below.
  const [one, two, three, four] = (await poet.acts()).map(({ actId }) => actId)

  // Without a target the act goes to the end.
  const move = (sourceActId?: string, targetActId: string | null = null) =>
    poet.does(rows.sortOrderImmersionScene, { sourceActId, targetActId })
  await move(four, three)
  expect(await order()).toEqual(['1一2', '2二1', '3四0', '4三0'])
  // The target has been played, so the act lands behind the one that is playing, in third place.
  await move(three, one)
  expect(await order()).toEqual(['1一2', '2二1', '3三0', '4四0'])
  await move(three)
  expect(await order()).toEqual(['1一2', '2二1', '3四0', '4三0'])
  expect(await move(two, three)).toBe('该剧幕已经开始，不能移动')

  expect(await poet.does(rows.deleteImmersionScene, { actId: two })).toBe('该剧幕正在进行，不能删除')
  expect(await poet.does(rows.editImmersionScene, { actId: one, ...scene('改') })).toBe('该剧幕已经开始，不能修改')
  // An act that has ended may go, unlike the one playing. The rest move up, and the current act
  // becomes number 1.
  await poet.does(rows.deleteImmersionScene, { actId: one })
  await poet.does(rows.addImmersionScene, scene('五'))
  expect(await order()).toEqual(['1二1', '2四0', '3三0', '4五0'])
  // The blanks at the beginning are still there.
  expect((await poet.acts())[3]!.content).toBe('　　五的旁白')
  expect(await monkey.state()).toMatchObject({ currentActIndex: 1, totalActs: 4 })
})

it('takes no act that is incomplete, too long or not safe to show', async () => {
  await stage()
  await poet.does(rows.startImmersionSceneEdit)
  // Each case spoils one field of an act that would otherwise pass. 15 and 801 characters are one
  // more than allowed.
  for (const [changed, expected] of [
    [{ title: ' ' }, '请输入剧幕标题'],
    [{ title: '长'.repeat(15) }, '剧幕标题不能超过14字'],
    [{ content: '' }, '请输入剧幕旁白'],
    [{ content: '长'.repeat(801) }, '剧幕旁白不能超过800字'],
    [{ backgroundImage: '' }, '请上传剧幕背景图'],
    [{ backgroundImage: 'javascript:alert(1)' }, '图片地址有误'],
  ] as const) {
    expect(await poet.does(rows.addImmersionScene, { ...scene('葬花'), ...changed })).toBe(expected)
  }
  // None of the refused acts has been stored.
  expect(await poet.acts()).toEqual([])
})

it('takes no more acts than a story can have', async () => {
  await stage('一')
  const { database } = world.world
  // The one act written by the handler serves as a pattern. The copies 2 to 100 fill the story
  // without 99 more calls, each with an id and place of its own.
  const [act] = database.all<{ theaterId: string }>('select * from acts')
  for (let place = 2; place <= 100; place++) database.insert('acts', { ...act, id: `act ${place}`, place })
  await poet.does(rows.startImmersionSceneEdit)
  expect(await poet.does(rows.addImmersionScene, scene('又一幕'))).toBe('一个故事最多100幕')
})

it('lets nobody ring at a friend without end, nor at who has blocked them', async () => {
  await stage()
  const answers = new Set<string>()
  for (let times = 0; times < 50; times++) {
    answers.add(await poet.does(rows.startImmersionSceneEdit))
    // Ends the claim each time, because starting again within an open claim is not held to the
    // pace.
    await poet.does(rows.completeImmersionSceneEdit)
  }
  // A set keeps the order of first appearance: the first answer was ok, and besides that only the
  // refusal for haste has come.
  expect([...answers]).toEqual(['ok', '操作太频繁，请稍后再试'])
  await poet.does(rows.leaveImmersion)
  // Entering draws on the same pace as editing, since both count by account. The poet had to leave
  // first, as entering while inside is not counted.
  expect((await poet.enter()).message).toBe('操作太频繁，请稍后再试')

  await monkey.device.call(shieldRows.addShield, { userRoleId: wukong, targetUserRoleId: daiyu })
  // The friendship is checked before the pace, so the poet hears of the shield although the pace
  // is used up.
  expect(await poet.does(rows.startImmersionSceneEdit)).toBe('你已被对方屏蔽，无法互动')
})
