/*
 * Checks the local store by its results: rows go in through `database` and are read back, so table
 * set-up, writes, lists, searches and group rules are tested without regard to how their
 * statements look. Tables of an older app are made by hand on the file that `connect` answers.
 * Failures of the device are played by rejecting that file's `query` or `batch`, once per expected
 * failure, after which calls reach the real file again; such tests therefore connect first.
 */
import { device, signIn, useNewUser } from '../fixture'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { chatApi } from '@/api'
import { DAY, SECOND } from '@/base/durations'
import { learnServiceTime } from '@/base/service-clock'
import { HostError } from '@/host/error'
import { events } from '@/host/events'
import * as notices from '@/host/notices'
import { storage } from '@/host/storage'
import { ensureUserTables } from './bootstrap'
import { connect } from './connection'
import { database } from './database'
import type { SearchPlace } from './search'
import { lastSyncKey } from './user-tables'

const report = vi.spyOn(chatApi, 'saveErrorMsg').mockResolvedValue({ code: 200, message: '', data: null })
const user = useNewUser()
// `mockClear` returns the mock, itself a function, and Vitest runs a function that `beforeEach`
// returns as clean-up; `void` prevents that. The mocked answer outlasts the clearing.
beforeEach(() => void report.mockClear())

const { t_conversation, t_friend, t_group, t_groupmember, t_groupmessage, t_message } = database
/**
 * Keeps the order of the rows, so comparisons check sorting too.
 */
const ids = ({ items }: { items: { id: string }[] }) => items.map(item => item.id)

describe('the file', () => {
  it('is opened once for statements that come together', async () => {
    // None of the three waits for another, so an opening that they did not share would leave more
    // than one file.
    await Promise.all([1, 2, 3].map(() => database.queryItems({ tableName: t_friend })))
    expect(device.files).toHaveLength(1)
  })

  it('gives way to a new one when it turns out to be damaged, and everything is fetched again', async () => {
    await database.insertItems({ tableName: t_friend, items: [{ id: 'f' }] })
    // A mark that outlived the file would make the next sync pass over rows that the new file has
    // never held. It is set here so that its loss can be seen.
    storage.set(lastSyncKey(user.id), 5)
    const { database: file } = await connect()
    // Listening starts before the failing query, because the event may come before that query has
    // answered.
    const replaced = new Promise<void>(resolve => events.on('DATABASE_REPLACED', resolve))
    vi.spyOn(file, 'query').mockRejectedValueOnce(new HostError('database.run:fail malformed', { code: 11 }))
    // The caller sees no error, only an answer without the row `f` that the damaged file held.
    expect(await database.queryItems({ tableName: t_friend })).toEqual({ items: [], count: 0 })
    expect(device.opened.at(-1)).toMatchObject({ fault: 'damaged', rescued: 'unsent' })
    expect(storage.get(lastSyncKey(user.id))).toBe('')
    await replaced
  })
})

describe('tables', () => {
  it('get the columns that an older app did not know, with their rows intact', async () => {
    const { database: file } = await connect()
    // Made before `ensureUserTables` runs, with three columns only: an existing table is extended
    // by `alter table`, not created.
    await file.query(`create table message${user.id} (id TEXT PRIMARY KEY unique, msgFrom TEXT, roleSessionId TEXT)`)
    await file.query(`insert into message${user.id} values ('old', 'peer', 's')`)
    await ensureUserTables()
    const { items } = await database.queryItems({ tableName: t_message })
    expect(items).toMatchObject([{ id: 'old', isRobot: 0, isRead: null }])
    // The old row comes from `peer` and lies in `s`, yet an upgrade must not make it look unread.
    expect(await database.queryMessageUnreadCount({ id: 's' })).toBe(0)
  })

  it('let acts be found that an older app has stored without their words', async () => {
    // The keyword 花锄 stands in `actContent` alone. The row can be found only once title and
    // content have been joined, by a line break, into `payloadText`.
    const extra = JSON.stringify({ orderNum: 1, actTitle: '葬花', actContent: '她扛着花锄走来。' })
    const row = { id: 'act', roleSessionId: 's', imMsgZovType: 30, payloadText: '[沉浸模式剧幕消息]', extra, time: 1 }
    await database.insertItems({ tableName: t_message, items: [row] })
    await ensureUserTables()
    const found = await database.searchMessages({ table: 'conversation', id: 's', keyword: '花锄', limit: 1 })
    expect(found).toMatchObject([{ id: 'act', payloadText: '葬花\n她扛着花锄走来。' }])
  })

  // The id becomes part of table names, which can't be bound as values, so it is checked before
  // any statement is built from it.
  it.each(["1; drop table friend'--", 'a-b', '甲'])('are refused to the user id %s', async id => {
    signIn(id)
    await expect(database.queryItems({ tableName: t_friend })).rejects.toThrow('userId 不合法')
  })

  it('need a signed-in user', async () => {
    signIn('')
    await expect(database.queryItems({ tableName: t_friend })).rejects.toThrow('userId不能为空')
    await expect(ensureUserTables()).rejects.toThrow('userId不能为空')
    // This one resolves quietly without a user, where the calls above reject.
    await expect(database.resetGroupMemberByUserId({ groupId: '1' })).resolves.toBeUndefined()
  })

  it('stay those of the user for whom work began', async () => {
    // `forUser` holds on to the id it is given, while the plain operations ask the session at
    // every call. After the switch, `mine` and `database` thus reach different tables.
    const mine = database.forUser(user.id)
    signIn('somebodyelse')
    await mine.insertItems({ tableName: t_friend, items: [{ id: 'f' }] })
    expect(await database.queryItems({ tableName: t_friend })).toMatchObject({ count: 0 })
    expect(await mine.queryItems({ tableName: t_friend })).toMatchObject({ count: 1 })
  })
})

