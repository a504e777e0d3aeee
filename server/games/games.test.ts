import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { shieldRows } from '@/api/operations/shield'
import { wordGameRows as rows } from '@/api/operations/word-game'
import { CustomMessageType, GameBusinessType, GameGroupType, GameStatus } from '@/base/enums'
import { readExtra, writeExtra } from '@/base/read-extra'
import { tellOnce } from '../messages/told-cards'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'
import { abandonedGames, AWAY_FOR } from './abandoned'
import { endWaitingGames, maySpeakInGame } from './games'
import { words } from './words'

let world: ReturnType<typeof createTestWorld>
type Device = Awaited<ReturnType<typeof world.logIn>>
let players: { device: Device; userRoleId: string }[]
let stranger: { device: Device; userRoleId: string }
let groupId: string

const [INVITER, INVITEE] = [0, 1]

beforeEach(async () => {
  world = createTestWorld()
  players = [
    { device: await world.logIn('13800000001'), userRoleId: seededRoleId('01/sun-wukong') },
    { device: await world.logIn('13800000002'), userRoleId: seededRoleId('02/alice') },
  ]
  stranger = { device: await world.logIn('13800000004'), userRoleId: seededRoleId('04/mad-hatter') }
  groupId = (
    await players[INVITER]!.device.call(rows.createGameGroup, {
      type: GameGroupType.GAME,
      toUserRoleId: players[INVITEE]!.userRoleId,
      fromUserRoleId: players[INVITER]!.userRoleId,
    })
  ).data.groupId
})
afterEach(() => world.close())

const act = async (who: number | typeof stranger, name: keyof typeof rows, args: object = {}) => {
  const { device, userRoleId } = typeof who === 'number' ? players[who]! : who
  const roles = name === 'acceptNSWCGame' ? { toUserRoleId: userRoleId } : { userRoleId }
  return device.call<any>(rows[name] as never, { groupId, ...roles, ...args })
}
const round = async (who: number) => (await act(who, 'queryNSWCGameRoundDetail')).data
const status = async () => (await act(INVITER, 'queryGameGroupStatus')).data.gameGroupFontStatus
const choose = (who: number, question: string, questionTip = '提示') =>
  act(who, 'submitNSWCGameAnswer', { isCustomQuestion: true, question, questionTip })
const guess = async (who: number | typeof stranger, answer: string) => act(who, 'checkNSWCGameAnswer', { answer })

/** What the players were told, in order. */
const told = () =>
  world.world.database
    .all<{ customData: string }>(
      "select customData from chatMessages where receiver = ? and type <> 'TIMGroupTipElem'",
      groupId,
    )
    .flatMap(({ customData }) => JSON.parse(customData).customMsgBusinessType ?? [])

/** Sends the card of the invitation, and answers what it tells from then on. */
function sendCard() {
  const { database, messaging } = world.world
  const [from, to] = players.map(({ device }) => device.userId) as [string, string]
  const customData = { imMsgZovType: CustomMessageType.GAME_NSWC_MESSAGE, extra: writeExtra({ gameGroupId: groupId }) }
  const { id } = messaging.sendAs(from, { userID: to, customData })
  tellOnce(database, groupId, from, id)
  return () => {
    const card = database.one<{ customData: string }>('select customData from chatMessages where id = ?', id)!
    return readExtra(readExtra(card.customData).extra).gameStatus
  }
}

