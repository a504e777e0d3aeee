import { useNewUser } from '../fixture'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { chatApi } from '@/api'
import { learnServiceTime } from '@/base/service-clock'
import { HostError } from '@/host/error'
import { fromRow } from '@/messages/message'
import { previewText } from '@/messages/preview'
import type { Message } from '../client/types'
import { markConversationAsUnread } from '../conversations/chat-state'
import { connect } from '../store/connection'
import { database } from '../store/database'
import { readPosition, storePosition } from '../store/positions'
import { isIncomingNewer } from './group-messages'
import { useGroupInfoData } from './group-states'
import { MessageSync } from './message-sync'

const reply = (data: unknown) => ({ code: 200, message: '', data }) as any
const user = useNewUser()
const report = vi.spyOn(chatApi, 'saveErrorMsg')

beforeEach(() => {
  report.mockReset().mockResolvedValue(reply(null))
  vi.spyOn(chatApi, 'queryUserGroupContainAdmin').mockResolvedValue(reply({ dataList: ['7'] }))
})

const role = (id: string, userId: string) => ({ id, userId, roleName: id, pid: id, userNum: 1, roleHeadIcon: '' })
const mine = (more: object = {}) => ({
  groupId: '7',
  groupUser: role('mine', user.id),
  isSelect: 1,
  permissionType: 1,
  shutupEndTime: null,
  ...more,
})
const listed = (msgSeq: number, more: object = {}) => ({
  id: `id${msgSeq}`,
  groupId: '7',
  msgSeq,
  random: 5,
  fromAccount: 'peer',
  status: 'success',
  msgTime: new Date((40_000_000 + msgSeq) * 1000).toISOString(),
  msgBody: [{ MsgType: 'TIMTextElem', MsgContent: { Text: `第${msgSeq}句` } }],
  msgCustomData: JSON.stringify({ imMsgZovType: 2, fromUserRoleName: '小雨' }),
  isRevoke: 0,
  isAdminRecall: 0,
  ...more,
})
const entry = (more: object = {}) =>
  ({
    id: '7',
    groupName: '夜航',
    groupHead: '',
    groupDesc: '',
    existLimit: 3,
    upperLimit: 50,
    muteAllMember: 0,
    myGroupMember: [mine()],
    lastImGroupMsg: null,
    msgVos: { dataList: [] },
    ...more,
  }) as any

const received = (sequence: number, more: Partial<Message> & { meta?: object } = {}): Message => {
  const { meta, ...rest } = more
  return {
    ID: `id${sequence}`,
    conversationID: 'GROUP7',
    conversationType: 'GROUP',
    from: 'peer',
    to: '7',
    flow: 'in',
    status: 'success',
    type: 'TIMTextElem',
    payload: { text: `第${sequence}句` },
    sequence,
    random: 5,
    time: 40_000_000 + sequence,
    isRevoked: false,
    fromServer: false,
    cloudCustomData: JSON.stringify({ imMsgZovType: 2, fromUserRoleName: '小雨', ...meta }),
    ...rest,
  } as Message
}

const group = async (id = '7') =>
  (await database.queryItemsbykey({ tableName: 'group', key: 'id', keyvalue: id })).items[0]
const messages = async () =>
  (await database.queryRecentGroupMessageList({ sid: '7' })).items.map(row => row.payloadText)

it.each([
  [{ incomingSequence: 5, localSequence: '4', incomingTime: 1, localTime: '9' }, true],
  [{ incomingSequence: 4, localSequence: '4', incomingTime: 9, localTime: '1' }, false],
  [{ incomingSequence: 5, localSequence: '', incomingTime: 9, localTime: '9' }, true],
  [{ incomingSequence: 5, incomingTime: 1, localTime: '9' }, false],
  [{ incomingTime: 9, localTime: 9 }, false],
  [{ isNewConversation: true }, false],
])('tells whether a message is newer: %j', (values, newer) => expect(isIncomingNewer(values)).toBe(newer))

