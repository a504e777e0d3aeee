import { useNewUser } from '../fixture'
import { beforeEach, expect, it, vi } from 'vitest'
import { chatApi } from '@/api'
import { session } from '@/api/session'
import { CustomMessageType as Kind, HelloSource } from '@/base/enums'
import { events } from '@/host/events'
import * as notices from '@/host/notices'
import { database } from '../store/database'
import { unreadSteps } from '../store/unread'
import { tablesOf } from '../store/user-tables'
import { chatLabel, inListOrder, nameOwnRoles, readChatList, type Chat } from './chat-list'
import {
  deleteConversation,
  markConversationAsRead,
  markConversationAsUnread,
  markReadOnLeave,
  togglePinConversation,
} from './chat-state'
import { readGreetings } from './greetings'

useNewUser()
vi.spyOn(notices, 'toast').mockReturnValue() // it would leave the screen when there is none any more
const tellBackEnd = vi.spyOn(chatApi, 'setconversationstate')
beforeEach(() => void tellBackEnd.mockReset().mockResolvedValue({ code: 200, message: '', data: null }))

const conversation = { conversationID: 'C2Cpeer', meUserRoleId: 'mine', friendRelationStatus: 0, isdel: 0, istop: 0 }
const addConversations = (items: object[]) =>
  database.insertItems({ tableName: 'conversation', items: items.map(item => ({ ...conversation, ...item })) })
const addFriends = (count: number) =>
  database.insertItems({
    tableName: 'friend',
    items: Array.from({ length: count }, (_, n) => ({
      id: `f${n}`,
      userRoleIdA: 'mine',
      userRoleIdB: `friend${n}`,
      roleNameBRemark: n ? '' : '阿福',
    })),
  })
const addMessages = (...times: number[]) =>
  database.insertItems({
    tableName: 'message',
    items: times.map(time => ({ id: `m${time}`, roleSessionId: 'chat', msgFrom: 'peer', time, isRead: 0, isdel: 0 })),
  })
const chat = { id: 'chat', isgroup: false, istop: 0 }
const stored = async (id = 'chat') =>
  (await database.queryItemsbykey({ tableName: 'conversation', key: 'id', keyvalue: id })).items[0]

it.each([
  [5, ['group', 'friend', 'stranger']],
  [6, ['group', 'friend']],
])('with %i friends it lists %j', async (friends, ids) => {
  await addFriends(friends)
  await addConversations([
    { id: 'friend', peerUserRoleId: 'friend0', friendRelationStatus: 1, lastTime: 2 },
    { id: 'stranger', lastTime: 1 },
    { id: 'deleted', friendRelationStatus: 1, isdel: 1 },
    { id: 'system', conversationID: 'C2Cadministrator' },
  ])
  const group = { isdel: 0, lastTime: '3' }
  await database.insertItems({
    tableName: 'group',
    items: [
      { ...group, id: 'group' },
      { ...group, id: 'left', isdel: 1 },
    ],
  })
  const list = inListOrder(await readChatList())
  expect(list.map(({ id }) => id)).toEqual(ids)
  expect(list[1]).toMatchObject({ remark: '阿福' })
  expect((await readChatList(['friend', 'deleted'])).map(({ id }) => id)).toEqual(['friend'])
})

it('keeps rows of one second in their places, notices below the chats', () => {
  const rows = ['R2R-1-2', 'R2R-1-3', 'info_type_group'].map(id => ({ id, isTop: false, time: 7 }))
  expect(inListOrder(rows.toReversed())).toEqual(rows)
})

it('names the own role where two of them know one friend, as long as both do', () => {
  const rows = [
    ['悟空', 'daiyu'],
    ['悟净', 'daiyu'],
    ['悟空', 'bajie'],
  ].map(([meUserRoleName, peerUserRoleId]) => ({ isgroup: false, meUserRoleName, peerUserRoleId }) as Chat)
  const named = nameOwnRoles(rows)
  const ownRoles = (chats: Chat[]) => chats.map(chat => !chat.isgroup && chat.ownRole)
  expect(ownRoles(named)).toEqual(['悟空', '悟净', undefined])
  expect(ownRoles(nameOwnRoles(named.slice(1)))).toEqual([undefined, undefined])
})

