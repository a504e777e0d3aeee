/*
 * Tests the assistant through a real HTTP server and real WebSockets on the local machine, along
 * with the ordinary calls for token, quota, history and feedback. The tests share one world, one
 * server and the login `me`, and they build on each other: the feedback test rates round `a1`,
 * which the question test has stored before. They have to run in the order in which they stand.
 */
import { once } from 'node:events'
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { WebSocket } from 'ws'
import { AnswerStatus, AppFrameType, ASSISTANT_SOCKET, ServiceFrameType } from '@/api/assistant-wire'
import { assistantRows } from '@/api/operations/assistant'
import { loginRows } from '@/api/operations/login'
import { ResultCode } from '@/base/enums'
import { seededRoleId } from '../seed'
import { createTestWorld } from '../test-device'
import { answerTo, topics } from './topics'

/**
 * `monkey` is a role of the account `me`; `hatter` is not, which the refusal for a foreign role
 * depends on.
 */
const monkey = seededRoleId('01/sun-wukong')
const hatter = seededRoleId('04/mad-hatter')

let world: ReturnType<typeof createTestWorld>
let server: Server
let me: Awaited<ReturnType<typeof world.logIn>>

beforeAll(async () => {
  // Three rounds a day are few enough for the question test to use them up.
  world = createTestWorld({ assistantRounds: 3 })
  server = createServer()
  // Port 0 lets the system pick a free one. `dial` reads it from `server.address()`, which has a
  // port only once the server listens, hence the wait.
  await new Promise<void>(listening => server.listen(0, '127.0.0.1', listening))
  world.attach(server)
  me = await world.logIn('13800000001')
})
afterAll(() => {
  server.close()
  world.close()
})

const tokenOf = async (device = me) => (await device.call(assistantRows.getImToken)).data.token
const dial = (token: string) =>
  new WebSocket(`ws://127.0.0.1:${(server.address() as AddressInfo).port}${ASSISTANT_SOCKET}?token=${token}`)
/**
 * Fetches a new token each time, since a token opens a single connection.
 */
async function connect(device = me) {
  const socket = dial(await tokenOf(device))
  await once(socket, 'open')
  return socket
}

const questionOf = (msg: unknown, requestId = 'a1', myUserRoleId = monkey) =>
  JSON.stringify({ requestId, reqMsg: { msg, myUserRoleId }, type: AppFrameType.QUESTION })

/** All that follows a question, up to its end. */
async function hear(socket: WebSocket, frame: string) {
  const said: { msg: string; status: number; statusDesc: string }[] = []
  const ended = new Promise<void>(end => {
    // Listens before sending, so that no frame is missed. Refusals must have a status of at least
    // COMPLETE, or this would wait forever. The listener stays on the socket and goes on filling
    // its own list, so a result has to be read before the next question is sent on the same
    // socket.
    socket.on('message', text => {
      const { respMsg } = JSON.parse(String(text))
      said.push(respMsg)
      if (respMsg.status >= AnswerStatus.COMPLETE) end()
    })
  })
  socket.send(frame)
  await ended
  return said
}

it('lets in one connection by each token, and nobody without one', async () => {
  const token = await tokenOf()
  // All that follows the user id. Put behind the id of another account it makes the forged token,
  // whose signature was made for `me`.
  const [, ...seal] = token.split('.')
  const other = await world.logIn('13800000004')
  const outcome = async (socket: WebSocket) => {
    // A refused upgrade shows itself in `ws` as 'unexpected-response', with the HTTP status;
    // whichever event comes first is the outcome.
    const answer = await Promise.race([
      once(socket, 'open').then(() => 'open'),
      once(socket, 'unexpected-response').then(([, { statusCode }]) => statusCode as number),
    ])
    socket.terminate()
    return answer
  }
  const forged = [other.userId, ...seal].join('.')
  const outcomes = []
  // One after the other, because the last two are the same token: the first use must have opened
  // before the second is refused.
  for (const tried of ['', 'x', '%E0%A4%A', forged, token, token]) outcomes.push(await outcome(dial(tried)))
  expect(outcomes).toEqual([401, 401, 401, 401, 'open', 401])

  // A visitor has an account but gets no token at all: the refusal comes from the call, before any
  // socket.
  const { data } = await world.device().call(loginRows.loginWithVisitor, { visitorId: 'v1' })
  expect((await world.device(data.userAuth).call(assistantRows.getImToken)).code).toBe(ResultCode.NO_SUPPORT_VISIT)
})

// The frames fail at different places. The deep nesting has 100,000 characters, fits into a frame
// and fails in the parser; 2 ** 20 exceeds the 256 KiB allowed and is stopped by `ws` itself. The
// record as id is read as an empty text, so its own `toString` is not called.
it.each([
  ['no JSON', '{'],
  ['null', 'null'],
  ['a list', '[[]]'],
  ['nesting without an end', '['.repeat(100_000)],
  ['an unknown type', '{"requestId":"a","type":9}'],
  ['an id that is a record', '{"requestId":{"toString":1},"type":1}'],
  ['more than fits into a frame', 'x'.repeat(2 ** 20)],
])('ends the connection of whoever sends %s, and goes on for the others', async (_, frame) => {
  const [evil, good] = [await connect(), await connect(await world.logIn('13800000004'))]
  evil.send(frame)
  await once(evil, 'close')
  good.send(JSON.stringify({ requestId: 'b', reqMsg: '', type: AppFrameType.PING }))
  const [pong] = await once(good, 'message')
  expect(JSON.parse(String(pong))).toEqual({ requestId: 'b', type: ServiceFrameType.PONG })
  good.terminate()
})

