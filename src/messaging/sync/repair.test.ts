import { signIn, useNewUser } from '../fixture'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { DAY } from '@/base/durations'
import { database } from '../store/database'
import { MessageSync } from './message-sync'

const user = useNewUser()

const friend = (id: string, more: object = {}) => ({
  id,
  userIdA: user.id,
  userRoleIdA: 'mine',
  roleNameA: '阿澈',
  userIdB: 'peer',
  userRoleIdB: 'theirs',
  roleNameB: '小雨',
  ...more,
})
const conversation = (id: string, more: object = {}) => ({
  id,
  conversationID: 'C2Cpeer',
  conversationType: 'C2C',
  isdel: 0,
  istop: 0,
  ...more,
})
const message = (id: string, more: object = {}) => ({
  id,
  conversationID: 'C2Cpeer',
  conversationType: 'C2C',
  msgFrom: 'peer',
  msgTo: user.id,
  isRead: 0,
  isdel: 0,
  roleSessionId: 'R2R-theirs-theirs',
  fromUserRoleId: 'theirs',
  toUserRoleId: 'theirs',
  time: 5,
  sequence: 1,
  payloadText: '走失的一句',
  payload: '%7B%22text%22%3A%22走失的一句%22%7D',
  ...more,
})

const insert = (tableName: 'friend' | 'conversation' | 'message', ...items: object[]) =>
  database.insertItems({ tableName, items })
const sound = { meUserRoleId: 'mine', peerUserRoleId: 'theirs' }

describe('misfiled one-to-one data', () => {
  beforeEach(() => insert('friend', friend('f')))

  it('moves to the conversation that the friend list proves, and leaves no empty one behind', async () => {
    await insert('conversation', conversation('R2R-mine-theirs', sound), conversation('R2R-theirs-theirs'))
    await insert('message', message('a'), message('b', { msgFrom: user.id, msgTo: 'peer', time: 4 }))
    expect(await MessageSync.queryInvalidC2CMessageConversations()).toMatchObject({
      summary: { candidateMessageCount: 2, repairableMessageCount: 2, skippedConversationCount: 0 },
      conversations: [{ type: 'repairable', targetRoleSessionIds: ['R2R-mine-theirs'], messageCount: 2 }],
    })
    expect(await MessageSync.repairInvalidC2CMessageConversations()).toMatchObject({
      repairedMessageCount: 2,
      repairedConversationIds: ['R2R-mine-theirs'],
      skippedByCycle: false,
      removedVirtualConversationIds: ['R2R-theirs-theirs'],
    })
    const { items } = await database.queryRecentMessageList({ sid: 'R2R-mine-theirs' })
    expect(items).toMatchObject([
      { id: 'b', fromUserRoleId: 'mine', toUserRoleId: 'theirs' },
      { id: 'a', fromUserRoleId: 'theirs', fromUserRoleName: '小雨' },
    ])
    expect((await database.queryConversationWithFriend()).items).toMatchObject([
      { id: 'R2R-mine-theirs', lastText: '走失的一句', lastTime: 5, unread: 1, friendRelationStatus: 1 },
    ])
  })

  it.each([
    ['self_account_message_ambiguous', () => message('a', { msgFrom: user.id }), {}],
    ['physical_user_invalid', () => message('a', { msgTo: 'somebody' }), {}],
    ['conversation_id_mismatch', () => message('a', { conversationID: 'C2Cother' }), {}],
    ['friend_not_unique', () => message('a'), { isdel: 1 }],
  ])('stays where nothing is proven: %s', async (reason, misfiled, more) => {
    await insert('conversation', conversation('R2R-mine-theirs', { ...sound, ...more }))
    await insert('message', misfiled())
    const result = await MessageSync.repairInvalidC2CMessageConversations()
    expect(result).toMatchObject({ repairedMessageCount: 0, skipped: [{ messageId: 'a', reason }] })
    expect((await database.queryRecentMessageList({ sid: 'R2R-theirs-theirs' })).count).toBe(1)
  })

  it('gives conversations back the roles of their id', async () => {
    await insert(
      'conversation',
      conversation('R2R-mine-theirs', { meUserRoleId: 'mine', peerUserRoleId: 'mine' }),
      conversation('R2R-mine-unknown', { meUserRoleId: 'x' }),
    )
    expect(await MessageSync.repairInvalidC2CMessageConversations()).toMatchObject({
      repairedInvalidConversationCount: 1,
      skippedConversations: [{ conversationId: 'R2R-mine-unknown', reason: 'conversation_friend_missing' }],
    })
    const { items } = await database.queryItems({ tableName: 'conversation', where: "id = 'R2R-mine-theirs'" })
    expect(items).toMatchObject([{ meUserRoleName: '阿澈', peerUserRoleId: 'theirs', friendRelationStatus: 1 }])
  })

  it('is looked for once a week, unless the clock was set back', async () => {
    const run = async () => (await MessageSync.repairInvalidC2CMessageConversations()).skippedByCycle
    const now = Date.now()
    const clock = vi.spyOn(Date, 'now')
    const at = async (days: number) => {
      clock.mockReturnValue(now + days * DAY)
      return run()
    }
    expect([await at(0), await at(6), await at(7), await at(1)]).toEqual([false, true, false, false])
    clock.mockRestore()
    signIn('')
    await expect(run()).rejects.toThrow('userId 不能为空')
  })
})
