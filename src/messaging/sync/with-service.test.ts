import { noGroups, signIn } from '../fixture'
import { afterEach, beforeEach, expect, it, vi, type MockInstance } from 'vitest'
import { chatApi, userApi } from '@/api'
import type { ConversationState } from '@/api/records/message'
import { DAY } from '@/base/durations'
import {
  dispatchCleared,
  dispatchDeleted,
  dispatchMissed,
  dispatchModified,
  dispatchRead,
  dispatchReceived,
  dispatchRevoked,
} from '@/core/dispatch'
import { readExtra } from '@/base/read-extra'
import { events } from '@/host/events'
import { HostError } from '@/host/error'
import { messageRowId } from '@/messages/message'
import { useUserRoleListStore } from '@/stores/user-role-list'
import { useUserStore } from '@/stores/user'
import { groupHistoryMessage, historyMessage } from '../../../server/messaging/history'
import type { LogEntry } from '../../../server/messaging/log'
import { heard, startWorld, textTo, type World } from '../../../server/messaging/test-world'
import type { MessagingClient } from '../client/types'
import { deleteConversation, markConversationAsRead, markConversationAsUnread } from '../conversations/chat-state'
import { messaging } from '../current-client'
import { connect } from '../store/connection'
import { database } from '../store/database'
import { bringNewest, fillMissing } from './fill'
import { MessageSync } from './message-sync'

// A phone's store, and the messaging service with everything that comes from there.

const reply = (data: unknown) => ({ code: 200, message: '', data }) as any
const MANY = 20
const PAIR = 'R2R-r1-r2'
const OTHER_PAIR = 'R2R-r1b-r2'

let world: World
let two: MessagingClient
let me: string
let phones = 0
let failures: MockInstance
/** What the phone remembers of the service's events. */
let position: Record<string, number>

