import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { shieldApi } from '@/api'
import type { Post } from '@/api/records/post'
import { timeout } from '@/base/timing'
import * as notices from '@/host/notices'
import { sendPostMessage } from '@/messages/kinds/shares/send'
import { sendTextMessage } from '@/messages/kinds/talk/send'
import { useUserStore } from '@/stores/user'
import { useSharing } from './use-sharing'

const FRIENDS = Array.from({ length: 11 }, (_, index) => ({
  peerUserId: `u${index}`,
  peerUserRoleId: `r${index}`,
  peerUserRoleName: `friend ${index}`,
  peerPid: '1',
  peerUserHeadIcon: '',
  peerUserNum: '1',
  lastTime: index,
}))
vi.mock('@/messaging/friend-peers', () => ({
  listFriendConversationPeers: async () => FRIENDS,
  listGroupsOfRole: async () => [{ id: 'g', name: 'a group', avatar: '', lastTime: 99 }],
}))
vi.mock('@/messages/kinds/shares/send', () => ({ sendPostMessage: vi.fn() }))
vi.mock('@/messages/kinds/talk/send', () => ({ sendTextMessage: vi.fn() }))

it('sends a post to nine at most, none of whom refuses it, and keeps those whom it has missed', async () => {
  const toast = vi.spyOn(notices, 'toast').mockImplementation(() => {})
  vi.spyOn(shieldApi, 'getShieldStatus').mockImplementation((async ({
    targetUserRoleId,
  }: {
    targetUserRoleId: string
  }) => ({
    data: targetUserRoleId === 'r5' ? 2 : 0,
  })) as never)
  useUserStore().setUserRole({ id: 'me' })
  const words = ref('')
  const sharing = useSharing(() => ({ id: 'post' }) as Post, words)
  await flushPromises()
  const names = () =>
    sharing.receivers.value!.filter(({ sid }) => sharing.chosen.value.has(sid)).map(({ name }) => name)
  for (const receiver of sharing.receivers.value!) await sharing.toggle(receiver)
  expect(names()).toEqual(['a group', ...[10, 9, 8, 7, 6, 4, 3, 2].map(index => `friend ${index}`)])
  expect(toast.mock.calls.flat()).toEqual(['你已被对方屏蔽，无法分享', '最多选择9个好友', '最多选择9个好友'])

  for (const receiver of sharing.receivers.value!.slice(3))
    if (sharing.chosen.value.has(receiver.sid)) await sharing.toggle(receiver)
  words.value = '看'
  vi.mocked(sendPostMessage).mockImplementation((async ({ toId }: { toId: string }) => {
    if (toId === 'u10') throw new Error('offline')
  }) as never)
  await sharing.send()
  expect(toast).toHaveBeenLastCalledWith('已成功分享给2位好友，分享失败了1位')
  expect(names()).toEqual(['friend 10'])
  expect(vi.mocked(sendTextMessage).mock.calls.map(([{ toId }]) => toId)).toEqual(['g', 'u9'])

  vi.mocked(sendPostMessage).mockResolvedValue({} as never)
  await timeout(0.5) // the second of two quick taps doesn't count
  expect((await sharing.send()).map(({ name }) => name)).toEqual(['friend 10'])
  expect([names(), words.value]).toEqual([[], '看'])
})
