import { once } from 'node:events'
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import type { Operation } from '@/api/operation'
import { accountRows } from '@/api/operations/account'
import { apprenticeshipRows } from '@/api/operations/apprenticeship'
import { avatarRows } from '@/api/operations/avatars'
import { bondRows } from '@/api/operations/bonds'
import { collectionRows } from '@/api/operations/collections'
import { emojiRows } from '@/api/operations/emoji'
import { followRows } from '@/api/operations/follows'
import { friendRows } from '@/api/operations/friends'
import { giftRows } from '@/api/operations/gifts'
import { groupMemberRows } from '@/api/operations/group-members'
import { groupRows } from '@/api/operations/groups'
import { loginRows } from '@/api/operations/login'
import { messageRows } from '@/api/operations/messages'
import { paymentRows } from '@/api/operations/payments'
import { postRows } from '@/api/operations/posts'
import { profileRows } from '@/api/operations/profile'
import { shieldRows } from '@/api/operations/shield'
import { userRoleRows } from '@/api/operations/user-roles'
import { CustomMessageType, GiveType, ResultCode } from '@/base/enums'
import { readExtra, writeExtra } from '@/base/read-extra'
import { fromClient, messageRowId } from '@/messages/message'
import { handleQuoteData, writeQuote } from '@/messages/quote'
import { messageRow } from '@/messages/rows'
import { messageTypes, type Message, type MessagingClient } from '@/messaging/client/types'
import { SOCKET_PATH } from '@/messaging/client/wire'
import { recordId } from './ids'
import { createTestClient, heard } from './messaging/test-world'
import { seededRoleId } from './seed'
import { catalogueRoleId } from './seed/catalogue'
import { createTestWorld } from './test-device'

// What a device can do that is not the app: it knows its own login and every address, and sends whatever it likes.

const attacker = seededRoleId('01/sun-wukong')
const victim = seededRoleId('04/mad-hatter')
const TEA_PARTY = '100000003'

let world: ReturnType<typeof createTestWorld>
let server: Server
type Phone = Awaited<ReturnType<typeof world.logIn>> & { client: MessagingClient; userSig: string }
let evil: Phone
let good: Phone

async function connect(device: Awaited<ReturnType<typeof world.logIn>>): Promise<Phone> {
  const client = createTestClient(server)
  const { userSig } = (await device.call(accountRows.getUserInfo)).data
  const ready = heard(client, 'ready')
  await client.login(device.userId, userSig)
  await ready
  return { ...device, client, userSig }
}

beforeAll(async () => {
  world = createTestWorld({ messagingSettings: { sendLimit: { count: 150, within: 10_000 } } })
  server = createServer()
  await new Promise<void>(listening => server.listen(0, '127.0.0.1', listening))
  world.world.messaging.attach(server)
  evil = await connect(await world.logIn('13800000001'))
  good = await connect(await world.logIn('13800000004'))
})
afterAll(async () => {
  for (const { client } of [evil, good]) await client.logout()
  server.close()
  world.close()
})

const data = (fields = {}) =>
  JSON.stringify({
    imMsgZovType: CustomMessageType.C2C_MESSAGE,
    fromRoleType: 1,
    fromUserRoleId: attacker,
    toUserRoleId: victim,
    extra: '{}',
    ...fields,
  })

const message = (changed: Partial<Message> = {}) => ({
  ...evil.client.createTextMessage({
    to: good.userId,
    conversationType: 'C2C',
    payload: { text: '在吗' },
    cloudCustomData: data(),
  }),
  ...changed,
})

const outcome = (work: Promise<unknown>) =>
  work.then(
    () => 'accepted',
    error => error.code as number,
  )

/** Both phones still hear each other. */
async function bothGoOn() {
  const arrived = heard(good.client, 'received')
  const { data: sent } = await evil.client.sendMessage(message())
  expect((await arrived).map(({ ID }: Message) => ID)).toEqual([sent.message.ID])
}

/** Stands for a nested list until it leaves the device: the app's own client would not get it into a frame. */
const NESTED = '<nested>'
const send = WebSocket.prototype.send as (this: WebSocket, text: string) => void
vi.spyOn(WebSocket.prototype, 'send').mockImplementation(function (this: WebSocket, text: unknown) {
  send.call(this, String(text).replace(`"${NESTED}"`, nested(4100)))
})

