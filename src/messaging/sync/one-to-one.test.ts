import { signIn, useNewUser } from '../fixture'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { chatApi, userApi } from '@/api'
import { HostError } from '@/host/error'
import { storage } from '@/host/storage'
import { useUserRoleListStore } from '@/stores/user-role-list'
import { useUserStore } from '@/stores/user'
import type { Message, MessagingClient } from '../client/types'
import { togglePinConversation } from '../conversations/chat-state'
import { messaging } from '../current-client'
import { connect } from '../store/connection'
import { database } from '../store/database'
import { MessageSync } from './message-sync'

const reply = (data: unknown) => ({ code: 200, message: '', data }) as any
const user = useNewUser()

/** What the messaging service holds, by conversation, oldest first. */
let log: Record<string, Message[]>
let unread: Record<string, number>
const listMessages = vi.fn<MessagingClient['listMessages']>()

const chat = (sequence: number, more: Partial<Message> & { meta?: object } = {}): Message => {
  const { meta, ...rest } = more
  const flow = rest.flow ?? 'in'
  return {
    ...{ ID: `id${sequence}`, conversationID: 'C2Cpeer', conversationType: 'C2C', status: 'success' },
    ...{ type: 'TIMTextElem', payload: { text: `第${sequence}句` }, isRevoked: false, fromServer: false },
    ...{ flow, sequence, random: sequence * 7, time: 1000 + sequence },
    ...(flow === 'in' ? { from: 'peer', to: user.id } : { from: user.id, to: 'peer' }),
    cloudCustomData: JSON.stringify({
      imMsgZovType: 1,
      ...(flow === 'in'
        ? { fromUserRoleId: 'theirs', fromUserRoleName: '小雨', toUserRoleId: 'mine' }
        : { fromUserRoleId: 'mine', toUserRoleId: 'theirs', toUserRoleName: '小雨' }),
      ...meta,
    }),
    ...rest,
  } as Message
}

beforeEach(() => {
  log = {}
  unread = {}
  useUserRoleListStore().resetUserRoleIds()
  useUserStore().setUser({ adolescentStatus: 0 })
  useUserStore().setBlackList({ sids: [] })
  listMessages.mockReset().mockImplementation(async ({ conversationID, count = 15, direction, time }) => {
    const all = log[conversationID] ?? []
    if (direction === 0) return { data: { messageList: all.slice(-count), nextMessageTime: 0, isCompleted: true } }
    const from = all.filter(message => message.time >= (time ?? 0))
    const edge = from[count - 1]?.time
    const messageList = from.filter((message, index) => index < count || message.time === edge)
    const next = from[messageList.length]
    return { data: { messageList, nextMessageTime: next?.time ?? 0, isCompleted: !next } }
  })
  messaging.client = {
    listMessages,
    listConversations: async () => ({
      data: {
        conversationList: Object.entries(log).map(([conversationID, messages]) => ({
          ...{ conversationID, type: 'C2C', unreadCount: unread[conversationID] ?? 0, isPinned: false },
          lastMessage: { lastTime: messages.at(-1)!.time, lastSequence: messages.at(-1)!.sequence },
        })),
      },
    }),
    setRemindType: async () => ({ data: {} }),
  } as unknown as MessagingClient
  vi.spyOn(userApi, 'queryUserRoleIds').mockResolvedValue(reply(['mine', 'second']))
  vi.spyOn(chatApi, 'saveErrorMsg').mockResolvedValue(reply(null))
  vi.spyOn(chatApi, 'getFriendList').mockResolvedValue(reply({ dataList: [] }))
  vi.spyOn(chatApi, 'getconversationstate').mockResolvedValue(reply({ dataList: [] }))
  vi.spyOn(chatApi, 'getGroupSyncAggregate').mockResolvedValue(
    reply({
      groupList: { dataList: [], pageNum: 1, totalNum: 0, hasMore: false },
      adminGroupList: { dataList: [] },
      groupDialogueInfoList: { dataList: [] },
    }),
  )
})

const SID = 'R2R-mine-theirs'
const conversation = async (id = SID) =>
  (await database.queryItemsbykey({ tableName: 'conversation', key: 'id', keyvalue: id })).items[0]
const sequences = async (of = database) =>
  (await of.queryRecentMessageList({ sid: SID, limit: 5000 })).items.map(row => Number(row.sequence))
const upTo = (last: number, first = 1) => Array.from({ length: last - first + 1 }, (_, index) => first + index)

