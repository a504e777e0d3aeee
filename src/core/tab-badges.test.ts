import { createPinia, setActivePinia } from 'pinia'
import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { barState, tabBar } from '@/host/tab-bar'
import { useRedDotStore } from '@/stores/red-dots'
import { tabBarSettings } from './routes'
import { startTabBadges } from './tab-badges'

let stop = () => {}
const shown = () => [0, 3].map(index => barState.items[index]!.badge || barState.items[index]!.dot)

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  tabBar.setUp(tabBarSettings)
  stop = startTabBadges()
})
afterEach(() => {
  stop()
  vi.useRealTimers()
})

it('follows the red dots: the chat tab after a burst, my home at once', async () => {
  const redDots = useRedDotStore()
  redDots.$patch({ friendChatUnread: 99, everyTask: 3 })
  await nextTick()
  expect(shown()).toEqual([false, true])
  await vi.advanceTimersByTimeAsync(400)
  redDots.$patch({ friendChatUnread: 100, followerUnreadCount: 7 })
  await vi.advanceTimersByTimeAsync(400)
  expect(shown()).toEqual([false, '7'])
  await vi.advanceTimersByTimeAsync(100)
  expect(shown()).toEqual(['99+', '7'])
  redDots.$patch({ friendChatUnread: 0, followerUnreadCount: 0, everyTask: 0 })
  await vi.advanceTimersByTimeAsync(500)
  expect(shown()).toEqual([false, false])
})