it('tells the user once when the phone is full', async () => {
  // The tables have to exist already, or the rejected batches would hit their creation instead of
  // the two inserts.
  await ensureUserTables()
  const { database: file } = await connect()
  const tell = vi.spyOn(notices, 'toast').mockReturnValue()
  const full = new HostError('database.run:fail disk I/O error', { code: 10 })
  vi.spyOn(file, 'batch').mockRejectedValueOnce(full).mockRejectedValueOnce(full)
  const store = () => database.insertItems({ tableName: t_friend, items: [{ id: 'f' }] })
  // One after the other, each using up one rejection. The caller still gets the very error of the
  // device, although the user is told only the first time.
  for (const attempt of [store, store]) await expect(attempt()).rejects.toBe(full)
  expect(tell).toHaveBeenCalledOnce()
})

it("keeps an account's chats as long as the page lasts when the phone is too full for its tables", async () => {
  const { database: file } = await connect()
  // Here the tables don't exist yet, so the failure strikes while they are being set up.
  // `ensureUserTables` must resolve all the same, and reads must work afterwards.
  vi.spyOn(file, 'batch').mockRejectedValueOnce(new HostError('database.run:fail disk is full', { code: 13 }))
  await ensureUserTables()
  expect(device.opened.at(-1)).toMatchObject({ fault: 'full' })
  expect(await database.queryItems({ tableName: t_friend })).toEqual({ items: [], count: 0 })
})

it('reports a failed statement without its values', async () => {
  // The value is bound, not written into the statement, which is why the statement can be reported
  // as it is.
  await expect(database.executeSql_common('select * from nowhere where id = ?', ['secret'])).rejects.toBeDefined()
  expect(report).toHaveBeenCalledOnce()
  expect(report.mock.calls[0]![0]).toMatchObject({
    msgType: 100,
    content: 'select * from nowhere where id = ?',
    errorInfo: expect.stringContaining('no such table'),
  })
  // All arguments are searched as one text, so the value would be noticed in whatever field it
  // turned up.
  expect(JSON.stringify(report.mock.calls)).not.toContain('secret')
})