describe('received group messages', () => {
  beforeEach(() => MessageSync.syncgrouplistFromZovServer([entry()]))

  it('are stored once and leave the newest as the last', async () => {
    await MessageSync.syncGroupMessagesFromIM([received(2), received(1), received(2)])
    await MessageSync.syncGroupMessagesFromIM([received(1)])
    expect(await messages()).toEqual(['第1句', '第2句'])
    expect(await group()).toMatchObject({ messageForShow: '小雨:第2句', lastSequence: '2', isRevoke: 0 })
  })

  it('count as unread when they are new and of others', async () => {
    await MessageSync.syncGroupMessagesFromIM([received(5), received(6), received(7, { from: user.id, flow: 'out' })])
    await MessageSync.syncGroupMessagesFromIM([received(6), received(8), received(3)])
    expect(await group()).toMatchObject({ unread: 4 })
  })

  it('leave what was said as the last, whatever the service notes of the group', async () => {
    const tip = { type: 'TIMGroupTipElem', payload: { operationType: 6, newGroupProfile: {} } }
    await MessageSync.syncGroupMessagesFromIM([received(1), received(2, tip as Partial<Message>)])
    expect(await group()).toMatchObject({ messageForShow: '小雨:第1句', lastSequence: '1' })
  })

  it('show that they were revoked, and the group that its last one was', async () => {
    await MessageSync.syncGroupMessagesFromIM([received(1), received(2)])
    const revoked = { isRevoked: true, isAdminRecall: true, revokeReason: '切皮' }
    await MessageSync.applyRevokedMessages([received(1, revoked)])
    expect(await group()).toMatchObject({ messageForShow: '小雨:第2句', isRevoke: 0 })
    await MessageSync.applyRevokedMessages([received(2, { isRevoked: true })])
    expect(await group()).toMatchObject({ messageForShow: '群成员撤回了一条消息', isRevoke: 1, isMyRevoke: 0 })
    const { items } = await database.queryRecentGroupMessageList({ sid: '7' })
    expect(items).toMatchObject([
      { isRevoke: 2, isAdminRecall: '1' },
      { isRevoke: 1, isAdminRecall: '0' },
    ])
  })

  it('of unknown groups are kept without a group', async () => {
    await MessageSync.syncGroupMessagesFromIM([received(1, { to: '9', conversationID: 'GROUP9' })])
    expect(await group('9')).toBeUndefined()
    expect((await database.queryRecentGroupMessageList({ sid: '9' })).count).toBe(1)
  })

  it("stand before the app's own tips, which never take the next message's place", async () => {
    await MessageSync.syncGroupMessagesFromIM([received(1)])
    await MessageSync.insertLocalGroupSystemMsg({ groupId: '7', text: '小雨退出了群聊' })
    expect(await group()).toMatchObject({ messageForShow: '小雨退出了群聊', lastSequence: '1' })
    const [tip] = (await database.queryRecentGroupMessageList({ sid: '7', limit: 1 })).items
    expect(previewText(fromRow(tip!))).toBe('小雨退出了群聊') // as a chat draws it
    await MessageSync.syncGroupMessagesFromIM([received(2)])
    expect(await messages()).toEqual(['第1句', '小雨退出了群聊', '第2句'])
    expect(await group()).toMatchObject({ messageForShow: '小雨:第2句' })
  })
})

