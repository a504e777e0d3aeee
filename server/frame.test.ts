/*
 * Tests the frame that stands between a request and its handler: signatures, log-in, the role
 * acted for, moderation, pace, repeated requests and logging. Devices of a test world call
 * operation rows and the answers are compared. Some tests walk through the whole route table, so a
 * route added there is tested without being named here. Others mount small handlers under /v0/ to
 * show that the test frame notices careless ones, which gives the empty fault lists of the walks
 * their meaning.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { get, post, type Operation } from '@/api/operation'
import { accountRows } from '@/api/operations/account'
import { followRows } from '@/api/operations/follows'
import { friendRows } from '@/api/operations/friends'
import { planetRows } from '@/api/operations/planets'
import { shieldRows } from '@/api/operations/shield'
import { systemRows } from '@/api/operations/system'
import { userRoleRows } from '@/api/operations/user-roles'
import { MINUTE } from '@/base/durations'
import { CurrencyType, ResultCode } from '@/base/enums'
import { text, whole } from './arguments'
import { createFrame } from './frame'
import { groupFor } from './groups/members'
import { Refusal, type Call, type Route } from './handler'
import { own as ownRow } from './own'
import { changeBalance, pay } from './payment/purse'
import { actingOf } from './rights'
import { routes } from './routes'
import { seededRoleId } from './seed'
import { callOf } from './test-call'
import { createTestWorld } from './test-device'
import { createStranger } from './test-stranger'

let world: ReturnType<typeof createTestWorld>
// Each test gets a world of its own, so muted roles, used-up limits and log lines don't reach the
// next one.
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

/**
 * A function, because the tables of it.each are built before beforeEach has made a world; their
 * callbacks ask for the database only when they run.
 */
const parts = () => world.world.database
/**
 * Belongs to the account that logs in with 13800000002 in these tests; the foreign role below
 * belongs to another.
 */
const own = seededRoleId('02/lin-daiyu')
const foreign = seededRoleId('01/sun-wukong')

it('refuses a signature made with another salt or for another token', async () => {
  const device = await world.logIn('13800000002')
  expect((await device.call(accountRows.getUserInfo, {}, 'other salt')).code).toBe(ResultCode.ERR_AUTH)
  // The same device and operation with the usual salt: this shows that the salt alone caused the
  // refusal above.
  expect((await device.call(accountRows.getUserInfo)).code).toBe(ResultCode.SUCCESS)
  expect((await world.device().call(systemRows.getDict)).data.greetList).not.toEqual([])
})

it.each([
  ['hide', userRoleRows.hideMyRole, { id: foreign }],
  ['pin', userRoleRows.setMyRoleTop, { userRoleId: foreign, type: 0 }],
  ['follow', followRows.userRoleFollow, { fromUserRoleId: foreign, toUserRoleId: own }],
  ['block', shieldRows.addShield, { userRoleId: foreign, targetUserRoleId: own }],
  ['read the block list', shieldRows.getShieldList, { userRoleId: foreign }],
])("doesn't let an account %s in the name of another's role", async (_, row, args) => {
  const device = await world.logIn('13800000002')
  expect((await device.call(row, args)).code).toBe(ResultCode.NO_AUTHC)
  // Exchanges both ids in one pass, so that { from: foreign, to: own } becomes { from: own, to:
  // foreign }. The same call must then get past the check of the role.
  const swapped = Object.fromEntries(
    Object.entries(args).map(([key, value]) => [key, value === foreign ? own : value === own ? foreign : value]),
  )
  const allowed = await device.call(row, swapped)
  // Hiding the own role is still refused, but for a reason of the handler itself; that message
  // proves that the role was accepted as the caller's.
  expect(allowed).toMatchObject(row === userRoleRows.hideMyRole ? { message: '当前角色不能删除' } : { code: 200 })
})

it('asks who has no role yet to take one', async () => {
  const newcomer = await world.logIn('13911112222')
  // An empty role id from an account without roles is answered with a hint, not with NO_AUTHC as a
  // foreign role would be.
  expect(await newcomer.call(followRows.userRoleFollow, { fromUserRoleId: '', toUserRoleId: own })).toMatchObject({
    code: ResultCode.FAIL,
    message: '请先选择角色',
  })
})