it('tells which own role was greeted where somebody has greeted two', async () => {
  const greeting = { peerUserRoleId: 'stranger', helloSource: HelloSource.KUOLIE, lastText: '你好' }
  await addConversations([
    { ...greeting, id: 'one', meUserRoleName: '悟空', lastTime: 3 },
    { ...greeting, id: 'other', meUserRoleName: '悟净', lastTime: 2 },
    { ...greeting, id: 'another', meUserRoleName: '悟空', peerUserRoleId: 'second', lastTime: 1 },
  ])
  const greetings = await readGreetings(HelloSource.KUOLIE)
  expect(greetings.map(({ ownRole }) => ownRole)).toEqual(['悟空', '悟净', undefined])
})

it.each([
  ['a gift', 1, [[Kind.GIFT_MESSAGE, 11]], '[有新礼物]'],
  ['a gift in what was marked read', 0, [[Kind.GIFT_MESSAGE, 11]], ''],
  ['a gift seen before', 1, [[Kind.GIFT_MESSAGE, 10]], ''],
  ['an application', 0, [[Kind.RELATIONSHIP_CARD_APPLY, 11]], '[羁绊申请]'],
  ['an application seen before', 1, [[Kind.APPRENTICE_CARD_APPLY, 9]], ''],
  ['a seen dress-up gift that waits still', 0, [[Kind.APPEARANCE_GIFT_MESSAGE, 1]], '[外观礼物]'],
  [
    'a red packet before all others',
    3,
    [
      [Kind.GIFT_MESSAGE, 12],
      [Kind.APPRENTICE_CARD_APPLY, 12],
      [Kind.RED_PACKET, 1],
    ],
    '[有新红包]',
  ],
] as const)('labels %s', (_, unread, messages, label) =>
  expect(
    chatLabel(
      { lastReadTime: 10, unread },
      messages.map(([kind, time]) => ({ imMsgZovType: String(kind), time })),
    ),
  ).toBe(label),
)

it('keeps messages read that were marked so when another one comes', async () => {
  await addConversations([{ id: 'chat', unread: 2, lastTime: 7 }])
  await addMessages(5, 7)
  await markConversationAsRead(chat)
  expect(await stored()).toMatchObject({ unread: 0, lastReadTime: 7 })
  await addMessages(8)
  expect(await database.queryMessageUnreadCount({ id: 'chat' })).toBe(1)
})

const addFrom = (roleSessionId: string, ...sequences: number[]) =>
  database.insertItems({
    tableName: 'message',
    items: sequences.map(n => ({
      id: `${roleSessionId}${n}`,
      roleSessionId,
      msgFrom: 'peer',
      flow: 'in',
      time: n,
      sequence: `${n}`,
      isRead: 0,
      isdel: 0,
    })),
  })
const unreadMessages = () => database.queryItemsbykey({ tableName: 'message', key: 'isRead', keyvalue: 0 })
const ofLongAbsence = Array.from({ length: 350 }, (_, n) => n + 1)

it('marks what has gathered in a long absence read at once, and nothing that comes meanwhile', async () => {
  await addConversations([{ id: 'chat', lastTime: 350, unread: 350 }])
  await addFrom('chat', ...ofLongAbsence)
  await markConversationAsRead(chat)
  expect(await stored()).toMatchObject({ unread: 0 })
  await addFrom('chat', 351)
  const tables = tablesOf(session.userId())
  await tables.batch(unreadSteps(tables, 'conversation', ['chat'], { piece: true }))
  expect(await stored()).toMatchObject({ unread: 1 })
  await vi.waitFor(async () => expect((await unreadMessages()).items).toMatchObject([{ id: 'chat351' }]))
})

