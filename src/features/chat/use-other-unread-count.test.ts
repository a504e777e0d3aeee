import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { database } from '@/messaging/store/database'
import { useRedDotStore } from '@/stores/red-dots'
import { useOtherUnreadCount } from './use-other-unread-count'

const rows = vi.spyOn(database, 'queryItemsbykey')

it.each([
  ['a conversation', { unread: 3 }, 7],
  ['a group', { unread: 4, selfInfo: 0 }, 6],
  ['a silent group, which the total leaves out', { unread: 9, selfInfo: 1 }, 10],
  ['a silent friend, whom the total leaves out', { unread: 9, isMuted: 1 }, 10],
  ['a conversation that has just been read', { unread: 12 }, 0],
  ['one that is not stored yet', undefined, 10],
])('counts what waits outside %s', async (_, row, others) => {
  rows.mockResolvedValue({ items: row ? [row] : [] } as never)
  useRedDotStore().$patch({ friendChatUnread: 10 })
  const { otherUnreadCount } = useOtherUnreadCount({ currentSid: 'sid', isGroup: false })
  await flushPromises()
  expect(otherUnreadCount.value).toBe(others)
})
