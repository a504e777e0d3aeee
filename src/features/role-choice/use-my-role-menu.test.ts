/*
 * Drives `hide` through its guards and on to the deletion, with the confirmation and the back-end
 * calls replaced. `inGroups` decides where the role is a member, `askConfirm` what the user
 * answers, and `hideMyRole` whether the back end accepts. The first table counts requests and list
 * reads and looks at the toast; the second declines each time and examines only the question.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { chatApi, userApi } from '@/api'
import type { UserRole } from '@/api/records/role'
import * as notices from '@/host/notices'
import { useMyRoleMenu } from './use-my-role-menu'

const askConfirm = vi.fn<(question: { content: string }) => Promise<boolean>>()
// `vi.mock` is hoisted above the imports, so its factory may touch `askConfirm` only inside
// `usePageShell`, which runs once the constant exists.
vi.mock('@/components/page-shell/use-page-shell', () => ({ usePageShell: () => ({ askConfirm }) }))
const toast = vi.spyOn(notices, 'toast')
const hideMyRole = vi.spyOn(userApi, 'hideMyRole')
const joined = vi.spyOn(chatApi, 'queryMyJoinedGroupList')
const refresh = vi.fn(async () => true)
const role = { id: '1' } as UserRole
// `mockClear` forgets calls but keeps implementations, so `refresh` goes on answering true.
// `askConfirm` is not cleared, which is why the question is read from `lastCall`.
beforeEach(() => void [toast, hideMyRole, refresh].forEach(call => call.mockClear()))

/** The back end's answer: groups by name, with the rank of each own role there. */
const inGroups = (groups: Record<string, Record<string, number>>) =>
  joined.mockResolvedValue({
    data: {
      dataList: Object.entries(groups).map(([groupName, ranks]) => ({
        groupName,
        myGroupMember: Object.entries(ranks).map(([id, permissionType]) => ({ groupUser: { id }, permissionType })),
      })),
    },
  } as any)

it.each([
  ['removes a role that nobody needs', 2, true, true, { requests: 1, reads: 1, says: '删除成功!' }],
  ['keeps it when the user thinks better of it', 2, false, true, { requests: 0, reads: 0 }],
  ['keeps the last one', 1, true, true, { requests: 0, reads: 0, says: '为保证您的演绎体验，至少保留一个角色' }],
  ['reports no success when the back end refuses', 2, true, false, { requests: 1, reads: 0 }],
])('%s', async (_, count, agrees, accepted, expected) => {
  hideMyRole.mockImplementation(async () => (accepted ? ({} as any) : Promise.reject(new Error('refused'))))
  const roles = { items: { value: Array<UserRole>(count).fill(role) }, refresh }
  inGroups({})
  askConfirm.mockResolvedValue(agrees)
  await useMyRoleMenu(roles).hide(role)
  const [requests, reads] = [hideMyRole.mock.calls.length, refresh.mock.calls.length]
  // `toEqual` treats an undefined `says` like a missing one, so the rows without it demand that no
  // toast appeared.
  expect({ requests, reads, says: toast.mock.calls[0]?.[0] }).toEqual(expected)
})

// The role under test has id 1. In the second row it sits in 诗社 and 茶会 but not in 书院, which makes
// 2 groups; 确认 right after the count proves that no handover is mentioned. In the third, rank 100
// makes it the owner of 茶会.
it.each([
  ['no word of groups that others are in', { 诗社: { 2: 100 } }, /^[^群]*$/],
  ['that it leaves its groups', { 诗社: { 1: 0, 2: 100 }, 茶会: { 1: 1 }, 书院: { 2: 0 } }, /退出所在的2个群聊，确认/],
  ['which of them lose their owner', { 诗社: { 1: 0 }, 茶会: { 1: 100 } }, /2个群聊，由TA担任群主的“茶会”将转让/],
])('asks before a role is deleted, with %s', async (_, groups, words) => {
  inGroups(groups)
  askConfirm.mockResolvedValue(false)
  // Two roles are needed to get past the guard for the last one; otherwise no question would be
  // asked.
  await useMyRoleMenu({ items: { value: [role, role] }, refresh }).hide(role)
  expect(askConfirm.mock.lastCall![0].content).toMatch(words)
})