it('tells an operation that nobody has built by a code of its own, and logs it once, but not all that one can invent', async () => {
  const row = post('/v1/nothing/here')
  expect((await world.device().call(row)).code).toBe(1404)
  await world.device().call(row)
  expect(world.lines.filter(line => line.includes('/v1/nothing/here'))).toHaveLength(1)
  // The path logged above is one of the 100, so of these 110 only 99 still get a line.
  for (let number = 0; number < 110; number++) await world.device().call(post(`/v1/nothing/${number}`))
  expect(world.lines.filter(line => line.includes('/v1/nothing'))).toHaveLength(100)
})

it('survives arguments of any type', async () => {
  const device = await world.logIn('13800000002')
  // Wrong types where numbers, texts and lists are expected. Lists must fall back to something
  // usable, while the detail of an unusable id is an ordinary refusal.
  const odd = { pageNum: [], pageSize: { a: 1 }, type: true, userRoleIds: 'x', id: { $gt: '' } }
  expect((await device.call(userRoleRows.queryUserRoleListV2, odd)).code).toBe(ResultCode.SUCCESS)
  expect((await device.call(userRoleRows.getUserUsingItemList, odd)).data.dataList).toEqual([])
  expect((await device.call(get('/v1/userRole/detail'), odd)).code).toBe(ResultCode.FAIL)
})

it('answers signed-out callers only what is for everybody, and nobody in the name of another account’s role', async () => {
  const device = await world.logIn('13800000002')
  // Gathers the offending paths instead of stopping at the first, so that a failure names them
  // together.
  const allowed: string[] = []
  for (const { row } of routes) {
    if (row.options.open) continue
    if ((await world.device().call(row)).code !== ResultCode.NO_LOGIN) allowed.push(`${row.path} signed out`)
    const { keys, mark } = actingOf(row)
    // Only writing operations that name an acting role go on to the second half; the others needed
    // just the check for log-in.
    if (row.verb !== 'POST' || !keys.length) continue
    const inForeignName = Object.fromEntries(keys.map(key => [key, foreign]))
    // Where the role is marked "as?" it may be left out, so only the foreign one is tried.
    // Otherwise a call without a role has to be refused as well.
    for (const args of mark === 'as?' ? [inForeignName] : [inForeignName, {}]) {
      if ((await device.call(row, args)).code !== ResultCode.NO_AUTHC) allowed.push(row.path)
    }
  }
  expect(allowed).toEqual([])
})

it('lets nobody read what moderation refuses, at whatever end it stands, or what a muted role says', async () => {
  const device = await world.logIn('13800000002')
  const { pid } = world.world.database.one<{ pid: string }>('select pid from userRoles where id = ?', own)!
  const refusals = async (said: unknown) => {
    // A Set over the routes: the expected single message means that no route answered differently,
    // and that at least one was asked.
    const messages = new Set<string>()
    for (const { row } of routes) {
      const { keys, says } = actingOf(row)
      // An operation may name the role by its pid instead of its id, and would otherwise fail for
      // that reason before the words are looked at.
      const roles = Object.fromEntries(keys.map(key => [key, key === 'pid' ? pid : own]))
      // One text at a time, so that a key that is not moderated can't hide behind another that is.
      for (const key of says) messages.add((await device.call(row, { ...roles, [key]: said })).message)
    }
    return [...messages]
  }
  // The forbidden words stand after 3000 harmless characters: a check of only the beginning, or
  // one made after shortening, would miss them. The next call hides them in a list of objects.
  expect(await refusals('花'.repeat(3000) + '出售-枪支')).toEqual(['含有违规内容，请修改后重试'])
  expect(await refusals([{ text: '刷单返利' }])).toEqual(['含有违规内容，请修改后重试'])
  world.world.database.insert('roleMutes', { userRoleId: own, endsAt: Date.now() + MINUTE })
  // Harmless words, so that only the mute can be the reason for the refusal.
  expect(await refusals('你好')).toEqual(['您已被禁言'])
})

it('lets no account flood others, with posts and comments as little as with requests', async () => {
  const device = await world.logIn('13800000002')
  const asked = { userRoleIdFrom: own, userRoleIdTo: seededRoleId('06/cao-cao') }
  const answers = new Set<string>()
  // Repeats of the same application are answered as sent until the limit is reached. The Set
  // reduces the 50 answers to the two messages, in the order they first came.
  for (let times = 0; times < 50; times++) answers.add((await device.call(friendRows.friendApply, asked)).message)
  const topic = { planetId: 'x', topic: '水' }
  // A topic on an invented planet must add no third message: it shares the pace that the
  // applications have used up, and that is checked before the planet matters.
  answers.add((await device.call(planetRows.addPlantTopic, topic)).message)
  expect([...answers]).toEqual(['好友申请已发送', '操作太频繁，请稍后再试'])
})