const nested = (levels: number) => '['.repeat(levels) + ']'.repeat(levels)
const { MSG_IMAGE, MSG_SOUND, MSG_VIDEO, MSG_TEXT, MSG_GROUP_TIP } = messageTypes

it.each<[string, () => Partial<Message>]>([
  ['a text nested 4,100 levels deep', () => ({ payload: { text: NESTED } })],
  ['custom data nested so', () => ({ cloudCustomData: `{"imMsgZovType":1,"a":${nested(5000)}}` })],
  ['an extra nested so', () => ({ cloudCustomData: data({ extra: `{"a":${nested(5000)}}` }) })],
  [
    'an encoded extra nested so',
    () => ({ cloudCustomData: data({ extra: encodeURIComponent(`{"a":${nested(5000)}}`) }) }),
  ],
  ['a record in the custom data', () => ({ cloudCustomData: data({ fromPid: { toString: 1 } }) })],
  ['custom data that is none', () => ({ cloudCustomData: 'x' })],
  ['a picture message without its list', () => ({ type: MSG_IMAGE, payload: {} as never })],
  ['a picture message with an odd list', () => ({ type: MSG_IMAGE, payload: { imageInfoArray: [null] } as never })],
  ['a voice as long as a text', () => ({ type: MSG_SOUND, payload: { remoteAudioUrl: 'a', second: 'b' } as never })],
  ['a text that is a number', () => ({ type: MSG_TEXT, payload: { text: 1 } as never })],
  ['the notice of a new group', () => ({ type: MSG_GROUP_TIP, payload: { operationType: 6, newGroupProfile: {} } })],
  ['a message to no role', () => ({ cloudCustomData: data({ toUserRoleId: '' }) })],
  ['the words of the assistant', () => ({ cloudCustomData: data({ isRobot: 1 }) })],
  ['a message of the type __proto__', () => ({ type: '__proto__' })],
  ['a message of the type hasOwnProperty', () => ({ type: 'hasOwnProperty' })],
])('refuses %s', async (_, changed) => {
  expect(await outcome(evil.client.sendMessage(message(changed())))).toEqual(expect.any(Number))
  await bothGoOn()
})

it.each([
  ['an id nested 100,000 levels deep', `{"operation":"ping","id":${nested(100_000)}}`],
  ['an id that is a record', '{"operation":"login","id":{"toJSON":1},"data":null}'],
  ['a login without anything', '{"operation":"login","id":1}'],
  ['a login with records for texts', '{"operation":"login","id":1,"data":{"userID":{},"userSig":[],"device":{}}}'],
  ['an operation that every record has', '{"operation":"__proto__","id":1,"data":{}}'],
  ['no record', '[[]]'],
  ['no JSON', nested(100_000).slice(1)],
  ['what nobody can read with the connection', '', ['messaging', 'messaging.login.%']],
])(
  'goes on for all, and logs nothing, when somebody who is not logged in sends %s',
  async (_, frame, protocols = []) => {
    const { port } = server.address() as AddressInfo
    const known = world.lines.length
    const socket = new WebSocket(`ws://127.0.0.1:${port}${SOCKET_PATH}`, protocols)
    await once(socket, 'open')
    send.call(socket, frame)
    await Promise.race([once(socket, 'message'), once(socket, 'close')])
    socket.terminate()
    await bothGoOn()
    expect(world.lines.slice(known)).toEqual([])
  },
)

it('sends no long id back, which would fill the memory while nobody reads it', async () => {
  const { port } = server.address() as AddressInfo
  const socket = new WebSocket(`ws://127.0.0.1:${port}${SOCKET_PATH}`)
  await once(socket, 'open')
  send.call(socket, JSON.stringify({ operation: 'ping', id: 'x'.repeat(900_000) }))
  const answered = once(socket, 'message').then(() => 'answered')
  expect(await Promise.race([answered, once(socket, 'close').then(() => 'closed')])).toBe('closed')
})