describe('writes', () => {
  it('keep or replace a stored row, and store absent values as the empty text', async () => {
    // Covers each kind of value: `true` is stored as 1, null as the empty text, and a key without
    // a column is dropped without an error.
    const row = { id: 'c', unread: 0, istop: true, lastText: '你好', meUserNum: null, unknown: 1 }
    await database.insertItems({ tableName: t_conversation, items: [row] })
    // The id is stored already, so this row is passed over as a whole: `unread` stays 0.
    await database.insertItems({ tableName: t_conversation, items: [{ id: 'c', unread: 5 }] })
    const read = async () =>
      (await database.queryItemsbykey({ tableName: t_conversation, key: 'id', keyvalue: 'c' })).items
    expect(await read()).toMatchObject([{ unread: 0, istop: 1, lastText: '你好', meUserNum: '' }])
    // Replacing does not merge: `istop` and `lastText`, which the new row lacks, lose what they
    // held.
    await database.insertAndReplaceItems({ tableName: t_conversation, items: [{ id: 'c', unread: 5 }] })
    expect(await read()).toMatchObject([{ unread: 5, istop: '', lastText: '' }])
  })

  // The first address has its colon escaped and is decoded. The second is a working address whose
  // escapes belong to it, so decoding would change where it points.
  it.each([
    ['http%3A%2F%2Fa.b%2Fc.png', 'http://a.b/c.png'],
    ['https://a.b/%E4%B8%AD.png', 'https://a.b/%E4%B8%AD.png'],
  ])('store the picture address %s as %s', async (peerUserHeadIcon, stored) => {
    await database.insertItems({ tableName: t_conversation, items: [{ id: 'c', peerUserHeadIcon }] })
    expect((await database.queryItems({ tableName: t_conversation })).items[0]).toMatchObject({
      peerUserHeadIcon: stored,
    })
  })

  // The first name takes two passes: `%25E4%25B8%25AD` becomes `%E4%B8%AD`, then 中. In `100%` no
  // hex digits follow the sign, so nothing is tried; `%ab` looks like an escape but is not valid
  // UTF-8, so decoding throws and the text stays.
  it.each([
    ['%25E4%25B8%25AD', '中'],
    ['100%', '100%'],
    ['50%ab', '50%ab'],
  ])('store the role name %s as %s', async (meUserRoleName, stored) => {
    await database.insertItems({ tableName: t_conversation, items: [{ id: 'c' }] })
    await database.updateItemsById({ tableName: t_conversation, ids: ['c'], kvs: [{ meUserRoleName }] })
    expect((await database.queryItems({ tableName: t_conversation })).items[0]).toMatchObject({
      meUserRoleName: stored,
    })
  })

  it('set what has a value and skip an entry that sets nothing', async () => {
    await database.insertItems({ tableName: t_group, items: [{ id: '1', unread: 3, name: 'a' }, { id: '2' }] })
    // Entries of `kvs` belong to `ids` by position. A null leaves the stored value alone, unlike
    // in an insert, but 0 is a value and is set. The second entry has nothing left to set and must
    // not become a broken statement.
    await database.updateItemsById({
      tableName: t_group,
      ids: ['1', '2'],
      kvs: [{ unread: 0, name: null }, { name: undefined }],
    })
    expect((await database.queryItemsbykey({ tableName: t_group, key: 'id', keyvalue: 1 })).items).toMatchObject([
      { unread: 0, name: 'a' },
    ])
  })

  it('are all done or not at all', async () => {
    await database.insertItems({ tableName: t_group, items: [{ id: '1', unread: 3 }, { id: '2' }] })
    // The first entry is valid and the second names no column. That `unread` is still 3 at the end
    // shows that the first was not stored by itself.
    const update = { tableName: t_group, ids: ['1', '2'], kvs: [{ unread: 0 }, { 'id = 1; --': 1 }] }
    await expect(database.updateItemsById(update)).rejects.toThrow('has no column')
    await expect(database.updateItemsById({ ...update, kvs: [] })).rejects.toThrow('会话更新id和kv的数量不匹配')
    expect((await database.queryItems({ tableName: t_group })).items).toContainEqual(
      expect.objectContaining({ id: '1', unread: 3 }),
    )
  })

  it('reach only the rows that the condition names, with and without arguments', async () => {
    const items = [
      { id: 'a', time: 1 },
      { id: 'b', time: 2 },
    ]
    await database.insertItems({ tableName: t_message, items })
    // Here null is written as null, whereas `updateItemsById` skips it.
    await database.updateItems({ tableName: t_message, where: "id = 'a'", updates: { isRead: 1, extra: null } })
    expect((await database.queryItems({ tableName: t_message, where: 'isRead = 1' })).items).toMatchObject([
      { id: 'a', extra: null },
    ])
    // Two placeholders with one argument are refused, as is a placeholder without any arguments
    // below.
    await expect(
      database.updateItems({ tableName: t_message, where: 'id = ? and time = ?', args: ['a'], updates: { isRead: 1 } }),
    ).rejects.toThrow('占位符数量')
    await expect(database.queryItems({ tableName: t_message, where: 'id = ?' })).rejects.toThrow('占位符数量')
  })

  it('mark revoked messages by conversation and sequence, the later entry last', async () => {
    // The second id differs by a longer sequence and the third by a longer conversation, so a
    // match that ignored the hyphens would catch them too.
    const items = ['C2Ca-1-5-7', 'C2Ca-11-5-7', 'C2Cab-1-5-7'].map(id => ({ id }))
    await database.insertItems({ tableName: t_message, items })
    const key = { conversationID: 'C2Ca', sequence: 1 }
    await database.updateMessagesByRoleSessionIdAndSequence({
      ids: [key, key],
      kvs: [{ isRevoke: 1 }, { isRevoke: 2 }],
    })
    expect(ids(await database.queryItems({ tableName: t_message, where: 'isRevoke = 2' }))).toEqual(['C2Ca-1-5-7'])
  })
})