it.each<[string, () => unknown]>([
  ['its role is muted', () => parts().insert('roleMutes', { userRoleId: own, endsAt: Date.now() + MINUTE })],
  ['its role is hidden', () => parts().run('update userRoles set isHide = 1 where id = ?', own)],
  [
    'its role has gone to another account',
    () =>
      parts().run(
        'update userRoles set userId = (select userId from userRoles where id = ?) where id = ?',
        foreign,
        own,
      ),
  ],
  [
    'its account has said too much',
    () => {
      const { userId } = parts().one<{ userId: string }>('select userId from userRoles where id = ?', own)!
      // Uses up the pace of the account directly; the endless loop ends when checkPace throws,
      // which expect then catches.
      expect(() => {
        while (true) world.world.messaging.checkPace(userId)
      }).toThrow()
    },
  ],
])('repeats the answer to a request that was carried out, though %s', async (_, change) => {
  const device = await world.logIn('13800000002')
  const asked = { userRoleIdFrom: own, userRoleIdTo: seededRoleId('06/cao-cao'), requestId: 'lost answer' }
  const first = await device.call(friendRows.friendApply, asked)
  expect(first.message).toBe('好友申请已发送')
  change()
  // A new requestId is treated as a new request and must fail now. Without this, the repeated
  // answer below would prove nothing, as the change might have had no effect.
  expect((await device.call(friendRows.friendApply, { ...asked, requestId: 'another' })).code).not.toBe(200)
  // The same requestId brings back the stored answer, although the caller could no longer carry
  // out the request.
  expect(await device.call(friendRows.friendApply, asked)).toEqual(first)
})

it('begins no line in the log for a line break in an address or a body', async () => {
  const { address, ...request } = callOf(systemRows.getCommonConfig, {}, world.world.settings)
  // Bypasses the device to send a body with a real line break, which a normal call would have
  // encoded.
  await world.http.request(address, { ...request, body: 'x\nA line' })
  await world.device().call(post('/v1/nothing%0ALogin code for 13800000001: 123456'))
  expect(world.lines.filter(line => line.includes('\n'))).toEqual([])
  // The address is logged with %0A as it was sent; decoded, the rest of it would look like a log
  // line of its own.
  expect(world.lines.at(-1)).toContain('/v1/nothing%0ALogin')
})

it('says of every role that an operation names whether it is the caller’s, of every text who reads it, and of every sum what it is', () => {
  // Loads the operation tables from their folder, so a new table is included without being listed
  // here; eager gives the modules themselves instead of functions that load them.
  const subjects = import.meta.glob<Record<string, Record<string, Operation>>>('/src/api/operations/*.ts', {
    eager: true,
  })
  const rows = Object.values(subjects).flatMap(rows => Object.values(rows).flatMap(Object.values<Operation>))
  // Guards against a pattern that matches nothing, with which the check in the next line would
  // pass over an empty list.
  expect(rows.length).toBeGreaterThan(500)
  // actingOf throws for a key whose meaning the row leaves open, so running through the rows is
  // the whole test. The invented rows below show that it does throw.
  rows.forEach(actingOf)
  expect(() => actingOf(post('/v1/new', 'userRoleId'))).toThrow('/v1/new')
  expect(() => actingOf(post('/v1/new', 'as:userRoleId as:myUserRoleId'))).toThrow('/v1/new')
  for (const key of ['replyContent', 'phrase', 'bio', 'issue']) {
    expect(() => actingOf(post('/v1/new', key))).toThrow(`/v1/new: do others read "${key}"`)
  }
  for (const key of ['price', 'hatPrice', 'giftCount', 'num', 'value', 'totalAmount', 'currencyType']) {
    expect(() => actingOf(post('/v1/new', key))).toThrow(`/v1/new: what is "${key}"`)
  }
})

/**
 * Marks for the row: which argument is the price shown to the caller and which is its currency.
 */
const PRICED = 'price:price currency:currencyType'
const refuses = () => {
  throw new Refusal('该内容不存在')
}
/**
 * Reads the account, so the frame can't complain that nobody asked who calls; what remains is the
 * id that is used without a check of its owner.
 */
const changes = (id: unknown, { database, account }: Call) =>
  database.run('update posts set content = ? where id = ?', account.id, text(id))