describe('received messages', () => {
  it('are stored once, however often they come, with their conversation', async () => {
    await Promise.all([MessageSync.syncMessagesFromIM([chat(1), chat(2)]), MessageSync.syncMessagesFromIM([chat(2)])])
    expect(await sequences()).toEqual([1, 2])
    expect(await conversation()).toMatchObject({
      ...{ lastText: '第2句', lastTime: 1002, unread: 2, isdel: 0, conversationID: 'C2Cpeer' },
      ...{ meUserRoleId: 'mine', peerUserRoleId: 'theirs', peerUserRoleName: '小雨' },
    })
  })

  it('show the later one of a second, whatever the order in which they arrive', async () => {
    const inOneSecond = (...numbers: number[]) => numbers.map(sequence => chat(sequence, { time: 1000 }))
    await MessageSync.syncMessagesFromIM(inOneSecond(3, 2))
    await MessageSync.syncMessagesFromIM(inOneSecond(1))
    expect(await conversation()).toMatchObject({ lastText: '第3句' })
    await MessageSync.syncMessagesFromIM(inOneSecond(4))
    expect(await conversation()).toMatchObject({ lastText: '第4句' })
    expect(await sequences()).toEqual([1, 2, 3, 4])
  })

  it('bring a deleted conversation back only when they are new', async () => {
    const remove = () => database.updateItemsById({ tableName: 'conversation', ids: [SID], kvs: [{ isdel: 1 }] })
    await MessageSync.syncMessagesFromIM([chat(5)])
    await remove()
    await MessageSync.syncMessagesFromIM([chat(5), chat(4)])
    expect(await conversation()).toMatchObject({ isdel: 1, lastText: '第5句' })
    await MessageSync.syncMessagesFromIM([chat(6, { time: 1005 })])
    expect(await conversation()).toMatchObject({ isdel: 0, lastText: '第6句' })
  })

  it('keep what one of them breaks from the others', async () => {
    const broken = chat(2, { cloudCustomData: '{"fromUserRoleId":"th' })
    const strange = chat(3, { meta: { imMsgZovType: 4711, extra: '\ud800%' }, payload: { text: '\ud800' } })
    const rows = await MessageSync.syncMessagesFromIM([chat(1), broken, strange])
    expect(rows.map(row => row.sequence)).toEqual([1, 3])
    const stored = await database.queryItems({ tableName: 'message', where: 'sequence = 3' })
    expect(stored.items[0]).toMatchObject({ imMsgZovType: '4711', extra: '\ufffd%' })
  })

  it('show that they were revoked and what their cards have become', async () => {
    await MessageSync.syncMessagesFromIM([chat(1), chat(2), chat(3, { flow: 'out' })])
    await MessageSync.applyRevokedMessages([chat(2, { isRevoked: true }), chat(9, { isRevoked: true })])
    expect(await conversation()).toMatchObject({ lastText: '第3句', isRevoke: 0 })
    await MessageSync.applyRevokedMessages([chat(3, { flow: 'out', isRevoked: true })])
    expect(await conversation()).toMatchObject({ isRevoke: 1, isMyRevoke: 0 })
    await MessageSync.applyModifiedMessages([
      chat(1, { meta: { extra: 'claimed' } }),
      chat(2, { cloudCustomData: '{' }),
    ])
    const { items } = await database.queryRecentMessageList({ sid: SID })
    expect(items).toMatchObject([{ extra: 'claimed', isRevoke: 0 }, { isRevoke: 1 }, { isRevoke: 1 }])
  })

  it('know the peer of a conversation between two own roles', async () => {
    const own = { from: user.id, to: user.id, conversationID: `C2C${user.id}` }
    const between = (sequence: number, from: string, to: string) =>
      chat(sequence, {
        ...own,
        meta: { fromUserRoleId: from, fromUserHeadIcon: from, toUserRoleId: to, toUserHeadIcon: `${to}${sequence}` },
      })
    await MessageSync.syncMessagesFromIM([between(1, 'mine', 'second')])
    signIn(user.id, 'second')
    await MessageSync.syncMessagesFromIM([between(2, 'second', 'mine'), between(3, 'mine', 'second')])
    expect(await conversation('R2R-mine-second')).toMatchObject({
      ...{ meUserRoleId: 'mine', peerUserRoleId: 'second', peerUserHeadIcon: 'second3', unread: 0 },
    })
  })

  it('of the system are filed together, under their title', async () => {
    const notice = { from: 'administrator', conversationID: 'C2Cadministrator' }
    const meta = { imMsgZovType: 5, extra: JSON.stringify({ title: '审核通过' }), fromUserRoleId: '', toUserRoleId: '' }
    await MessageSync.syncMessagesFromIM([chat(1, { ...notice, meta })])
    expect(await conversation(`S2U-${user.id}`)).toMatchObject({
      ...{ lastText: '审核通过', peerUserRoleName: '系统通知', unread: 1 },
    })
  })
})