it('leads two roles through rounds, each describing in turn, and tells both of every step', async () => {
  await act(INVITEE, 'acceptNSWCGame')
  expect(await status()).toBe(GameStatus.IN_PROGRESS)
  expect(await round(INVITEE)).toMatchObject({ status: 2, questionerUserRoleId: players[INVITER]!.userRoleId })

  await choose(INVITER, '彩虹')
  const [right, wrong] = [{ answerResult: 1 }, { answerResult: 0 }]
  expect((await guess(INVITEE, '云')).data).toMatchObject({ result: 0, endStatus: 0, question: '' })
  expect((await guess(INVITEE, ' 彩 虹 ')).data).toMatchObject({ result: 1, endStatus: 1, question: '彩虹' })
  expect(await round(INVITEE)).toMatchObject({ status: 4, correctCount: 1, answerRecords: [wrong, right] })

  await act(INVITEE, 'oneMoreNSWCGame')
  expect(await round(INVITER)).toMatchObject({
    status: 1,
    questionerUserRoleId: players[INVITEE]!.userRoleId,
    questionerConfirmed: 1,
    answererConfirmed: 0,
    lastRoundDetail: { question: '彩虹', correctCount: 1 },
  })
  await act(INVITER, 'oneMoreNSWCGame')
  await act(INVITER, 'oneMoreNSWCGame')
  expect(await round(INVITER)).toMatchObject({ status: 2, questionerUserRoleId: players[INVITEE]!.userRoleId })

  await choose(INVITEE, 'Tea')
  for (const answer of ['咖啡', '水', '牛奶']) expect((await guess(INVITER, answer)).data.endStatus).toBe(0)
  expect((await guess(INVITER, '酒')).data).toMatchObject({ result: 0, endStatus: 1, question: 'Tea' })

  await act(INVITEE, 'leaveNSWCGame')
  expect(await status()).toBe(GameStatus.FINISHED)
  const { PULL_INTO_GROUP, SEND_WORD_SELECTED, SEND_ANSWER, PLAY_AGAIN, DISSOLVE_GROUP } = GameBusinessType
  const answers = (count: number) => Array.from({ length: count }, () => SEND_ANSWER)
  expect(told()).toEqual([
    ...[PULL_INTO_GROUP, SEND_WORD_SELECTED, ...answers(2), PLAY_AGAIN, PLAY_AGAIN],
    ...[SEND_WORD_SELECTED, ...answers(4), DISSOLVE_GROUP],
  ])
})

it('lets the guesser read the word nowhere before the round is over', async () => {
  await act(INVITEE, 'acceptNSWCGame')
  const refusals = [await act(INVITEE, 'queryNSWCGameQuestionList')]
  const [word] = (await act(INVITER, 'queryNSWCGameQuestionList')).data
  expect(words).toContainEqual(word)
  await act(INVITER, 'submitNSWCGameAnswer', word)
  refusals.push(await act(INVITEE, 'queryNSWCGameQuestionList'))
  expect(refusals.map(({ data }) => data)).toEqual([null, null])

  await guess(INVITEE, '不知道')
  const { gameRoundId } = await round(INVITEE)
  const reads = [
    await round(INVITEE),
    await act(INVITEE, 'queryNSWCGameAnswerRecordList'),
    await act(INVITEE, 'queryNSWCGameChatList', { gameRoundId }),
    world.world.database.all('select * from chatMessages where receiver = ?', groupId),
  ]
  expect(JSON.stringify(reads)).not.toContain(word.question)
  expect((await round(INVITER)).question).toBe(word.question)
})

it('takes nothing out of turn, after the end, or from anybody else', async () => {
  const before = [
    await act(INVITER, 'acceptNSWCGame'),
    await act(stranger, 'acceptNSWCGame'),
    await act(INVITEE, 'cancelNSWCGame'),
    await choose(INVITER, '太早'),
  ]
  await act(INVITEE, 'acceptNSWCGame')
  const during = [
    await act(INVITEE, 'acceptNSWCGame'),
    await choose(INVITEE, '越权'),
    await guess(INVITEE, '还没选'),
    await choose(INVITER, '超过六个字的词'),
    await choose(INVITER, '彩虹', '彩 虹'),
    await act(stranger, 'queryNSWCGameRoundDetail'),
    await act(stranger, 'leaveNSWCGame'),
    await act(stranger, 'queryNSWCGameChatList', { gameRoundId: 'x' }),
  ]
  await choose(INVITER, '彩虹')
  during.push(await choose(INVITER, '改词'), await guess(INVITER, '彩虹'), await guess(stranger, '彩虹'))
  await guess(INVITEE, '彩虹')
  const after = [await guess(INVITEE, '彩虹'), await choose(INVITER, '再来')]
  expect([...before, ...during, ...after].map(({ code }) => code)).not.toContain(200)
  expect(await status()).toBe(GameStatus.IN_PROGRESS)
})