describe('the group list', () => {
  it('brings groups with members, messages and what is unread', async () => {
    const claim = (extra: object) =>
      listed(3, { msgCustomData: JSON.stringify({ imMsgZovType: 16, extra: JSON.stringify(extra) }) })
    await MessageSync.syncgrouplistFromZovServer([
      entry({
        lastImGroupMsg: listed(4),
        msgVos: { dataList: [listed(1), listed(2, { msgCustomData: '{' }), claim({ redToUserId: 'a' }), listed(4)] },
      }),
    ])
    expect(await messages()).toEqual(['第1句', '第2句', '第4句'])
    expect(await group()).toMatchObject({
      name: '夜航',
      memberCount: 3,
      autoCleanMsg: 1,
      selfInfo: '0',
      unread: 3,
      messageForShow: '小雨:第4句',
      lastSequence: '4',
      lastReadTime: '31507200',
    })
    expect(await database.queryuserGroupMemberisguanli({ groupid: '7' })).toBe(1)
  })

  it('keeps what the user has set and read, and counts what came after', async () => {
    await MessageSync.syncgrouplistFromZovServer([
      entry({ lastImGroupMsg: listed(1), msgVos: { dataList: [listed(1)] } }),
    ])
    await database.updateItemsById({
      tableName: 'group',
      ids: ['7'],
      kvs: [{ lastReadTime: 40_000_001, unread: 0, istop: 1, selfInfo: 1 }],
    })
    await MessageSync.syncgrouplistFromZovServer([entry({ groupName: '晨航', lastImGroupMsg: listed(1) })])
    expect(await group()).toMatchObject({ name: '晨航', unread: 0, istop: 1, selfInfo: '1', lastReadTime: '40000001' })
    await MessageSync.syncgrouplistFromZovServer([
      entry({
        lastImGroupMsg: listed(3, { isRevoke: 1 }),
        msgVos: { dataList: [listed(2), listed(3, { isRevoke: 1 })] },
      }),
    ])
    expect(await group()).toMatchObject({
      unread: 1,
      messageForShow: '群成员撤回了一条消息',
      isRevoke: 1,
      isMyRevoke: 0,
    })
  })

  it('shows the last message that concerns the user', async () => {
    const extra = JSON.stringify({ redToUserId: 'a', redSendUserId: 'b' })
    const claim = listed(2, { msgCustomData: JSON.stringify({ imMsgZovType: 55, extra }) })
    await MessageSync.syncgrouplistFromZovServer([
      entry({ lastImGroupMsg: claim, msgVos: { dataList: [listed(1), claim] } }),
    ])
    expect(await group()).toMatchObject({ messageForShow: '小雨:第1句', lastSequence: '1', unread: 1 })
  })

  it('counts on a new device from what was read on another', async () => {
    const fromSystem = (notifiType: number) => ({
      fromAccount: 'administrator',
      msgCustomData: JSON.stringify({ notifiType, notifiStatus: 2 }),
    })
    const lastImGroupMsg = listed(5, fromSystem(12))
    const msgVos = { dataList: [listed(1), listed(2), listed(3), listed(4, fromSystem(9)), lastImGroupMsg] }
    await MessageSync.syncgrouplistFromZovServer([entry({ lastImGroupMsg, msgVos, lastReadTime: 40_000_002 })])
    expect(await group()).toMatchObject({ unread: 2, lastReadTime: '40000002', messageForShow: '[群公告]第5句' })
  })

  it('has read what another device has, and keeps the groups that were marked unread here', async () => {
    await MessageSync.syncgrouplistFromZovServer([entry()])
    await MessageSync.syncGroupMessagesFromIM([received(1), received(2)])
    const readAll = entry({ lastImGroupMsg: listed(2), lastReadTime: 40_000_002 })
    await MessageSync.syncgrouplistFromZovServer([readAll])
    expect(await group()).toMatchObject({ unread: 0 })

    await database.markChatRead('7')
    await markConversationAsUnread({ id: '7', isgroup: true, istop: 0 })
    await MessageSync.syncgrouplistFromZovServer([readAll])
    expect(await group()).toMatchObject({ unread: 1 })
  })

  it('still cleans a group while the back end can not tell which ones', async () => {
    await MessageSync.syncgrouplistFromZovServer([entry()])
    vi.spyOn(chatApi, 'queryUserGroupContainAdmin').mockRejectedValue(new Error('offline'))
    await MessageSync.syncgrouplistFromZovServer([entry()])
    expect(await group()).toMatchObject({ autoCleanMsg: 1 })
  })

  it('counts from the joining in a group that was never read', async () => {
    await database.insertItems({
      tableName: 'groupmember',
      items: [{ id: '7mine', groupid: '7', userroleid: 'mine', joinTime: 40_000_002 }],
    })
    const msgVos = { dataList: [listed(1), listed(2), listed(3)] }
    await MessageSync.syncgrouplistFromZovServer([entry({ lastImGroupMsg: listed(3), msgVos })])
    expect(await group()).toMatchObject({ unread: 1, lastReadTime: '40000002' })
  })

  it('lets the chosen role alone act in the group', async () => {
    const second = mine({ groupUser: role('second', user.id), isSelect: 0, permissionType: 100 })
    await MessageSync.syncgrouplistFromZovServer([entry({ myGroupMember: [mine(), second] })])
    await MessageSync.syncgrouplistFromZovServer([entry({ myGroupMember: [{ ...second, isSelect: 1 }] })])
    const { items } = await database.querygroupuserole({ groupid: '7' })
    expect(items).toMatchObject([{ userroleid: 'second', role: 'Owner', muteUntil: 1 }])
  })
})