describe('conversation lists', () => {
  // The peer's role equals the id of the conversation, so `befriend` can name friends by
  // conversation.
  const conversation = (id: string, more: object = {}) => ({
    id,
    isdel: 0,
    meUserRoleId: 'mine',
    peerUserRoleId: id,
    ...more,
  })
  const befriend = (roles: string[]) =>
    database.insertItems({
      tableName: t_friend,
      items: roles.map(role => ({ id: role, userRoleIdA: role, userRoleIdB: 'mine' })),
    })

  beforeEach(() =>
    database.insertItems({
      tableName: t_conversation,
      items: [
        conversation('friend', { lastTime: 3, unread: 1 }),
        conversation('stranger', { lastTime: 2, unread: 2 }),
        conversation('greeting', { lastTime: 1, unread: 4, helloSource: 1 }),
        conversation('gone', { isdel: 1, unread: 8 }),
        conversation('S2U', { lastTime: 4, conversationID: 'C2Cadministrator' }),
      ],
    }),
  )

  it('hold everybody while there are few friends', async () => {
    await befriend(['friend'])
    // `befriend` writes to the friend table only; the refresh carries the relations over to the
    // conversations before the lists are read.
    await database.refreshConversationFriendRelationStatus()
    expect(ids(await database.queryConversationWithFriend())).toEqual(['S2U', 'S2U', 'friend', 'stranger', 'greeting'])
    expect(ids(await database.queryConversationWithoutFriend())).toEqual([])
    // Asking for `helloSource` finds the greeting even while the unfiltered list of strangers is
    // empty.
    expect(ids(await database.queryConversationWithoutFriend({ helloSource: 1 }))).toEqual(['greeting'])
  })

  it('part friends from strangers once there are more', async () => {
    // Only `friend` has a conversation; the other five just raise the number of friends.
    await befriend(['friend', 'a', 'b', 'c', 'd', 'e'])
    await database.refreshConversationFriendRelationStatus()
    expect(ids(await database.queryConversationWithFriend())).toEqual(['S2U', 'friend'])
    expect(ids(await database.queryConversationWithoutFriend())).toEqual(['stranger', 'greeting'])
    // The unread counts 1, 2, 4 and 8 give a different sum for every choice of rows: 6 can only be
    // `stranger` and `greeting`.
    expect(await database.queryTempMessageSummary()).toMatchObject({
      latestMessage: { id: 'stranger' },
      totalUnread: 6,
    })
  })

  it('lose a friend with all that belongs to it', async () => {
    await befriend(['aa', 'bb'])
    await database.insertItems({
      tableName: t_conversation,
      items: [conversation('R2R-aa-mine', { peerUserRoleId: 'aa', friendRelationStatus: 1 })],
    })
    await database.insertItems({ tableName: t_message, items: [{ id: 'm', roleSessionId: 'R2R-aa-mine' }] })
    // Only the conversation's id is passed, yet the friend `aa` has to go and `bb` has to stay.
    // Messages are deleted, but the conversation's row remains, marked as deleted and no longer as
    // a friend's.
    await database.deleteFriendData('R2R-aa-mine')
    expect(ids(await database.queryItems({ tableName: t_friend }))).toEqual(['bb'])
    expect((await database.queryItems({ tableName: t_message })).count).toBe(0)
    expect(
      (await database.queryItemsbykey({ tableName: t_conversation, key: 'id', keyvalue: 'R2R-aa-mine' })).items,
    ).toMatchObject([{ isdel: 1, friendRelationStatus: 0 }])
  })
})