it('cuts off who asks on and on and reads nothing', async () => {
  const socket = await connect()
  socket.on('error', () => {}) // of what is still on its way
  socket.pause()
  // With 250,000 characters a frame still fits under the limit of 262,144 bytes. The pong repeats
  // the id, so a hundred of them come to some 25 MB, far beyond the 1 MiB that may wait unread.
  const ping = JSON.stringify({ requestId: 'x'.repeat(250_000), type: AppFrameType.PING })
  for (let times = 0; times < 100; times++) socket.send(ping)
  await expect.poll(() => socket.bufferedAmount).toBe(0)
  // A paused socket does not notice its end; only by reading on does it get to CLOSED.
  socket.resume()
  await expect.poll(() => socket.readyState).toBe(WebSocket.CLOSED)
})

it('answers a question once and in pieces, to the account’s own roles, as often as the day allows', async () => {
  const socket = await connect()
  const refused = async (frame: string) => (await hear(socket, frame)).at(-1)!.statusDesc
  // None of the four refusals stores a round, so the id `a1` is still free for the question that
  // follows and the quota is untouched.
  expect(await refused(questionOf('你好', 'a0', hatter))).toBe('您没有权限')
  expect(await refused(questionOf({ a: 1 }))).toMatch(/没有听清/)
  expect(await refused(questionOf('长'.repeat(2001)))).toMatch(/太长/)
  expect(await refused(questionOf('哪里办假证'))).toMatch(/不能聊/)

  const said = await hear(socket, questionOf('谢谢'))
  // 1 is thinking, 3 a piece and 4 the end. More than three frames means that at least two of them
  // were pieces.
  expect(said.map(({ status }) => status)).toEqual([1, ...said.slice(1, -1).map(() => 3), 4])
  const answer = said.map(({ msg }) => msg).join('')
  expect([said.length > 3, answer]).toEqual([true, topics.thanks!.answers[0]])
  // The same id again gets the stored answer, so the quota still shows one round used.
  await hear(socket, questionOf('谢谢'))
  expect((await me.call(assistantRows.getQuota)).data).toMatchObject({ enabled: 1, usedRounds: 1, remainingRounds: 2 })

  await hear(socket, questionOf('我可以扮演谁', 'a2'))
  await hear(socket, questionOf('换一个', 'a3'))
  expect(await refused(questionOf('谢谢', 'a4'))).toMatch(/已经用完/)
  socket.terminate()

  // Three rounds make six entries, so pages of three break inside round `a2`: its answer closes
  // the first page and its question opens the second.
  const read = (pageNum: number) => me.call(assistantRows.getHistory, { pageNum, pageSize: 3 })
  const [newer, older] = [(await read(1)).data, (await read(2)).data]
  expect([...newer.dataList, ...older.dataList].map(({ role, requestId }) => `${role} ${requestId}`)).toEqual(
    ['a3', 'a2', 'a1'].flatMap(id => [`ai ${id}`, `user ${id}`]),
  )
  expect(newer.dataList[0]!.content).toMatch(/\[IMAGE:http:\/\/127.0.0.1:\d+\/content\/.*\]/)
  expect([newer.totalPage, newer.hasMore, older.hasMore]).toEqual([2, 1, 0])
})

it('keeps what an account thinks of its own answers', async () => {
  const rate = (feedbackType: number, isSet: 0 | 1, device = me, myUserRoleId = monkey) =>
    device.call(assistantRows.handleFeedback, { requestId: 'a1', feedbackType, isSet, reason: '', myUserRoleId })
  const opinion = async () => {
    // The newest comes first and an answer stands before its question, so the last entry but one
    // is the answer of `a1`.
    const { isLike, isDislike } = (await me.call(assistantRows.getHistory, {})).data.dataList.at(-2)!
    return [isLike, isDislike]
  }
  await rate(1, 1)
  expect(await opinion()).toEqual([1, 0])
  // A dislike replaces the like, as a round holds a single opinion.
  await rate(2, 1)
  expect(await opinion()).toEqual([0, 1])
  await rate(2, 0)
  expect(await opinion()).toEqual([0, 0])
  // The other account has no round `a1` of its own, so nothing is updated and the call fails.
  expect((await rate(1, 1, await world.logIn('13800000004'), hatter)).code).toBe(ResultCode.FAIL)
})

it('knows what newcomers ask', () => {
  // Asks `answerTo` directly, with no socket, quota or earlier round involved.
  const asker = { database: world.world.database, roleId: monkey, roleName: '孙悟空', origin: '' }
  const topicOf = (question: string) => answerTo(question, asker).topic
  // An empty topic stands for a question that none of the topics fits.
  const asked = {
    什么是星球: 'planet',
    怎么创建角色: 'original',
    我可以扮演谁: 'whom',
    推荐一个角色: 'whom',
    怎么切换角色: 'roles',
    皮上是什么意思: 'skin',
    帮我想一句开场白: 'opening',
    怎么找人对戏: 'partner',
    怎么加好友: 'partner',
    怎么发红包: 'packet',
    云栖币怎么赚: 'coins',
    有人让我转账: 'money',
    你好: 'hello',
    量子力学是什么: '',
  }
  expect(Object.fromEntries(Object.keys(asked).map(question => [question, topicOf(question)]))).toEqual(asked)
})