it('brings two who invite each other into one game, and tells who waits in another one that its player has left', async () => {
  const [monkey, alice] = [players[INVITER]!, players[INVITEE]!]
  const back = { type: GameGroupType.GAME, fromUserRoleId: alice.userRoleId, toUserRoleId: monkey.userRoleId }
  const { data } = await alice.device.call(rows.createGameGroup, back)
  expect(data).toEqual({ groupId, gameGroupFontStatus: GameStatus.IN_PROGRESS })
  expect(await round(INVITEE)).toMatchObject({ questionerUserRoleId: monkey.userRoleId })

  const again = (await alice.device.call(rows.createGameGroup, back)).data
  expect(again.groupId).not.toBe(groupId)
  expect([await status(), told().at(-1)]).toEqual([GameStatus.FINISHED, GameBusinessType.DISSOLVE_GROUP])
})

it('takes no answer once the inviting phone has stopped waiting, though nobody has been told yet', async () => {
  world.world.database.run('update games set createdAt = createdAt - 121000')
  expect((await act(INVITEE, 'acceptNSWCGame')).message).toBe('该局游戏已结束~')
  expect(await status()).toBe(GameStatus.NO_RESPONSE)
  endWaitingGames(world.world)
  expect(told()).toEqual([GameBusinessType.DISSOLVE_GROUP])
})

it('ends a game that a player has left without a word, and tells the other one', async () => {
  const everybody = players.map(({ device }) => device.userId)
  let online = everybody
  const { database, messaging } = world.world
  const look = abandonedGames({ database, messaging: { ...messaging, online: () => online } })
  const later = (time: number) => vi.setSystemTime(Date.now() + time)
  vi.useFakeTimers({ toFake: ['Date'] })
  try {
    await act(INVITEE, 'acceptNSWCGame')
    // Back in time.
    online = everybody.slice(1)
    look()
    later(AWAY_FOR - 5000)
    look()
    online = everybody
    look()
    online = everybody.slice(1)
    later(5000)
    look()
    expect(await status()).toBe(GameStatus.IN_PROGRESS)
    later(AWAY_FOR)
    look()
    expect(await status()).toBe(GameStatus.FINISHED)
    expect(told().at(-1)).toBe(GameBusinessType.DISSOLVE_GROUP)
  } finally {
    vi.useRealTimers()
  }
})

it.each([
  ['refused', GameStatus.REFUSED, () => act(INVITEE, 'refuseNSWCGame')],
  ['called off', GameStatus.CANCELED, () => act(INVITER, 'cancelNSWCGame')],
  [
    'accepted and left',
    GameStatus.FINISHED,
    async () => {
      await act(INVITEE, 'acceptNSWCGame')
      await act(INVITER, 'leaveNSWCGame')
    },
  ],
  [
    'never answered',
    GameStatus.NO_RESPONSE,
    async () => {
      endWaitingGames(world.world)
      expect(await status()).toBe(GameStatus.WAIT_ACCEPT)
      world.world.database.run('update games set createdAt = createdAt - 130000')
      endWaitingGames(world.world)
    },
  ],
])('ends an invitation that is %s: its card says so, and nobody can accept it then', async (_how, ended, end) => {
  const card = sendCard()
  await end()
  expect([await status(), card()]).toEqual([ended, ended])
  expect((await act(INVITEE, 'acceptNSWCGame')).code).not.toBe(200)
  expect(told().filter(type => type === GameBusinessType.DISSOLVE_GROUP)).toHaveLength(1)
})

it('lets nothing across a block: no player in, no word, no line', async () => {
  const [{ device, userRoleId }, { userRoleId: targetUserRoleId }] = [players[INVITER]!, players[INVITEE]!]
  const block = { userRoleId, targetUserRoleId }
  const maySpeak = () => maySpeakInGame(world.world.database, groupId, targetUserRoleId)
  const refusal = expect.stringContaining('你已被对方屏蔽')
  await device.call(shieldRows.addShield, block)
  expect((await act(INVITEE, 'acceptNSWCGame')).message).toEqual(refusal)
  await device.call(shieldRows.removeShield, block)
  await act(INVITEE, 'acceptNSWCGame')
  await choose(INVITER, '彩虹')
  expect(maySpeak()).toBe(true)
  await device.call(shieldRows.addShield, block)
  expect([(await guess(INVITEE, '骂人的话')).message, maySpeak()]).toEqual([refusal, false])
})
