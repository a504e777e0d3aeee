import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { standIn } from '@/host/stand-in'
import { useUserStore } from '@/stores/user'
import { requestAvatar } from './missing-avatars'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('asks for a whole screen at once, and again for what a lost network kept away', async () => {
  const wear = vi.spyOn(userApi, 'getUserUsingItemList')
  wear.mockRejectedValueOnce(new Error('Offline'))
  wear.mockImplementation((async ({ userRoleIds }: { userRoleIds: string[] }) => ({
    data: { dataList: userRoleIds.map(userRoleId => ({ userRoleId, roleHeadIcon: `${userRoleId}.png` })) },
  })) as never)
  for (const id of ['a', 'b', 'a', '']) requestAvatar(id)
  await vi.advanceTimersByTimeAsync(1000)
  standIn.network('none')
  standIn.network('wifi')
  await vi.advanceTimersByTimeAsync(1000)
  requestAvatar('a')
  standIn.network('wifi')
  await vi.advanceTimersByTimeAsync(1000)
  expect(wear.mock.calls).toEqual([[{ userRoleIds: ['a', 'b'] }], [{ userRoleIds: ['a', 'b'] }]])
  expect(useUserStore().userAvatarCache.avatarMap.get('b')?.avatar).toBe('b.png')
})
