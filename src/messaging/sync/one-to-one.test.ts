import { noGroups, signIn, useNewUser } from '../fixture'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { chatApi, userApi } from '@/api'
import { useUserRoleListStore } from '@/stores/user-role-list'
import { useUserStore } from '@/stores/user'
import type { Message, MessagingClient } from '../client/types'
import { togglePinConversation } from '../conversations/chat-state'
import { messaging } from '../current-client'
import { database } from '../store/database'
import { MessageSync } from './message-sync'

const reply = (data: unknown) => ({ code: 200, message: '', data }) as any
const user = useNewUser()

const chat = (sequence: number, more: Partial<Message> & { meta?: object } = {}): Message => {
  const { meta, ...rest } = more
  const flow = rest.flow ?? 'in'
  return {
    ID: `id${sequence}`,
    conversationID: 'C2Cpeer',
    conversationType: 'C2C',
    status: 'success',
    type: 'TIMTextElem',
    payload: { text: `第${sequence}句` },
    isRevoked: false,
    fromServer: false,
    flow,
    sequence,
    random: sequence * 7,
    time: 1000 + sequence,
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
  useUserRoleListStore().resetUserRoleIds()
  useUserStore().setUser({ adolescentStatus: 0 })
  useUserStore().setBlackList({ sids: [] })
  messaging.client = {
    listChats: async () => ({ data: { chats: [], isExact: false } }),
    setRemindType: async () => ({ data: {} }),
  } as unknown as MessagingClient
  vi.spyOn(userApi, 'queryUserRoleIds').mockResolvedValue(reply(['mine', 'second']))
  vi.spyOn(chatApi, 'saveErrorMsg').mockResolvedValue(reply(null))
  vi.spyOn(chatApi, 'getFriendList').mockResolvedValue(reply({ dataList: [] }))
  vi.spyOn(chatApi, 'getconversationstate').mockResolvedValue(reply({ dataList: [] }))
  vi.spyOn(chatApi, 'getGroupSyncAggregate').mockResolvedValue(reply(noGroups))
})

const SID = 'R2R-mine-theirs'
const conversation = async (id = SID) =>
  (await database.queryItemsbykey({ tableName: 'conversation', key: 'id', keyvalue: id })).items[0]
const sequences = async (of = database) =>
  (await of.queryRecentMessageList({ sid: SID, limit: 5000 })).items.map(row => Number(row.sequence))

describe('received messages', () => {
  it('are stored once, however often they come, with their conversation', async () => {
    await Promise.all([MessageSync.syncMessagesFromIM([chat(1), chat(2)]), MessageSync.syncMessagesFromIM([chat(2)])])
    expect(await sequences()).toEqual([1, 2])
    expect(await conversation()).toMatchObject({
      lastText: '第2句',
      lastTime: 1002,
      unread: 2,
      isdel: 0,
      conversationID: 'C2Cpeer',
      meUserRoleId: 'mine',
      peerUserRoleId: 'theirs',
      peerUserRoleName: '小雨',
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
      meUserRoleId: 'mine',
      peerUserRoleId: 'second',
      peerUserHeadIcon: 'second3',
      unread: 0,
    })
  })

  it('of the system are filed together, under their title', async () => {
    const notice = { from: 'administrator', conversationID: 'C2Cadministrator' }
    const meta = { imMsgZovType: 5, extra: JSON.stringify({ title: '审核通过' }), fromUserRoleId: '', toUserRoleId: '' }
    await MessageSync.syncMessagesFromIM([chat(1, { ...notice, meta })])
    expect(await conversation(`S2U-${user.id}`)).toMatchObject({
      lastText: '审核通过',
      peerUserRoleName: '系统通知',
      unread: 1,
    })
  })
})

describe('the full sync', () => {
  it('keeps what the user pins while the back end tells what was pinned', async () => {
    await MessageSync.syncMessagesFromIM([chat(1)])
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

  it('leaves a deleted conversation in the list that gets a message while the back end tells of its end', async () => {
    await MessageSync.syncMessagesFromIM([chat(1)])
    const told = reply({ dataList: [{ id: SID, isPinned: 0, isDelete: 1 }] })
    const ask = vi.spyOn(chatApi, 'getconversationstate').mockResolvedValue(told)
    await MessageSync.syncOfflineMessagesOnly()
    expect(await conversation()).toMatchObject({ isdel: 1 })
    ask.mockImplementationOnce(async () => {
      await MessageSync.syncMessagesFromIM([chat(2)])
      return told
    })
    await MessageSync.syncOfflineMessagesOnly()
    expect(await conversation()).toMatchObject({ isdel: 0 })
  })

  it('turns to the back end while the messaging service is away', async () => {
    messaging.client = undefined
    const record = (sequence: number, more: object = {}) => ({
      id: `id${sequence}`,
      userIdFrom: 'peer',
      userIdTo: user.id,
      msgSeq: sequence,
      msgRandom: 7,
      msgTime: 1000,
      msgBody: [{ MsgType: 'TIMTextElem', MsgContent: { Text: `第${sequence}句` } }],
      msgCustomData: chat(sequence).cloudCustomData,
      ...more,
    })
    const revoked = { userRoleId: 'theirs', userRoleIdTo: 'mine', operationType: 0, txImMsgId: '2_7_1000' }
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