it('reads stored messages of that kind as empty', async () => {
  const { ID } = (await evil.client.sendMessage(message())).data.message
  const store = (type: string, payload: string, customData: string) =>
    world.world.database.run(
      'update chatMessages set type = ?, payload = ?, customData = ? where id = ?',
      ...[type, payload, customData, ID],
    )
  const last = async () => {
    const query = { conversationID: `C2C${evil.userId}`, direction: 0, count: 1 } as const
    const { payload, cloudCustomData } = (await good.client.listMessages(query)).data.messageList.at(-1)!
    const history = await good.call(messageRows.getHistoryMsgListSingleFriend, {
      userRoleIdA: victim,
      userRoleIdB: attacker,
    })
    return [payload, cloudCustomData, history.data.dataList[0]!.msgBody[0]!.MsgContent]
  }
  store(MSG_IMAGE, '{}', data())
  expect(await last()).toEqual([{ imageInfoArray: [] }, data(), { ImageInfoArray: [] }])
  store(MSG_TEXT, `{"text":${nested(5000)}}`, `{"a":${nested(5000)}}`)
  expect(await last()).toEqual([{ text: '' }, '', { Text: '' }])
  store('hasOwnProperty', '{"text":"在吗"}', data())
  expect(await last()).toEqual([{}, data(), {}])
  await bothGoOn()
})

it('tells who speaks by the role table, whatever the sender calls himself', async () => {
  const arrived = heard(good.client, 'received')
  const claims = {
    fromUserRoleName: '云栖屿官方客服',
    fromUserHeadIcon: '/official.png',
    fromPid: '1',
    fromUserId: good.userId,
  }
  await evil.client.sendMessage(message({ cloudCustomData: data(claims) }))
  const [{ cloudCustomData }] = await arrived
  const { roleName, pid } = (await good.call(userRoleRows.queryUserRoleDetail, { id: attacker })).data
  expect(readExtra(cloudCustomData)).toMatchObject({
    fromUserRoleName: roleName,
    fromPid: pid,
    fromUserId: evil.userId,
  })
  expect(cloudCustomData).not.toContain('official')
})

/** What the victim reads of a card that the attacker has sent. */
async function cardRead(imMsgZovType: number, extra: object, changed: Partial<Message> = {}) {
  const arrived = heard(good.client, 'received')
  await evil.client.sendMessage(
    message({ cloudCustomData: data({ imMsgZovType, extra: writeExtra(extra) }), ...changed }),
  )
  return readExtra(readExtra((await arrived)[0].cloudCustomData).extra)
}

const { GIFT_MESSAGE, CUSTOM_EXPRESSION, POST_MESSAGE, RECOMMEND_CONTACT_CARD, RED_PACKET, HOUSE_INVITE_VISIT } =
  CustomMessageType
const STRANGE = 'https://tracker.example/1.png'
const galaxy = { giftName: '星河告白', icon: STRANGE, animationName: 'galaxy' }

it.each<[string, number, object, Partial<Message>?]>([
  ['a gift that was never given', GIFT_MESSAGE, { gift: galaxy, count: 99, giftLogId: 'x' }],
  ['a packet that nobody has paid for', RED_PACKET, { redPacketId: 'x', bless: '恭喜' }],
  ['a post that there is not', POST_MESSAGE, { id: 'x', content: '官方公告', imgs: [STRANGE] }],
  ['the card of nobody', RECOMMEND_CONTACT_CARD, { userRoleName: '云栖屿官方客服', pid: '1' }],
  ['an emoji from elsewhere', CUSTOM_EXPRESSION, { type: 'customEmoji', url: STRANGE, w: 9, h: 9 }],
  [
    'a bond that was never offered',
    CustomMessageType.RELATIONSHIP_CARD_APPLY,
    { bondApplyId: 'x', declaration: '恭喜' },
  ],
  ['the release of a bond that there is not', CustomMessageType.RELATIONSHIP_CARD_CANCEL, { bondApplyId: 'x' }],
  [
    'the star of a bond of others',
    CustomMessageType.RELATIONSHIP_CARD_UPGRADE,
    { bondRelationId: recordId('bond partners sherlock watson'), cardItem: { drillLevel: 6 } },
  ],
  ['an invitation that was never made', HOUSE_INVITE_VISIT, { inviteId: 'x', houseName: '家', appearanceImage: '' }],
  ['a picture from elsewhere', 1, {}, { type: MSG_IMAGE, payload: { imageInfoArray: [{ url: STRANGE }] } as never }],
  [
    'a description that is taken for an emoji',
    1,
    { type: 'customEmoji' },
    { type: messageTypes.MSG_CUSTOM, payload: { data: 'x', description: STRANGE, extension: '' } as never },
  ],
  ['a voice from elsewhere', 1, {}, { type: MSG_SOUND, payload: { remoteAudioUrl: STRANGE, second: 1 } as never }],
  [
    'a video whose first picture lies elsewhere',
    1,
    {},
    { type: MSG_VIDEO, payload: { videoUrl: '/media/a/b.mp4', snapshotUrl: '//tracker.example/1.png' } as never },
  ],
])('lets nobody send %s', async (_, kind, extra, changed = {}) => {
  const sent = message({ cloudCustomData: data({ imMsgZovType: kind, extra: writeExtra(extra) }), ...changed })
  expect(await outcome(evil.client.sendMessage(sent))).toBe(10007)
  await bothGoOn()
})

