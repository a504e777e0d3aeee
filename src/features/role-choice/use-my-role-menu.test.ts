import { beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import type { UserRole } from '@/api/records/role'
import * as notices from '@/host/notices'
import { useMyRoleMenu } from './use-my-role-menu'

const askConfirm = vi.fn<() => Promise<boolean>>()
vi.mock('@/components/page-shell/use-page-shell', () => ({ usePageShell: () => ({ askConfirm }) }))
const toast = vi.spyOn(notices, 'toast')
const hideMyRole = vi.spyOn(userApi, 'hideMyRole')
const refresh = vi.fn(async () => true)
const role = { id: '1' } as UserRole
beforeEach(() => void [toast, hideMyRole, refresh].forEach(call => call.mockClear()))

it.each([
  ['removes a role that nobody needs', 2, true, true, { requests: 1, reads: 1, says: '删除成功!' }],
  ['keeps it when the user thinks better of it', 2, false, true, { requests: 0, reads: 0 }],
  ['keeps the last one', 1, true, true, { requests: 0, reads: 0, says: '为保证您的演绎体验，至少保留一个角色' }],
  ['reports no success when the back end refuses', 2, true, false, { requests: 1, reads: 0 }],
])('%s', async (_, count, agrees, accepted, expected) => {
  hideMyRole.mockImplementation(async () => (accepted ? ({} as any) : Promise.reject(new Error('refused'))))
  const roles = { items: { value: Array<UserRole>(count).fill(role) }, refresh }
  askConfirm.mockResolvedValue(agrees)
  await useMyRoleMenu(roles).hide(role)
  const [requests, reads] = [hideMyRole.mock.calls.length, refresh.mock.calls.length]
  expect({ requests, reads, says: toast.mock.calls[0]?.[0] }).toEqual(expected)
})