describe('the full sync', () => {
  it('fetches the newest of a new conversation, then only what came since', async () => {
    log.C2Cpeer = upTo(200).map(sequence => chat(sequence))
    unread.C2Cpeer = 2
    const steps: number[] = []
    await MessageSync.syncFromIMSDK(({ progress }) => steps.push(progress))
    expect(await sequences()).toEqual(upTo(200, 126))
    expect(await conversation()).toMatchObject({ unread: 2, lastText: '第200句' })
    expect(steps).toEqual([...steps].sort((a, b) => a - b))

    listMessages.mockClear()
    await MessageSync.syncOfflineMessagesOnly()
    expect(listMessages).not.toHaveBeenCalled()

    // More than a page, in busy seconds that begin in the one read last.
    log.C2Cpeer.push(
      ...upTo(500, 201).map(sequence => chat(sequence, { time: 1200 + Math.floor((sequence - 201) / 40) })),
    )
    await MessageSync.syncOfflineMessagesOnly()
    expect(await sequences()).toEqual(upTo(500, 126))
  })

  it('takes over what was read, pinned and deleted on another device', async () => {
    log.C2Cpeer = [chat(1), chat(2)]
    unread.C2Cpeer = 2
    await MessageSync.syncOfflineMessagesOnly()
    log.C2Cpeer.push(chat(3))
    unread.C2Cpeer = 1
    await MessageSync.syncOfflineMessagesOnly()
    expect(await conversation()).toMatchObject({ unread: 1, istop: 0 })

    unread.C2Cpeer = 0
    const states = [{ id: SID, isPinned: 1, isDelete: 0 }]
    vi.spyOn(chatApi, 'getconversationstate').mockResolvedValue(reply({ dataList: states }))
    await MessageSync.syncOfflineMessagesOnly()
    expect(await conversation()).toMatchObject({ unread: 0, istop: 1, lastReadTime: 1003 })

    // Marked unread by hand, or come after the service was asked.
    await database.updateItemsById({ tableName: 'conversation', ids: [SID], kvs: [{ unread: 1 }] })
    await MessageSync.syncOfflineMessagesOnly()
    expect(await conversation()).toMatchObject({ unread: 1 })
    await MessageSync.syncMessagesFromIM([chat(4)])
    await MessageSync.syncOfflineMessagesOnly()
    expect(await conversation()).toMatchObject({ unread: 1 })
    // The other account's second role: the service can't tell whose messages were read.
    await MessageSync.syncMessagesFromIM([chat(5, { meta: { fromUserRoleId: 'others' } })])
    log.C2Cpeer.push(chat(4), chat(5))
    await MessageSync.syncOfflineMessagesOnly()
    expect(await conversation()).toMatchObject({ unread: 1 })
  })

  it('keeps what the user pins while the back end tells what was pinned', async () => {
    log.C2Cpeer = [chat(1)]
    await MessageSync.syncOfflineMessagesOnly()
    vi.spyOn(chatApi, 'setconversationstate').mockResolvedValue(reply(null))
    const told = (isPinned: number) => reply({ dataList: [{ id: SID, isPinned, isDelete: 0 }] })
    const ask = vi.spyOn(chatApi, 'getconversationstate').mockResolvedValue(told(1))
    ask.mockImplementationOnce(async () => {
      await togglePinConversation({ id: SID, isgroup: false, istop: 0 }, true)
      return told(0)
    })
    await MessageSync.syncOfflineMessagesOnly()
    expect(await conversation()).toMatchObject({ istop: 1 })
  })

  it('goes on from the positions that an older app has left', async () => {
    log.C2Cpeer = upTo(5).map(sequence => chat(sequence))
    storage.set(`c2c_msg_sync_cache_${user.id}`, { C2Cpeer: { lastMessageTime: 1003, lastMessageSeq: '3' } })
    await MessageSync.syncOfflineMessagesOnly()
    expect(await sequences()).toEqual([4, 5])
  })

  it('does not bring back what the user has cleared', async () => {
    log.C2Cpeer = [chat(1), chat(2)]
    await MessageSync.syncOfflineMessagesOnly()
    await database.clearChatMessagesByC2CSid(SID)
    await database.updateItemsById({ tableName: 'conversation', ids: [SID], kvs: [{ isdel: 1 }] })
    log.C2Cpeer.push(chat(3, { time: 1002, meta: { imMsgZovType: 14 } }))
    await MessageSync.syncOfflineMessagesOnly()
    expect(await sequences()).toEqual([])
    expect(await conversation()).toMatchObject({ isdel: 1 })
  })

  it('goes on from where a lost connection stopped it', async () => {
    log.C2Cpeer = [chat(1)]
    await MessageSync.syncOfflineMessagesOnly()
    log.C2Cpeer.push(...upTo(350, 2).map(sequence => chat(sequence)))
    const page = listMessages.getMockImplementation()!
    listMessages.mockImplementationOnce(page).mockImplementationOnce(page).mockRejectedValueOnce(new Error('offline'))
    await MessageSync.syncOfflineMessagesOnly()
    expect((await sequences()).length).toBeLessThan(350)
    await MessageSync.syncOfflineMessagesOnly()
    expect(await sequences()).toEqual(upTo(350))
  })

  it('reads messages again that it could not store', async () => {
    log.C2Cpeer = [chat(1), chat(2)]
    await database.queryItems({ tableName: 'message' })
    const { database: file } = await connect()
    vi.spyOn(file, 'batch').mockRejectedValueOnce(new HostError('database.run:fail disk is full', { code: 13 }))
    vi.spyOn(chatApi, 'getHistoryMsgList').mockRejectedValue(new Error('offline'))
    await expect(MessageSync.syncOfflineMessagesOnly()).rejects.toThrow('offline')
    expect(await sequences()).toEqual([])
    await MessageSync.syncOfflineMessagesOnly()
    expect(await sequences()).toEqual([1, 2])
  })

  it("ends when another user signs in, and leaves both users' tables clean", async () => {
    log.C2Cpeer = upTo(3).map(sequence => chat(sequence))
    const first = database.forUser(user.id)
    const page = listMessages.getMockImplementation()!
    listMessages.mockImplementation(async query => {
      const answer = await page(query)
      signIn('switched', 'mine')
      return answer
    })
    await expect(MessageSync.syncOfflineMessagesOnly()).rejects.toThrow('账号已切换')
    expect((await first.queryItems({ tableName: 'message' })).count).toBe(0)
    for (const tableName of ['message', 'conversation', 'friend'] as const) {
      expect((await database.queryItems({ tableName })).count).toBe(0)
    }
  })

  it('in teen mode leaves out strangers, whose messages come once it has ended', async () => {
    log.C2Cpeer = [chat(1), chat(2, { flow: 'out' })]
    useUserStore().setUser({ adolescentStatus: 1 })
    await MessageSync.syncOfflineMessagesOnly()
    expect(await sequences()).toEqual([2])
    useUserStore().setUser({ adolescentStatus: 0 })
    await MessageSync.syncOfflineMessagesOnly()
    expect(await sequences()).toEqual([1, 2])
  })

  it('turns to the back end while the messaging service is away', async () => {
    messaging.client = undefined
    const record = (sequence: number, more: object = {}) => ({
      ...{ id: `id${sequence}`, userIdFrom: 'peer', userIdTo: user.id, msgSeq: sequence, msgRandom: 7, msgTime: 1000 },
      msgBody: [{ MsgType: 'TIMTextElem', MsgContent: { Text: `第${sequence}句` } }],
      msgCustomData: chat(sequence).cloudCustomData,
      ...more,
    })
    const revoked = { ...{ userRoleId: 'theirs', userRoleIdTo: 'mine' }, operationType: 0, txImMsgId: '2_7_1000' }
    vi.spyOn(chatApi, 'getHistoryMsgList')
      .mockResolvedValueOnce(
        reply({
          dataList: [
            record(1),
            record(2),
            record(3, { errorInfo: 'dirty' }),
            record(4, { userIdTo: 'somebody' }),
            record(5, { msgBody: [], msgCustomData: 'oops' }),
          ],
          extData: { lastSortKey: 'a', logList: [] },
        }),
      )
      .mockResolvedValueOnce(reply({ dataList: [], extData: { lastSortKey: 'b', logList: [revoked] } }))
      .mockResolvedValueOnce(reply({ dataList: [], extData: { lastSortKey: 'b', logList: [] } }))
    const progress: object[] = []
    await MessageSync.syncFromIMSDK(report => progress.push(report))
    expect(progress.at(-1)).toEqual({ step: '完成', progress: 100, isFirstSync: false })
    expect(await sequences()).toEqual([1, 2])
    expect(await conversation()).toMatchObject({ lastText: '第1句', unread: 1, isRevoke: 0 })
  })
})