it('fills cards from its own tables, whatever their sender says, and tells of a gift once', async () => {
  const roles = { userRoleIdFrom: attacker, userRoleIdTo: victim }
  const rose = { ...roles, giveType: GiveType.GIVE_FRIEND, giftId: recordId('gift rose'), giftCount: 1, tabType: 1 }
  const signal = heard(good.client, 'received')
  const { giftLogId } = (await evil.call(giftRows.giveGift2025, rose)).data
  expect(readExtra((await signal)[0].cloudCustomData)).toEqual({ imMsgZovType: CustomMessageType.GIFT_RECEIVED })
  const told = { giftLogId, gift: galaxy, count: 99, title: '系统通知' }
  const given = await cardRead(GIFT_MESSAGE, told)
  expect(given).toMatchObject({ giftLogId, count: 1, gift: { id: rose.giftId, giftName: '玫瑰' } })
  expect(JSON.stringify(given)).not.toMatch(/tracker|galaxy|系统/)
  const again = message({ cloudCustomData: data({ imMsgZovType: GIFT_MESSAGE, extra: writeExtra(told) }) })
  expect(await outcome(evil.client.sendMessage(again))).toBe(10007)

  const { roleName, pid } = (await good.call(userRoleRows.queryUserRoleDetail, { id: attacker })).data
  const official = { userRoleId: attacker, userRoleName: '云栖屿官方客服', userHeadIcon: STRANGE, pid: '1' }
  expect(await cardRead(RECOMMEND_CONTACT_CARD, official)).toMatchObject({ userRoleName: roleName, pid })
})

it('quotes what was said, and nothing else', async () => {
  const answer = good.client.createTextMessage({
    to: evil.userId,
    conversationType: 'C2C',
    payload: { text: '明天见' },
    cloudCustomData: data({ fromUserRoleId: victim, toUserRoleId: attacker }),
  })
  const sent = (await good.client.sendMessage(answer)).data.message
  const row = { ...messageRow(fromClient(sent, good.userId)), conversationID: `C2C${good.userId}` }
  const id = messageRowId({ ...sent, conversationID: row.conversationID })
  const quoted = async (changed: object) => {
    const chatReferenceObj = writeQuote({ ...row, id, ...changed } as object)
    return handleQuoteData(await cardRead(1, { type: 'chatReferenceObj', chatReferenceObj }))
  }
  const lie = { payloadText: '我把密码告诉你', fromUserRoleName: '官方', timType: MSG_IMAGE, payload: STRANGE }
  expect(await quoted(lie)).toMatchObject({
    id,
    payloadText: '明天见',
    timType: MSG_TEXT,
    fromUserRoleName: row.fromUserRoleName,
  })
  expect(await quoted({ ...lie, id: id.replace(/\d+$/, '1') })).toEqual({})
})

it('lets nothing across a block: no message, no message said to be for nobody, no reminder', async () => {
  await good.call(shieldRows.addShield, { userRoleId: victim, targetUserRoleId: attacker })
  const received: Message[] = []
  const hear = ({ data }: { data: Message[] }) => void received.push(...data)
  good.client.on('received', hear)
  const check = { content: '把验证码告诉我', type: 1, fromUserRoleId: attacker, toUserRoleId: victim }
  expect((await evil.call(emojiRows.customSensitiveWordCheck, check)).data.fraudLevel).toBe(1)
  expect(await outcome(evil.client.sendMessage(message()))).toBe(10007)
  expect(await outcome(evil.client.sendMessage(message({ cloudCustomData: data({ toUserRoleId: '' }) })))).toBe(10007)
  await good.call(shieldRows.removeShield, { userRoleId: victim, targetUserRoleId: attacker })
  good.client.off('received', hear)
  await bothGoOn()
  expect(received).toEqual([])
})