describe('the aggregate sync', () => {
  const page = (pageNum: number, ids: string[], more: object = {}) =>
    reply({
      groupList: { dataList: ids.map(id => entry({ id })), pageNum, totalNum: 3, hasMore: pageNum < 2, ...more },
      adminGroupList: { dataList: ['1'] },
      groupDialogueInfoList: { dataList: [{ id: '1', isPinned: 1, atMsgList: ['m'], giftMsgList: ['g'] }] },
    })
  const answer = (...pages: unknown[]) => {
    const api = vi.spyOn(chatApi, 'getGroupSyncAggregate').mockReset()
    pages.forEach(data => api.mockResolvedValueOnce(data as any))
    return api
  }

  it('runs once for callers that come together, and brings groups, pins and tags', async () => {
    const api = answer(page(1, ['1', '2']), page(2, ['3']))
    const [first, second] = await Promise.all([1, 2].map(() => MessageSync.syncFromZovgroupAggregateServer()))
    expect(first).toEqual({ groupCount: 3, adminGroupCount: 1, groupDialogueInfoCount: 1 })
    expect([second, api.mock.calls.length]).toEqual([first, 2])
    expect(await group('1')).toMatchObject({ istop: 1, isdel: 0, autoCleanMsg: 1 })
    expect(useGroupInfoData().enhanceGroupItem({ id: 1 })).toMatchObject({
      showTagType: 'gift',
      atMsgs: 'm',
      noticeMsgs: '',
    })
  })

  it('keeps what the user has read meanwhile', async () => {
    answer(page(1, ['1', '2']), page(2, ['3']))
    await MessageSync.syncFromZovgroupAggregateServer()
    const api = answer(page(1, ['1', '2']))
    api.mockImplementationOnce(async () => {
      useGroupInfoData().clearOneGroupInfo('1')
      return page(2, ['3'])
    })
    await MessageSync.syncFromZovgroupAggregateServer()
    expect(useGroupInfoData().enhanceGroupItem({ id: '1' })).toMatchObject({ showTagType: '' })
  })

  it.each([
    ['群聊聚合响应页码异常：实际 1，预期 2', [page(1, ['1', '2']), page(1, ['3'])]],
    ['群聊聚合分页总数不一致', [page(1, ['1', '2']), page(2, ['3'], { totalNum: 4 })]],
    ['群聊聚合数量不一致：实际 2，预期 3', [page(1, ['1', '2']), page(2, ['2'])]],
    ['群聊聚合分页返回空列表但仍标记有下一页', [page(1, [])]],
    ['群聊聚合响应 data 必须是对象', [reply(null)]],
    ['群聊聚合响应 totalPage 与 totalNum 不一致', [page(1, ['1'], { hasMore: undefined, totalPage: 0 })]],
  ])('stops with a report: %s', async (message, pages) => {
    answer(...pages)
    await expect(MessageSync.syncFromZovgroupAggregateServer()).rejects.toThrow(message)
    expect(report).toHaveBeenCalledOnce()
    expect(report.mock.calls[0]![0]).toMatchObject({ msgType: 0, errorInfo: expect.stringContaining(message) })
  })

  it('names the group that it could not read, and writes nothing of its page', async () => {
    const broken = entry({ id: '3', myGroupMember: undefined })
    answer(page(1, ['1', '2']), page(2, [], { dataList: [entry({ id: '4' }), broken] }))
    await expect(MessageSync.syncFromZovgroupAggregateServer()).rejects.toThrow('群 3 的 myGroupMember 必须是数组')
    expect(report.mock.calls[0]![0]).toMatchObject({ groupId: '3' })
    expect((await database.queryItems({ tableName: 'group' })).count).toBe(2)
  })
})

describe('the friend sync', () => {
  const friends = vi.spyOn(chatApi, 'getFriendList')
  const pages = (...lists: string[][]) => {
    friends.mockReset().mockResolvedValue(reply({ dataList: [] }))
    lists.forEach(ids =>
      friends.mockResolvedValueOnce(
        reply({ dataList: ids.map(id => ({ id, userRoleIdA: 'mine', userRoleIdB: id, itemMap: {} })) }),
      ),
    )
  }
  const asked = () => friends.mock.calls.map(([query]) => query)

  it('reads the whole list to its end first, then the changes', async () => {
    learnServiceTime(5000) // whatever this phone's clock says
    pages(['a'], ['b'])
    await Promise.all([MessageSync.syncfriendFromZovServer(), MessageSync.syncfriendFromZovServer()])
    expect(asked()).toEqual([1, 2, 3].map(pageNum => ({ pageSize: 1000, pageNum })))
    pages(['c'])
    await MessageSync.syncfriendFromZovServer()
    expect(asked()[0]).toMatchObject({ pageSize: 100, updatedAt: 5000 })
    expect((await database.queryItems({ tableName: 'friend' })).count).toBe(3)
  })

  it('reads the whole list again when the table was lost, and notes no time for a failed run', async () => {
    await storePosition(user.id, 'friends', 5)
    pages(['a'])
    friends.mockRejectedValueOnce(new Error('offline'))
    await expect(MessageSync.syncfriendFromZovServer()).rejects.toThrow('offline')
    expect(asked().every(query => !('updatedAt' in query!))).toBe(true)
    expect(await readPosition(user.id, 'friends')).toBe(5)
  })

  it('reads the whole list when the store begins anew while the changes come', async () => {
    pages(['a', 'b'])
    await MessageSync.syncfriendFromZovServer()
    pages(['b'], [], ['a', 'b'])
    const { database: file } = await connect()
    vi.spyOn(file, 'batch').mockRejectedValueOnce(new HostError('database.run:fail malformed', { code: 11 }))
    await MessageSync.syncfriendFromZovServer()
    expect((await database.queryItems({ tableName: 'friend' })).count).toBe(2)
  })
})