describe('one-to-one messages', () => {
  // `b` and `c` share a time, and as text their sequences 9 and 10 would sort the other way round.
  // `d` is deleted, `e` revoked and `g` the user's own.
  beforeEach(() =>
    database.insertItems({
      tableName: t_message,
      items: [
        { id: 'a', time: 10, sequence: 8 },
        { id: 'b', time: 20, sequence: 9 },
        { id: 'c', time: 20, sequence: 10 },
        { id: 'd', time: 30, sequence: 11, isdel: 1 },
        { id: 'e', time: 40, sequence: 12, isRevoke: 1, payloadText: '100% 你好' },
        { id: 'f', time: 50, sequence: 13, payloadText: '100% Hello_你好' },
        { id: 'g', time: 60, sequence: 14, payloadText: '1000 你好', msgFrom: user.id },
      ].map(row => ({ isRevoke: 0, isRead: 0, roleSessionId: 's', msgFrom: 'peer', ...row })),
    }),
  )

  // Results run from old to new even where the newest are picked. Both directions include the
  // second that is asked for: from 20, backward gives `bc` and forward `bce`. What is left out
  // differs by query: the first skips the revoked `e`, the second keeps it, and the plain forward
  // read even has the deleted `d`.
  it.each([
    ['newest to show', () => database.queryRecentnodelMessageList({ sid: 's', limit: 3 }), 'cfg'],
    ['newest of all', () => database.queryRecentMessageList({ sid: 's', limit: 3 }), 'efg'],
    ['the newest', () => database.queryMessageisRevoke({ id: 's' }), 'g'],
    ['before a second', () => database.queryMessageListByTime({ sid: 's', time: 20, direction: -1, limit: 2 }), 'bc'],
    ['after a second', () => database.queryMessageListByTime({ sid: 's', time: 20, direction: 1, limit: 3 }), 'bce'],
    ['forward', () => database.queryMessageListBySid({ sid: 's', time: 30 }), 'defg'],
    [
      'backward, filtered',
      () => database.queryMessageListBySid({ sid: 's', time: 30, direction: 0, condition: 'and isdel = 1' }),
      'd',
    ],
  ])('are read %s', async (_, query, expected) => {
    expect(ids(await query()).join('')).toBe(expected)
  })

  // `%` and `_` are taken literally and case is ignored: as a wildcard, `%` would find far more
  // than `f`. The revoked `e` stays hidden although its text fits, and the last three keywords fit
  // rows that a search leaves out by `fromRoleType` or `imMsgZovType`.
  it.each([
    ['你好', 'hgf'],
    ['100% hello_', 'f'],
    ['%', 'f'],
    ['剧情', ''],
    ['礼物', ''],
    ['进入了沉浸', ''],
  ])('are found by %s, newest first and page by page', async (keyword, expected) => {
    const message = { roleSessionId: 's', time: 60, isRevoke: 0 }
    // `h` has the same time as `g`, so with pages of one message a page ends between two equal
    // times. Neither may be lost or repeated.
    await database.insertItems({
      tableName: t_message,
      items: [
        { ...message, id: 'h', payloadText: '你好呀' },
        { ...message, id: 'plot', payloadText: '剧情', fromRoleType: 3 },
        { ...message, id: 'gift', payloadText: '礼物', imMsgZovType: 8 },
        { ...message, id: 'scene', payloadText: '林黛玉 进入了沉浸模式', imMsgZovType: 54 },
        { ...message, id: 'elsewhere', payloadText: '你好', roleSessionId: 't' },
      ],
    })
    let found = ''
    // The last message of a page is the place where the next begins. An empty page ends the loop
    // before its undefined `after` could start the search over.
    for (let after: SearchPlace | undefined, page; !page || page.length; after = page.at(-1)) {
      page = await database.searchMessages({ table: 'conversation', id: 's', keyword, limit: 1, after })
      found += page.map(({ id }) => id).join('')
    }
    expect(found).toBe(expected)
    // Conversations searched together must give the same order; `t` is not asked for, and `empty`
    // adds nothing.
    const all = await database.searchConversations({ ids: ['s', 'empty'], keyword, limit: 9 })
    expect(all.map(({ id }) => id).join('')).toBe(expected)
  })

  it('count as unread when somebody else sent them and has not taken them back', async () => {
    await database.updateItemsById({ tableName: t_message, ids: ['a'], kvs: [{ isRead: 1 }] })
    // Left are `b`, `c` and `f`: `a` is read, `d` deleted, `e` revoked and `g` the user's own.
    expect(await database.queryMessageUnreadCount({ id: 's' })).toBe(3)
  })

  it('mark a conversation as long as gifts and cards are open', async () => {
    const card = (id: string, imMsgZovType: number, extra = '') => ({
      id,
      imMsgZovType,
      extra,
      roleSessionId: 'x',
      flow: 'in',
      time: 100,
    })
    // The word `isClaimed` alone does not close the first one; the third carries the encoded form
    // of `"isClaimed":1` and is closed. All lie just after `minTime`.
    await database.insertItems({
      tableName: t_message,
      items: [
        card('gift', 8, 'isClaimed'),
        card('open', 24),
        card('claimed', 24, '%22isClaimed%22%3A1'),
        card('text', 1),
      ],
    })
    const found = await database.queryUnreadGiftMessages({ conversationIds: ['x', 's'], minTime: 99 })
    expect(ids(found).sort()).toEqual(['gift', 'open'])
  })
})