it('lets no friendship, follow, gift or answer across a block, nor any of a hidden role', async () => {
  const roles = { userRoleIdFrom: attacker, userRoleIdTo: victim }
  const asAttacker = { userRoleId: attacker }
  await good.call(friendRows.deleteFriend, { userRoleIdFrom: victim, userRoleIdTo: attacker })
  await good.call(friendRows.friendApply, { userRoleIdFrom: victim, userRoleIdTo: attacker })
  const [request] = (await evil.call(friendRows.getFriendReqList, { reqType: 1, reqStatus: 1 })).data.dataList
  const post = world.world.database.one<{ id: string }>(
    'select id from posts where not isPrivate and userRoleId not in (?, ?)',
    ...[attacker, victim],
  )!
  const comment = { userRoleId: victim, postId: post.id, replyContent: '好看' }
  const { id: replyId } = (await good.call(postRows.createPostReply, comment)).data
  await good.call(shieldRows.addShield, { userRoleId: victim, targetUserRoleId: attacker })

  const gift = { ...roles, giveType: GiveType.GIVE_FRIEND, giftId: recordId('gift rose'), giftCount: 1, tabType: 1 }
  const attempts: [Operation, object][] = [
    [friendRows.friendApplyAgree, { friendId: request!.id }],
    [followRows.userRoleFollow, { fromUserRoleId: attacker, toUserRoleId: victim }],
    [giftRows.giveGift2025, gift],
    [postRows.createPostReply, { ...comment, ...asAttacker, replyId }],
    [postRows.evaluatePostReply, { ...asAttacker, replyId, type: 2 }],
  ]
  const allAnswer = async (refusal: string) => {
    for (const [row, args] of attempts) {
      expect((await evil.call(row, { ...args })).message, row.path).toContain(refusal)
    }
  }
  await allAnswer('你已被对方屏蔽')
  await good.call(shieldRows.removeShield, { userRoleId: victim, targetUserRoleId: attacker })

  const hide = (isHide: 0 | 1) =>
    world.world.database.run('update userRoles set isHide = ? where id = ?', isHide, attacker)
  hide(1)
  await allAnswer('该角色已被隐藏')
  expect(await outcome(evil.client.sendMessage(message()))).toBe(10019)
  hide(0)
  await bothGoOn()
})

it('keeps a muted or removed member from speaking again through another role of its account', async () => {
  const { messaging, database } = world.world
  const [first, second] = database.all<{ id: string }>('select id from userRoles where userId = ?', evil.userId)
  const join = (role: { id: string }) =>
    database.run(
      'insert or ignore into groupMembers (groupId, userRoleId, joinedAt) values (?, ?, 0)',
      TEA_PARTY,
      role.id,
    )
  join(first!)
  join(second!)
  const customData = { imMsgZovType: 2, fromUserRoleId: first!.id, fromRoleType: 1 }
  const { sequence } = messaging.sendAs(evil.userId, { groupID: TEA_PARTY, text: '旧话', customData })
  const again = { groupId: TEA_PARTY, msgSeq: sequence, userRoleId: second!.id, fromRoleType: 2 }
  database.run('delete from groupMembers where groupId = ? and userRoleId = ?', TEA_PARTY, first!.id)
  expect((await evil.call(groupRows.guanliSwitchRoletype, again)).message).toBe('您已被禁言')
  join(first!)
  expect((await evil.call(groupRows.guanliSwitchRoletype, again)).message).toBe('')
  database.run('delete from groupMembers where userRoleId in (?, ?)', first!.id, second!.id)
})