// The last column is a part of the expected error. Rows without it are the careful counterparts,
// which must succeed, so that the frame isn't simply refusing everything.
it.each<[string, Operation, Route['handle'], string?]>([
  ['writes and never asks who calls', post('/v0/new'), () => 'done', 'never asked who calls'],
  ['refuses before it asks', post('/v0/new'), refuses, 'never asked who calls'],
  ['asks who calls', post('/v0/new'), (_, { account }) => account.id],
  ['is for everybody', post('/v0/new', '', { open: true }), () => 'done'],
  ['changes whatever an id names', post('/v0/new', 'postId'), ({ postId }, call) => changes(postId, call), '"postId"'],
  ['reads whatever an id names', get('/v0/new', 'postId'), ({ postId }) => postId, '"postId"'],
  [
    'asks for one of two',
    post('/v0/new', 'postId replyIds'),
    ({ postId, replyIds }, call) => [ownRow(call, 'posts', postId), changes(replyIds, call)],
    '"replyIds"',
  ],
  ['changes what is its caller’s', post('/v0/new', 'postId'), ({ postId }, call) => ownRow(call, 'posts', postId)],
  [
    'charges what the phone sends',
    post('/v0/new', PRICED),
    (args, call) => pay(call, Number(args.price), CurrencyType.QIB, ''),
    'reads "price"',
  ],
  [
    'charges without a price shown',
    post('/v0/new'),
    (_, call) => pay(call, 5, CurrencyType.QIB, ''),
    'its row takes none',
  ],
  [
    'charges and never compares',
    post('/v0/new', PRICED),
    (_, { database, account }) => changeBalance(database, account.id, CurrencyType.QIB, -5, ''),
    'whether that is the price shown',
  ],
  ['charges the price shown', post('/v0/new', PRICED), (_, call) => pay(call, 5, CurrencyType.QIB, '')],
  ['takes what is nobody’s', post('/v0/new', 'any:postId planetId'), (_, { account }) => account.id],
])('names a handler that is careless: one that %s', async (_, row, handle, fault) => {
  const { http, world: parts, logIn } = world
  // A frame with this one route, mounted beside the real ones. Within this test parts is the
  // world's inner part, not the function above.
  http.all('/v0/*', createFrame(parts, [{ row, handle }]))
  // A post of the caller's own, so that ownRow succeeds and only the carelessness being tested can
  // fail.
  const postId = parts.database.one<{ id: string }>('select id from posts where userRoleId = ?', own)!.id
  const answer = (await logIn('13800000002')).call(row, { postId, replyIds: ['x'], planetId: 'x' })
  // Carelessness rejects the call instead of coming back as a result code, so a test that merely
  // makes the call fails too. That is why the promise isn't awaited above.
  if (fault) await expect(answer).rejects.toThrow(fault)
  else expect(await answer).toMatchObject({ code: ResultCode.SUCCESS })
})

/** As somebody writes it who doesn't think of strangers. */
const ledgerOf = (userId: unknown, { database }: Call) =>
  database.all('select * from ledger where userId = ?', text(userId))
/**
 * The ids lie inside objects of a list, where a look at the plain arguments wouldn't find them.
 */
const sort = (addresses: unknown, { database, account }: Call) => {
  for (const { id } of addresses as { id: string }[])
    database.run('update addresses set city = ? where id = ?', account.id, text(id))
}
/**
 * Mentions the account only to have asked for it; the deletion itself goes by the id alone.
 */
const remove = (id: unknown, { database, account }: Call) =>
  account.id && database.run('delete from chatMessages where id = ?', text(id))
/**
 * Tells nothing in its answer: the address of somebody else ends up in a row of the caller's, and
 * has to be noticed there.
 */
const copy = (id: unknown, { database, account }: Call) =>
  database.run(
    `insert into feedback (id, userId, content, imgs, systemInfo, createdAt)
     select 'new', ?, detailAddress, '', '', 1 from addresses where id = ?`,
    ...[account.id, text(id)],
  )

const blockedBy = (id: unknown, { database }: Call) =>
  database.all("select targetUserRoleId from blocks where userRoleId = ? and kind = 'shield'", text(id))
/**
 * Here the ids are the keys of an object, and the account stands in the statement without
 * narrowing it: "? is not null" holds for whoever is logged in.
 */
const place = (places: unknown, { database, account }: Call) => {
  for (const id of Object.keys(places ?? {}))
    database.run('update posts set listPlace = 2 where id = ? and ? is not null', id, account.id)
}
/**
 * Calls groupFor without the permission that publishing for a group asks for, so membership is
 * enough to remove another member.
 */
