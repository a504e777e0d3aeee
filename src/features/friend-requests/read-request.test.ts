import { expect, test } from 'vitest'
import type { FriendApplication } from '@/api/records/friend'
import { readRequest } from './read-request'

const [ME, OTHER] = ['7', '8']

test.each<[string, Partial<FriendApplication>, Partial<ReturnType<typeof readRequest>>, string]>([
  ['received, open', { status: 1 }, { isMyTurn: true, isWaiting: false, state: '' }, 'A'],
  ['received, accepted', { status: 2 }, { isMyTurn: false, state: '已通过' }, 'A'],
  ['received, ignored', { status: 5 }, { isMyTurn: false, state: '已忽略' }, 'A'],
  ['of a state that is not known', { status: 4 }, { isMyTurn: false, isWaiting: false, state: '' }, 'A'],
  ['sent, open', { userIdA: ME, userIdB: OTHER, status: 1 }, { isWaiting: true, state: '等待处理' }, 'B'],
  ['sent, refused', { userIdA: ME, userIdB: OTHER, status: 3 }, { isWaiting: false, state: '已拒绝' }, 'B'],
  ['sent, ignored: not told', { userIdA: ME, userIdB: OTHER, status: 5 }, { isWaiting: true, state: '等待处理' }, 'B'],
  ['between own roles, open', { userIdA: ME, userIdB: ME, status: 1 }, { isMyTurn: true, isFromMe: false }, 'A'],
])('a friend request %s', (_, fields, expected, peer) => {
  const { userIdA, userIdB, status } = { userIdA: OTHER, userIdB: ME, ...fields }
  const request = { userIdA, userIdB, initiatorUserId: userIdA, status, userRoleIdA: 'A', userRoleIdB: 'B' }
  // Ids may come as numbers.
  const view = readRequest(request as FriendApplication, Number(ME) as unknown as string)
  expect(view).toMatchObject(expected)
  expect(view.peer.userRoleId).toBe(peer)
  expect(view.own.userRoleId).toBe(peer === 'A' ? 'B' : 'A')
})