it('marks no message of another chat read that takes the place of a deleted one', async () => {
  await addConversations([{ id: 'chat', lastTime: 350, unread: 350 }, { id: 'other' }])
  await addFrom('chat', ...ofLongAbsence)
  await database.markChatRead('chat')
  await Promise.all([database.clearChatMessagesByC2CSid('chat', 350), addFrom('other', ...ofLongAbsence)])
  for (let piece = 0; piece < 10; piece++) await unreadMessages() // the marking goes on between them
  expect((await unreadMessages()).count).toBe(350)
})

it('marks the newest message unread; a greeting also without one', async () => {
  await addConversations([{ id: 'chat', unread: 0, lastReadTime: 7 }])
  const friend = { ...chat, friendRelationStatus: 1 }
  expect(await markConversationAsUnread(friend)).toBe(false)
  expect(await stored()).toMatchObject({ unread: 0, lastReadTime: 7 })
  expect(await markConversationAsUnread(chat)).toBe(true)
  expect(await stored()).toMatchObject({ unread: 1 })
  await addMessages(5, 7)
  expect(await markConversationAsUnread(friend)).toBe(true)
  expect(await stored()).toMatchObject({ unread: 1, lastReadTime: 5 })
})

it('pins and deletes only what the back end has taken over', async () => {
  await addConversations([{ id: 'chat', lastTime: 7 }])
  await addMessages(7)
  tellBackEnd.mockRejectedValue({ code: 1001, message: '', data: null })
  expect(await togglePinConversation(chat, true)).toBe(false)
  expect(await deleteConversation(chat)).toBe(false)
  expect(await stored()).toMatchObject({ istop: 0, isdel: 0 })
  expect((await database.queryRecentMessageList({ sid: 'chat' })).count).toBe(1)

  tellBackEnd.mockResolvedValue({ code: 200, message: '', data: null })
  expect(await togglePinConversation(chat, true)).toBe(true)
  expect(await deleteConversation({ ...chat, istop: 1 })).toBe(true)
  expect(tellBackEnd).toHaveBeenLastCalledWith({ id: 'chat', isPinned: 1, isDelete: 1 })
  expect(await stored()).toMatchObject({ istop: 1, isdel: 1 })
  expect((await database.queryRecentMessageList({ sid: 'chat' })).count).toBe(0)

  tellBackEnd.mockClear().mockRejectedValueOnce({ code: 504, message: '' })
  const pinned = togglePinConversation(chat, true)
  await vi.waitFor(() => expect(tellBackEnd).toHaveBeenCalled())
  expect([await deleteConversation(chat), await pinned, tellBackEnd.mock.calls.length]).toEqual([true, false, 2])
})

it('marks a left group read, unless its page has done so', async () => {
  const groups = ['marked', 'unmarked', 'failed']
  await database.insertItems({ tableName: 'group', items: groups.map(id => ({ id, unread: 3, lastTime: '9' })) })
  const told: unknown[] = []
  events.on('TIM_CONVERSATION_LIST_UPDATED', change => void told.push(...(change?.groupIds ?? [])))
  markReadOnLeave()
  const leave = { isGroup: true }
  events.emit('chatDetailLeave', { ...leave, sid: 'marked', readStatePromise: Promise.resolve(true) })
  events.emit('chatDetailLeave', { ...leave, sid: 'unmarked' })
  events.emit('chatDetailLeave', { ...leave, sid: 'failed', readStatePromise: Promise.reject(new Error('closed')) })
  await expect.poll(() => told.toSorted()).toEqual(groups.toSorted())
  const { items } = await database.queryItems({ tableName: 'group' })
  expect(Object.fromEntries(items.map(({ id, unread }) => [id, unread]))).toEqual({ marked: 3, unmarked: 0, failed: 0 })
})