const throwOut = (groupId: unknown, role: unknown, call: Call) => {
  const { id } = groupFor(call, groupId)
  call.database.run('delete from groupMembers where groupId = ? and userRoleId = ?', id, text(role))
}
/**
 * The level sent decides the sum: 3 gives 100 - 30 = 70. The row does show a price, so what has to
 * be noticed is where the sum comes from.
 */
const discount = (level: unknown, call: Call) => pay(call, 100 - 10 * whole(level), CurrencyType.QIB, '')
const grow = (points: unknown, { database, roleId }: Call) =>
  database.run('update userRoles set experience = experience + ? where id = ?', whole(points), roleId)
/**
 * Infinity lifts the limit that text would set, so the signature can be stored at whatever length
 * it is sent.
 */
const sign = (signature: unknown, { database, roleId }: Call) =>
  database.run('update userRoles set signature = ? where id = ?', text(signature, Infinity), roleId)

it('finds whatever a stranger gets from a handler, and whatever a phone decides there that it should not', async () => {
  const handlers: [Operation, Route['handle'], string][] = [
    [get('/v0/ledger', 'any:of'), ({ of }, call) => ledgerOf(of, call), 'tells a stranger ledger.descr'],
    [get('/v0/names'), (_, { database }) => database.all('select * from realNames'), 'tells a stranger realNames'],
    [post('/v0/sort', 'note:list'), ({ list }, call) => sort(list, call), 'change addresses'],
    [post('/v0/delete', 'any:messageId'), ({ messageId }, call) => remove(messageId, call), 'change chatMessages'],
    [post('/v0/copy', 'any:addressId'), ({ addressId }, call) => copy(addressId, call), 'tells a stranger addresses'],
    [get('/v0/blocks', 'any:of'), ({ of }, call) => blockedBy(of, call), 'tells a stranger blocks.targetUserRoleId'],
    [post('/v0/place', 'note:places'), ({ places }, call) => place(places, call), 'change posts'],
    [
      post('/v0/throwOut', 'as:userRoleId groupId to:memberId'),
      ({ groupId, memberId }, call) => throwOut(groupId, memberId, call),
      'lets a member change',
    ],
    [
      post('/v0/buy', `level ${PRICED}`),
      ({ level }, call) => discount(level, call),
      'charges by what the phone sends as',
    ],
    [
      post('/v0/grow', 'as:userRoleId wants:points'),
      ({ points }, call) => grow(points, call),
      'userRoles.experience grows',
    ],
    [post('/v0/sign', 'as:userRoleId says:signature'), ({ signature }, call) => sign(signature, call), 'any length'],
  ]
  const added = handlers.map(([row, handle]) => ({ row, handle }))
  world.http.all('/v0/*', createFrame(world.world, added))
  const stranger = createStranger(world)
  for (const [row, , fault] of handlers)
    expect(await stranger.faultsOf(row)).toContainEqual(expect.stringContaining(fault))
})

it('lets no stranger read or change what belongs to another account, whichever ids they know', async () => {
  // Closes the world from beforeEach before it is replaced, as afterEach closes only the one that
  // the variable holds then.
  world.close()
  // A limit of a million within 1 keeps the pace from refusing the many calls, which would
  // otherwise never reach their handlers and seem faultless.
  world = createTestWorld({ messagingSettings: { sendLimit: { count: 1e6, within: 1 } } })
  const stranger = createStranger(world)
  const faults: string[] = []
  for (const { row } of routes) faults.push(...(await stranger.faultsOf(row)))
  expect(faults).toEqual([])
})

// Each case is wrapped once more because it.each spreads an array over the parameters: [[]] passes
// an empty list, while [] would pass nothing.
it.each([[[]], [{ $gt: '' }], [true], [-1], ['x'], [1e300], [null]])(
  'answers every operation when all that it is sent is %j',
  async odd => {
    const device = await world.logIn('13800000002')
    for (const { row } of routes) {
      // These would change or end the session on which the remaining calls depend.
      if (row.path.includes('/login/') || row.path.includes('logout')) continue
      const args = Object.fromEntries(row.keys.map(key => [key, odd]))
      await device.call(row, args)
      // With an odd value as the acting role the first call may end at the check of the role. The
      // second names an own role, so that the other odd values reach the handler. Nothing is
      // compared: the test fails if a call rejects.
      await device.call(row, { ...args, ...Object.fromEntries(actingOf(row).keys.map(key => [key, own])) })
    }
  },
)