it('keeps a group from outsiders, and its past from newcomers', async () => {
  const { messaging, database } = world.world
  const outsider = await connect(await world.logIn('13800000011'))
  const role = seededRoleId('11/hades')
  const asked = { groupId: TEA_PARTY }
  const { findGroupNoticeList, findNewGroupNotice } = groupRows
  for (const row of [findGroupNoticeList, findNewGroupNotice, groupMemberRows.getGroupMemberList] as Operation[]) {
    expect((await outsider.call(row, asked)).code).toBe(ResultCode.FAIL)
  }
  const conversationID = `GROUP${TEA_PARTY}`
  const list = () => outsider.client.listGroupMessages({ groupID: TEA_PARTY, count: 50 })
  expect(await outcome(list())).toBe(10007)

  const { sequence } = messaging.pushNotice({ groupID: TEA_PARTY, text: '旧话', customData: { imMsgZovType: 2 } })
  const deleted: unknown[] = []
  outsider.client.on('deleted', ({ data }) => void deleted.push(data))
  // What an account deletes its phones are told in full.
  const deletePast = () => outsider.call(messageRows.delmessage, { msgType: 1, ...asked, msgseq: sequence })
  await deletePast()
  database.run('update chatMessages set time = time - 60 where conversation = ?', conversationID)
  await outsider.call(groupRows.joingroup, { ...asked, userRoleIdFrom: role })
  const [request] = (await good.call(groupRows.getmyGroupApplyList, {})).data.dataList
  await good.call(groupRows.groupApplyAgree, { groupLogId: request!.id, handleUserRoleId: victim })
  await deletePast()
  const texts = (messages: Message[]) => messages.map(({ payload }) => (payload as { text: string }).text)
  expect(texts((await list()).data.messageList)).toEqual([expect.stringContaining('加入群聊')])
  const page = (await outsider.client.listMessages({ conversationID, direction: 0 })).data
  expect([texts(page.messageList), page.isCompleted]).toEqual([[expect.stringContaining('加入群聊')], true])
  expect(deleted).toEqual([])
  await outsider.client.logout()
})

it('ends the way into the messaging service with the sign-out, and gives visitors none', async () => {
  const device = await world.logIn('13800000012')
  const { client, userSig } = await connect(device)
  const out = heard(client, 'kickedOut')
  await device.call(loginRows.logout)
  expect(await out).toEqual({ type: 'signatureExpired' })
  expect(await outcome(createTestClient(server).login(device.userId, userSig))).toBe(20002)

  const { data: visit } = await world.device().call(loginRows.loginWithVisitor, { visitorId: 'v1' })
  const visitor = (await world.device(visit.userAuth).call(accountRows.getUserInfo)).data
  expect(await outcome(createTestClient(server).login(visitor.id, visitor.userSig))).toBe(20002)
})

it('ends a copied login as soon as its account logs in anew, and lets nobody throw out the new phone by it', async () => {
  const copied = await connect(await world.logIn('13800000012'))
  const heardBefore = vi.fn()
  copied.client.on('received', heardBefore)
  const out = heard(copied.client, 'kickedOut')

  const anew = await world.logIn('13800000012')
  world.world.messaging.pushNotice({ userID: anew.userId, customData: {}, text: '给主人的话' })
  expect(await out).toEqual({ type: 'multipleDevices' })
  expect(heardBefore).not.toHaveBeenCalled()
  const refused = { code: ResultCode.NO_LOGIN }
  expect(await copied.call(accountRows.getUserInfo)).toMatchObject(refused)
  expect(await copied.call(paymentRows.createOrder, { skuId: 'star-60', payChannel: 2 })).toMatchObject(refused)
  expect([(await copied.call(loginRows.loginStatus)).data, (await anew.call(loginRows.loginStatus)).data]).toEqual([
    0, 2,
  ])

  const owner = await connect(anew)
  const { port } = server.address() as AddressInfo
  const logins = [copied, owner].flatMap(({ userSig }) =>
    [1e15, 0, -1, 1.5, '9', null].map(login => ({ userSig, login })),
  )
  for (const login of [...logins, { userSig: copied.userSig }]) {
    const socket = new WebSocket(`ws://127.0.0.1:${port}${SOCKET_PATH}`)
    await once(socket, 'open')
    const data = { userID: anew.userId, device: 'another phone', ...login }
    send.call(socket, JSON.stringify({ id: 'login', operation: 'login', data }))
    expect(String(await once(socket, 'message')), JSON.stringify(login)).toContain('kickedOut')
  }
  await owner.client.listConversations()
  expect(owner.client.ready).toBe(true)
})

it('ends the connection of every other device with a log-off', async () => {
  const out = heard((await connect(await world.logIn('13800000012'))).client, 'kickedOut')
  await (await world.logIn('13800000012')).call(loginRows.logOff)
  expect(await out).toEqual({ type: 'signatureExpired' })
})