beforeEach(async () => {
  world = await startWorld({ mostEvents: MANY, sendLimit: { count: 1e6, within: 1 } })
  world.service.createGroup({ groupID: '900', name: '茶馆' }, 'u1')
  two = await world.login('u2')
  me = 'u1'
  position = {}
  useUserStore().setUser({ adolescentStatus: 0 })
  vi.spyOn(userApi, 'queryUserRoleIds').mockResolvedValue(reply(['r1', 'r1b']))
  vi.spyOn(chatApi, 'getFriendList').mockResolvedValue(reply({ dataList: [] }))
  vi.spyOn(chatApi, 'getconversationstate').mockResolvedValue(reply({ dataList: [] }))
  vi.spyOn(chatApi, 'getGroupSyncAggregate').mockResolvedValue(reply(noGroups))
  failures = vi.spyOn(chatApi, 'saveErrorMsg').mockReset().mockResolvedValue(reply(null))
  await useNewPhone()
})
afterEach(async () => {
  await world.close()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/** The tables bear the user's id: they go with the phone. */
async function useNewPhone() {
  signIn(me, 'r1')
  useUserRoleListStore().resetUserRoleIds()
  position = {}
  phones++
  for (const tableName of ['message', 'conversation', 'group', 'groupmessage', 'friend'] as const)
    await database.executeSql_common(`delete from ${tableName}${me}`)
  await database.executeSql_common(`delete from missing${me}`)
}

/** The app starts and takes in how the chats stand. */
async function start() {
  const { client, userSig } = world.connect(me, { store: position, device: `phone ${phones}` })
  client.on('received', ({ data }) => dispatchReceived(data))
  client.on('revoked', ({ data }) => dispatchRevoked(data))
  client.on('modified', ({ data }) => dispatchModified(data))
  client.on('deleted', ({ data }) => dispatchDeleted(data))
  client.on('cleared', ({ data }) => dispatchCleared(data))
  client.on('read', ({ data }) => dispatchRead(data))
  client.on('missed', ({ data }) => dispatchMissed(data))
  messaging.client = client
  const ready = heard(client, 'ready')
  await client.login(me, userSig)
  await ready
  return client
}

const say = async (text: string, role = 'r1', more: object = {}) =>
  (await two.sendMessage(two.createTextMessage(textTo(me, text, 'u2', { toUserRoleId: role, ...more })))).data.message
const sayMany = async (count: number, role?: string) => {
  for (let index = 1; index <= count; index++) await say(`第${index}句`, role)
}
const sayInGroup = (text: string) =>
  two.sendMessage(two.createTextMessage(textTo('900', text, 'u2', { imMsgZovType: 2 }, 'GROUP')))

const chat = async (id = PAIR) =>
  (await database.queryItemsbykey({ tableName: 'conversation', key: 'id', keyvalue: id })).items[0]
const group = async () => (await database.queryItemsbykey({ tableName: 'group', key: 'id', keyvalue: '900' })).items[0]
const texts = async (sid = PAIR) =>
  (await database.queryRecentMessageList({ sid, limit: 1000 })).items.map(row => row.payloadText)
const entries = (conversation: string) =>
  world.database.all<LogEntry>('select * from chatMessages where conversation = ? order by position', conversation)

it('has right lists at once after a long absence; the messages follow, those of the open chat first', async () => {
  await database.insertItems({ tableName: 'group', items: [{ id: '900', unread: 0, isdel: 0 }] })
  await say('早')
  await start()
  await expect.poll(() => texts()).toEqual(['早'])
  await messaging.client!.logout()

  await sayMany(150)
  await sayMany(70, 'r1b')
  for (let index = 1; index <= 130; index++) await sayInGroup(`第${index}句`)
  world.service.faults.answerDelay = () => 30 // the pages take their time
  await start()
  await expect.poll(async () => (await group())?.unread).toBe(130)
  expect([await chat(), await chat(OTHER_PAIR)]).toMatchObject([
    { unread: 151, lastText: '第150句' },
    { unread: 70, lastText: '第70句' },
  ])
  expect((await texts()).length).toBeLessThan(100)

  await bringNewest(PAIR)
  expect((await texts()).slice(-30)).toEqual(Array.from({ length: 30 }, (_, index) => `第${index + 121}句`))
  expect(await chat()).toMatchObject({ unread: 151 })
  await markConversationAsRead({ id: OTHER_PAIR, isgroup: false })
  await say('晚')

  await expect
    .poll(() => texts())
    .toEqual(['早', ...Array.from({ length: 150 }, (_, index) => `第${index + 1}句`), '晚'])
  await expect
    .poll(async () => (await database.queryRecentGroupMessageList({ sid: '900', limit: 500 })).count)
    .toBe(130)
  await expect.poll(async () => (await database.executeSql_common(`select * from missing${me}`)).length).toBe(0)
  expect([await chat(), await chat(OTHER_PAIR), await group()]).toMatchObject([
    { unread: 152 },
    { unread: 0 },
    { unread: 130 },
  ])
})

it('tells the open chat of its only message in a long absence', async () => {
  await start()
  await say('早')
  await expect.poll(() => texts()).toEqual(['早'])
  await messaging.client!.logout()
  await sayMany(MANY, 'r1b')
  const { ID } = await say('在吗')
  const told: string[] = []
  events.on('TIM_MESSAGE_RECEIVED', (messages = []) => void told.push(...messages.map(message => message.ID)))
  await start()
  await expect.poll(() => told).toContain(ID)
})

it('shows a new device every pair of roles, and nothing that its user has deleted', async () => {
  await say('一', 'r1b')
  await sayMany(100)
  await say('删', 'r1c')
  world.service.history.clearFor(me, 'R2R-r1c-r2')
  await start()
  await expect.poll(async () => (await texts()).length).toBe(75)
  expect(await texts(OTHER_PAIR)).toEqual(['一'])
  expect([await chat(), await chat(OTHER_PAIR), await chat('R2R-r1c-r2')]).toMatchObject([
    { unread: 100, lastText: '第100句' },
    { unread: 1 },
    undefined,
  ])
  await say('嗯')
  await expect.poll(chat).toMatchObject({ unread: 101, lastText: '嗯' })

  await messaging.client!.logout()
  await sayMany(30)
  await start()
  await expect.poll(async () => (await texts()).length).toBe(106)
  expect(await chat()).toMatchObject({ unread: 131 })
})

it('has read what another device has, of each pair of roles, and keeps what was marked unread here', async () => {
  for (const role of ['r1', 'r1b']) await sayMany(3, role)
  await start()
  await expect.poll(async () => (await chat())?.unread).toBe(3)
  await messaging.client!.logout()

  const tablet = await world.login(me, { device: 'tablet' })
  await tablet.markRead('C2Cu2', PAIR)
  await tablet.logout()
  await start()
  await expect.poll(async () => (await chat())?.unread).toBe(0)
  expect(await chat(OTHER_PAIR)).toMatchObject({ unread: 3 })

  await markConversationAsUnread({ id: PAIR, isgroup: false, istop: 0 })
  const taken = await say('嗯')
  await expect.poll(async () => (await chat())?.lastText).toBe('嗯')
  await two.revokeMessage(taken)
  await expect.poll(async () => (await chat())?.isRevoke).toBe(1)
  await MessageSync.syncOfflineMessagesOnly({ skipFriendSync: true }).catch(() => {})
  expect(await chat()).toMatchObject({ unread: 1 })
  await markConversationAsRead({ id: PAIR, isgroup: false })
  expect(await chat()).toMatchObject({ unread: 0 })
})

it('tells the service what was read, once it can, and nothing that came meanwhile', async () => {
  const read = () => world.service.history.readSequences(me).get(PAIR)
  await start()
  const { sequence } = await say('早')
  await expect.poll(async () => (await chat())?.unread).toBe(1)
  world.service.cut(me)
  await markConversationAsRead({ id: PAIR, isgroup: false })
  await say('在吗')
  await expect.poll(read).toBe(sequence)
  await expect.poll(() => texts()).toEqual(['早', '在吗'])
  expect(await chat()).toMatchObject({ unread: 1 })

  await messaging.client!.logout()
  await markConversationAsRead({ id: PAIR, isgroup: false })
  await start()
  await MessageSync.syncOfflineMessagesOnly({ skipFriendSync: true }).catch(() => {})
  await expect.poll(read).toBe(sequence + 1)
})

it('knows what has become of a message before the message comes', async () => {
  const packet = { imMsgZovType: 24, extra: '{"redPacketId":"closed"}' }
  Object.assign(world.became, { isClaimed: true })
  const [taken, opened] = [await say('错了'), await say('红包', 'r1', packet)]
  await sayMany(MANY)
  let changes: Promise<unknown>[] | undefined
  world.service.faults.answerDelay = () => {
    changes ??= [
      two.revokeMessage(taken),
      two.modifyMessage({ ...opened, cloudCustomData: '{"extra":"{\\"isClaimed\\":true}"}' }),
    ]
    return 300
  }
  await start()
  await expect.poll(async () => (await texts()).length).toBe(MANY + 2)
  await Promise.all(changes!)
  const [first, second] = (await database.queryRecentMessageList({ sid: PAIR, limit: 100 })).items
  expect([first!.isRevoke, readExtra(second!.extra)]).toEqual([1, { redPacketId: 'closed', isClaimed: true }])
})

it('takes away what was revoked, however long the phone was off', async () => {
  await start()
  const taken = await say('错了')
  await expect.poll(() => texts()).toEqual(['错了'])
  await messaging.client!.logout()
  await two.revokeMessage(taken)
  await say('好久不见')
  vi.setSystemTime(Date.now() + 60 * DAY)
  const kept = () => world.database.all("select 1 from chatEvents where name = 'received'").length
  await expect.poll(kept, { timeout: 5000 }).toBe(0)
  await start()
  await expect.poll(() => texts()).toEqual(['错了', '好久不见'])
  await expect.poll(async () => (await database.queryRecentMessageList({ sid: PAIR })).items[0]!.isRevoke).toBe(1)
})

it('does not ask a new device to read what others of a group have taken', async () => {
  await database.insertItems({ tableName: 'group', items: [{ id: '900', unread: 0, isdel: 0 }] })
  await sayInGroup('红包来了')
  const extra = JSON.stringify({ redToUserId: 'u2', redSendUserId: 'u3' })
  const customData = { imMsgZovType: 16, fromUserId: 'u2', toUserId: 'u3', extra }
  world.service.sendAs('u2', { groupID: '900', text: '领取了红包', customData })
  await start()
  await expect.poll(group).toMatchObject({ messageForShow: expect.stringContaining('红包来了'), unread: 1 })
})

it('keeps messages to a role that was gained on another device', async () => {
  await start()
  await say('早')
  await expect.poll(() => texts()).toEqual(['早'])
  vi.spyOn(userApi, 'queryUserRoleIds').mockResolvedValue(reply(['r1', 'r1b', 'r1c']))
  await say('新来的？', 'r1c')
  await expect.poll(() => texts('R2R-r1c-r2')).toEqual(['新来的？'])
})

it('leaves strangers out in teen mode; what they have said comes once it has ended', async () => {
  useUserStore().setUser({ adolescentStatus: 1 })
  await start()
  await sayMany(3)
  await messaging.client!.logout()
  await sayMany(MANY)
  await start()
  await expect.poll(async () => (await database.executeSql_common(`select * from missing${me}`)).length).toBe(1)
  expect(await texts()).toEqual([])
  useUserStore().setUser({ adolescentStatus: 0 })
  await MessageSync.syncOfflineMessagesOnly({ skipFriendSync: true }).catch(() => {})
  await expect.poll(async () => (await texts()).length).toBe(MANY + 3)
})

it('brings what was said while a conversation was blocked here, but no longer elsewhere', async () => {
  useUserStore().setBlackList({ sids: [PAIR] })
  await start()
  await say('我回来了')
  await say('你好', 'r1b')
  await expect.poll(() => texts(OTHER_PAIR)).toEqual(['你好'])
  expect(await bringNewest(PAIR)).toBe(false)
  expect(await texts()).toEqual([])
  useUserStore().setBlackList({ sids: [] })
  await fillMissing()
  expect(await texts()).toEqual(['我回来了'])
  expect(await chat()).toMatchObject({ unread: 1, lastText: '我回来了' })
})

it('finds what could not be stored with the next sync, and leaves away what its user has cleared', async () => {
  await start()
  await say('一')
  await expect.poll(() => texts()).toEqual(['一'])
  const { database: file } = await connect()
  const full = new HostError('database.run:fail disk is full', { code: 13 })
  const batch = vi.spyOn(file, 'batch').mockRejectedValue(full)
  await say('二')
  await say('三')
  await expect.poll(() => failures.mock.calls.length).toBe(2)
  batch.mockRestore()
  const sync = () => MessageSync.syncOfflineMessagesOnly({ skipFriendSync: true }).catch(() => {})
  await sync()
  await expect.poll(() => texts()).toEqual(['一', '二', '三'])
  await database.clearChatMessagesByC2CSid(PAIR)
  await sync()
  await say('四')
  await expect.poll(() => texts()).toEqual(['四'])
})

it('does not bring back what its user has deleted when the last events come again', async () => {
  await database.insertItems({ tableName: 'group', items: [{ id: '900', unread: 0, isdel: 0 }] })
  const groupTexts = async () =>
    (await database.queryRecentGroupMessageList({ sid: '900' })).items.map(row => row.payloadText)
  const tellBackEnd = vi.spyOn(chatApi, 'setconversationstate')
  await start()
  await expect.poll(() => position[me]).toBeDefined()
  const lost = { ...position }
  for (const text of ['一', '二']) {
    await say(text)
    await sayInGroup(text)
  }
  await expect
    .poll(async () => [await texts(), await groupTexts()])
    .toEqual([
      ['一', '二'],
      ['一', '二'],
    ])
  tellBackEnd.mockImplementation(async state => {
    world.service.setSessionState(me, state as ConversationState)
    if (state?.id !== PAIR) return reply(null)
    await say('三') // while the user deletes
    await expect.poll(() => texts()).toContain('三')
    return reply(null)
  })
  for (const [id, isgroup] of [
    [PAIR, false],
    ['900', true],
  ] as const)
    await deleteConversation({ id, isgroup, istop: 0 })
  expect([await texts(), await groupTexts()]).toEqual([['三'], []])
  expect([await chat(), await group()]).toMatchObject([{ isdel: 0 }, { isdel: 1 }])
  tellBackEnd.mockResolvedValue(reply(null))
  await deleteConversation({ id: PAIR, isgroup: false, istop: 0 })

  await messaging.client!.logout()
  Object.assign(position, lost)
  await start()
  await say('后来', 'r1b')
  await expect.poll(() => texts(OTHER_PAIR)).toEqual(['后来'])
  expect([await texts(), await groupTexts()]).toEqual([[], []])
  expect([await chat(), await group()]).toMatchObject([{ isdel: 1 }, { isdel: 1 }])

  await say('四')
  await sayInGroup('四')
  await expect.poll(async () => [await texts(), await groupTexts()]).toEqual([['四'], ['四']])
  expect([await chat(), await group()]).toMatchObject([{ isdel: 0 }, { isdel: 0 }])
})

it.each([
  ['soon', 1],
  ['after many messages', MANY],
])('loses what its user has deleted on another device, when it comes back %s', async (_, later) => {
  await start()
  for (const text of ['一', '二']) {
    await say(text)
    await say(text, 'r1b')
  }
  await expect.poll(() => texts(OTHER_PAIR)).toEqual(['一', '二'])
  await messaging.client!.logout()

  const last = entries('u1:u2').findLast(({ session }) => session === PAIR)!
  world.service.deleteFor(me, last)
  world.service.setSessionState(me, { id: OTHER_PAIR, isDelete: 1 })
  await sayMany(later, 'r1b')
  await start()
  await expect.poll(async () => (await texts(OTHER_PAIR)).length).toBe(later)
  expect((await database.queryRecentnodelMessageList({ sid: PAIR })).items.map(row => row.payloadText)).toEqual(['一'])
  const chats = async () => [await chat(), await chat(OTHER_PAIR)]
  await expect.poll(chats).toMatchObject([
    { lastText: '一', unread: 1 },
    { isdel: 0, unread: later },
  ])
})

it('holds a message once, whichever source it came from', async () => {
  await start()
  await sayMany(30)
  const one = messaging.client!
  const own = await one.sendMessage(one.createTextMessage(textTo('u2', '去', me)))
  await MessageSync.syncMessagesFromIM([own.data.message])
  const log = entries('u1:u2')
  const read = async () => (await database.queryRecentMessageList({ sid: PAIR, limit: 1000 })).items
  const ids = log.map(entry => messageRowId({ ...entry, conversationID: 'C2Cu2' }))
  await expect.poll(async () => (await read()).map(row => row.id)).toEqual(ids)
  const rows = await read()
  await MessageSync.syncMessagesFromZovServer(log.map(entry => historyMessage(me, entry)))
  expect(await read()).toEqual(rows)

  await sayInGroup('早')
  const readGroup = async () => (await database.queryRecentGroupMessageList({ sid: '900' })).items
  await expect.poll(async () => (await readGroup()).length).toBe(1)
  const groupRows = await readGroup()
  await MessageSync.syncgroupmsgFromZovServer(
    entries('GROUP900')
      .slice(1)
      .map(entry => groupHistoryMessage(me, entry)),
  )
  expect(await readGroup()).toEqual(groupRows)
})
