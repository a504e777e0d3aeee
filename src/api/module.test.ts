import { beforeEach, expect, test, vi } from 'vitest'
import { toast } from '@/host/notices'
import { request } from './http-client'
import { createModule } from './module'
import { get, post } from './operation'
import { connectSession, session } from './session'

vi.mock('./http-client', () => ({ request: vi.fn() }))
vi.mock('@/host/notices', () => ({ toast: vi.fn() }))

const role = { current: 'role-1', account: 'role-0' }
beforeEach(() => {
  vi.mocked(request).mockClear()
  Object.assign(role, { current: 'role-1', account: 'role-0' })
  connectSession({
    ...session,
    userId: () => 'user-1',
    roleId: () => role.current,
    accountRoleId: () => role.account,
  })
})

const api = createModule({
  named: get('/named', 'a b pageNum', { defaults: { pageNum: 1 } }),
  any: post('/any', '*', { fill: { userId: 'user', userRoleId: 'role' } }),
  role: get('/role', 'userRoleId', { fill: { userRoleId: 'role' } }),
  callerOrRole: get('/callerOrRole', 'userRoleId', { fill: { userRoleId: 'callerOrRole' } }),
  roleOrAccount: get('/roleOrAccount', '', { fill: { userRoleId: 'roleOrAccount' } }),
})
const sent = () => vi.mocked(request).mock.lastCall![2]

test('only named keys are sent; unset ones take their default or stay away, null is a value', () => {
  void api.named({ a: null, b: undefined, ...{ c: 3 } })
  expect(sent()).toStrictEqual({ a: null, pageNum: 1 })
  void api.any({ event: 'x', userId: 'forged' })
  expect(sent()).toStrictEqual({ event: 'x', userId: 'user-1', userRoleId: 'role-1' })
})

test('the acting role is read at the moment of the call', () => {
  void api.role({ userRoleId: 'mine' })
  expect(sent()).toEqual({ userRoleId: 'role-1' })
  role.current = 'role-2'
  void api.role()
  expect(sent()).toEqual({ userRoleId: 'role-2' })
  void api.callerOrRole({ userRoleId: 'mine' })
  expect(sent()).toEqual({ userRoleId: 'mine' })
  void api.callerOrRole({ userRoleId: '' })
  expect(sent()).toEqual({ userRoleId: 'role-2' })

  role.current = ''
  void api.roleOrAccount()
  expect(sent()).toEqual({ userRoleId: 'role-0' })
  role.account = ''
  void api.roleOrAccount()
  expect(sent()).toEqual({ userRoleId: '' })
})

test('a purchase is asked for again under its id when the answer was lost, and anew after any answer', async () => {
  const { buy } = createModule({ buy: post('/buy', 'itemId', { once: true }) })
  const ids: unknown[] = []
  const attempt = async (itemId: string, failure?: unknown) => {
    if (failure) vi.mocked(request).mockRejectedValueOnce(failure)
    await buy({ itemId }).catch(() => {})
    ids.push(sent()!.requestId)
  }
  await attempt('hat', { code: 504, message: '' })
  expect(toast).toHaveBeenCalledOnce()
  await attempt('cap')
  await attempt('hat', { code: 1001, message: '余额不足', data: null })
  await attempt('hat')
  await attempt('hat')
  expect(ids[2]).toBe(ids[0])
  expect(new Set(ids).size).toBe(4)
  expect(toast).toHaveBeenCalledOnce()
})
