import { beforeEach, expect, it, vi } from 'vitest'
import { gameApi } from '@/api'
import { readExtra, writeExtra } from '@/base/read-extra'
import { events } from '@/host/events'
import * as notices from '@/host/notices'
import { pages } from '@/host/pages'
import { messaging } from '@/messaging/current-client'
import { database } from '@/messaging/store/database'
import { acceptGameInvite, refuseGameInvite } from './answer-game-invite'

const ids = { messageId: 'm1', gameGroupId: 'g1', fromUserRoleId: '1', toUserRoleId: '2' }
const card = {
  id: 'row',
  conversationID: 'C2Cu1',
  sequence: '3',
  random: '4',
  time: 5,
  extra: writeExtra({ gameGroupId: 'g1' }),
}

const find = vi.spyOn(database, 'queryItemsbykey')
const update = vi.spyOn(database, 'updateItemsById').mockResolvedValue(undefined as never)
const modify = vi.fn()
messaging.client = { modifyMessage: modify } as never
const accept = vi.spyOn(gameApi, 'acceptNSWCGame')
const refuse = vi.spyOn(gameApi, 'refuseNSWCGame')
const open = vi.fn()
vi.spyOn(pages, 'here').mockReturnValue({ open } as never)
const toast = vi.spyOn(notices, 'toast').mockReturnValue(undefined as never)
const told = vi.fn()
events.on('GAME_NSWC_STATUS_CHANGED', told)

beforeEach(() => {
  vi.clearAllMocks()
  find.mockResolvedValue({ items: [card], count: 1 } as never)
  modify.mockResolvedValue({})
  for (const call of [accept, refuse]) call.mockResolvedValue({} as never)
})
const stored = () => readExtra(update.mock.calls[0]![0].kvs[0]!.extra)

it('accepts: the back end hears of it, the card changes also when the service is away, and the game opens', async () => {
  modify.mockRejectedValue(new Error('offline'))
  await acceptGameInvite(ids)
  expect(accept).toHaveBeenCalledWith({ groupId: 'g1', fromUserRoleId: '1', toUserRoleId: '2' })
  await expect.poll(() => told).toHaveBeenCalledWith({ messageId: 'm1', gameStatus: 5 })
  expect(stored()).toEqual({ gameGroupId: 'g1', gameStatus: 5 })
  expect(open).toHaveBeenCalledWith(
    'pages/game/yousay-iguess',
    expect.objectContaining({ groupId: 'g1', messageId: 'm1' }),
  )
})

it('refuses without a card too, and leaves one alone that it cannot read', async () => {
  find.mockResolvedValueOnce({ items: [], count: 0 } as never)
  await refuseGameInvite(ids)
  find.mockResolvedValueOnce({ items: [{ ...card, extra: '{broken' }], count: 1 } as never)
  await refuseGameInvite(ids)
  expect(refuse).toHaveBeenCalledTimes(2)
  expect(toast.mock.calls).toEqual([['已拒绝游戏邀请'], ['已拒绝游戏邀请']])
  expect([update, modify, told].map(({ mock }) => mock.calls.length)).toEqual([0, 0, 0])
})

it.each([
  ['接受失败，请重试', { messageId: '' }, () => {}],
  ['接受失败，游戏信息不完整', { gameGroupId: '' }, () => {}],
  ['接受失败，角色信息不完整', { toUserRoleId: '' }, () => {}],
  ['接受失败，消息不存在', {}, () => find.mockResolvedValue({ items: [], count: 0 } as never)],
  ['接受失败，查询消息出错', {}, () => find.mockRejectedValue(new Error('disk'))],
  ['接受失败，请稍后再试', {}, () => accept.mockRejectedValue({})],
])('tells "%s" and opens no game', async (text, missing, fail) => {
  fail()
  await acceptGameInvite({ ...ids, ...missing })
  expect(toast.mock.calls).toEqual([[text]])
  expect(open).not.toHaveBeenCalled()
})