describe('groups', () => {
  // As text, these sequences would sort as 10, 11, 9.
  beforeEach(() =>
    database.insertGroupMessages({
      tableName: t_groupmessage,
      items: [9, 10, 11].map(sequence => ({
        id: `${sequence}`,
        groupid: '7',
        sequence,
        time: sequence,
        msgFrom: 'peer',
      })),
    }),
  )

  // The parameter `time` carries a sequence here, as a number or as text, and the bound itself is
  // left out. Compared as text, 9 would come after 10 and end up on the wrong side.
  it.each([
    ['newest', () => database.queryRecentGroupMessageList({ sid: '7', limit: 2 }), ['10', '11']],
    ['before a sequence', () => database.queryGroupMessageListByTime({ sid: '7', time: 10, direction: -1 }), ['9']],
    ['after a sequence', () => database.queryGroupMessageListByTime({ sid: '7', time: '10', direction: 1 }), ['11']],
  ])('order messages by sequence as a number: %s', async (_, query, expected) => {
    expect(ids(await query())).toEqual(expected)
  })

  it('clean themselves of messages older than a week where they are set to, once the service has told its time', async () => {
    const now = Math.floor(Date.now() / 1000) - (20 * DAY) / SECOND // this phone's clock is weeks ahead
    await database.insertItems({
      tableName: t_group,
      items: [
        { id: '7', autoCleanMsg: 1 },
        { id: '8', autoCleanMsg: 0 },
      ],
    })
    // A week has 604,800 seconds, so `old` is 200 seconds past it and `new` 800 short of it. By
    // the phone's own clock `new` would be weeks too old and would be lost.
    await database.insertGroupMessages({
      tableName: t_groupmessage,
      items: [
        { id: 'old', groupid: '7', time: now - 605_000 },
        { id: 'new', groupid: '7', time: now - 604_000 },
        { id: 'other', groupid: '8', time: 1 },
      ],
    })
    const left = async () => ids(await database.queryItems({ tableName: t_groupmessage })).sort()
    await ensureUserTables()
    expect(await left()).toContain('old')
    // Learning the time is enough to start the cleaning, which runs on its own; hence the polling.
    // The rows 9 to 11 from the set-up go as well, their times being far in the past.
    learnServiceTime(now)
    await expect.poll(left).toEqual(['new', 'other'])
    // Counts the groups that are set to clean, not the rows deleted: by now nothing old is left.
    expect(await database.cleanAllGroupMessagesOlderThan7Days()).toEqual({ cleanedGroups: 1 })
    // Puts the service's time back to the phone's, so that later tests don't run with a clock
    // weeks behind.
    learnServiceTime(Date.now() / 1000)
  })

  it('know which own role acts and what it may do', async () => {
    const member = (userroleid: string, more: object) => ({ id: `7${userroleid}`, groupid: '7', userroleid, ...more })
    // `c` is selected too, but belongs to `peer`: neither its selection nor its ownership may
    // count for the user.
    await database.insertItems({
      tableName: t_groupmember,
      items: [
        member('a', { userid: user.id, role: 'Member', isselect: 1 }),
        member('b', { userid: user.id, role: 'Admin' }),
        member('c', { userid: 'peer', role: 'Owner', isselect: 1 }),
      ],
    })
    // The user's `b` is an admin, but the selected `a` decides.
    expect(await database.queryuserGroupMemberisguanli({ groupid: '7' })).toBe(0)
    // Selecting `b` also has to deselect `a`, or the next query would answer both.
    await database.updategroupuserole({ groupid: '7', userroleid: 'b' })
    expect(ids(await database.querygroupuserole({ groupid: '7' }))).toEqual(['7b'])
    expect(await database.queryuserGroupMemberisguanli({ groupid: '7' })).toBe(1)
    expect(await database.queryuserGroupMemberisqunzhu({ groupid: '7' })).toBe(0)
  })
})