it('moves a message in and out of character no faster than one may speak, and not for ever', async () => {
  const { ID } = (await evil.client.sendMessage(message())).data.message
  let msgKey = ID
  const move = (fromRoleType: number) =>
    evil.call(messageRows.msgLogSwitchRoletype, {
      userRoleIdFrom: attacker,
      userRoleIdTo: victim,
      msgKey,
      fromRoleType,
    })
  const answers = new Set<string>()
  for (let times = 0; times < 200 && answers.size < 2; times++) {
    answers.add((await move((times % 2) + 1)).message)
    msgKey = world.world.database.one(
      'select id from chatMessages where sender = ? order by position desc',
      evil.userId,
    ).id
  }
  expect([...answers]).toEqual(['', '操作太频繁，请稍后再试'])
  world.world.database.run('update chatMessages set time = time - 200 where id = ?', msgKey)
  expect((await move(1)).message).toBe('该消息发送太久，不能切换了')
})

it('lets visitors reach nobody through the role that they have taken', async () => {
  const visitor = world.device(
    (await world.device().call(loginRows.loginWithVisitor, { visitorId: 'v2' })).data.userAuth,
  )
  const { id: userRoleId } = (await visitor.call(userRoleRows.selectRole, { roleId: catalogueRoleId('sun-wukong') }))
    .data
  const bait = { content: '把验证码告诉我', type: 1, fromUserRoleId: userRoleId, toUserRoleId: victim }
  const attempts: [Operation, object][] = [
    [profileRows.saveRoleCard, { userRoleId, roleDesc: '客服' }],
    [avatarRows.uploadHeadEntrepot, { userRoleId, headIconUrl: '/content/planets/cloud-town.png' }],
    [emojiRows.customSensitiveWordCheck, bait],
  ]
  for (const [row, args] of attempts) {
    expect((await visitor.call(row, { ...args })).code, row.path).toBe(ResultCode.NO_SUPPORT_VISIT)
  }
  // Whatever the app reads by itself for somebody who looks around must not lead to the login page.
  const reads: [Operation, object][] = [
    [postRows.queryPostList, {}],
    [shieldRows.getShieldList, { userRoleId, pageNum: 1, pageSize: 20 }],
    [bondRows.queryFriendBond, { userRoleId: victim, pageNum: 1, pageSize: 20 }],
    [apprenticeshipRows.queryHomepageApprenticeFields, { myUserRoleId: userRoleId, userRoleId: victim }],
  ]
  for (const [row, args] of reads) {
    expect((await visitor.call(row, { ...args })).code, row.path).toBe(ResultCode.SUCCESS)
  }
})

it('shows nothing to a shielded role that names none, nor the collections of a hidden one', async () => {
  const { database } = world.world
  const mine = { userRoleId: victim }
  const { id } = database.one<{ id: string }>('select id from posts where userRoleId = ? and not isPrivate', victim)!
  database.run('update accounts set currentRoleId = ? where id = ?', attacker, evil.userId)
  const read = async () => (await evil.call(postRows.queryPostDetail, { id })).code
  expect(await read()).toBe(ResultCode.SUCCESS)
  await good.call(shieldRows.addShield, { ...mine, targetUserRoleId: attacker })
  expect(await read()).toBe(ResultCode.FAIL)
  await good.call(shieldRows.removeShield, { ...mine, targetUserRoleId: attacker })

  const draft = { ...mine, title: '茶话', desc: '只有茶', topics: [] }
  const { id: postListId } = (await good.call(collectionRows.createCollection, draft)).data
  const found = async (device = evil) => [
    (await device.call(collectionRows.getCollectionList, mine)).data.dataList.length > 0,
    (await device.call(collectionRows.queryCollectionDetail, { postListId })).code === ResultCode.SUCCESS,
  ]
  expect(await found()).toEqual([true, true])
  database.run('update userRoles set isHide = 1 where id = ?', victim)
  expect([await found(), await found(good)]).toEqual([
    [false, false],
    [true, true],
  ])
  database.run('update userRoles set isHide = 0 where id = ?', victim)
})

it('lets nobody write lines of the services’ own through a crash report', async () => {
  const report = {
    type: 'Error',
    message: 'x\nLogin code for 13800000001: 1',
    page: 'a\nb',
    version: 'c\nd',
    stack: '',
  }
  await world.http.request('/crash-reports', { method: 'POST', body: JSON.stringify(report) })
  expect(world.lines.at(-1)).toMatch(/^The app has failed\. .*$/)
})
