import { nextTick } from 'vue'
import { expect, it } from 'vitest'
import { tabBar } from '@/host/tab-bar'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'
import { keepChatCounts } from './kept-counts'
import { tabBarSettings } from './routes'

it('tells of a new device’s chats once all is counted, and of known ones from the start, each account of its own', async () => {
  tabBar.setUp(tabBarSettings)
  const store = useUserStore()
  const redDots = useRedDotStore()
  const signIn = (id: string) => (store.resetAll(), store.setUser({ id }))
  keepChatCounts()

  signIn('u1')
  redDots.$patch({ friendRequest: 1 })
  expect(redDots.ofChats).toBe(0)
  redDots.$patch({ friendChatUnread: 5, isFirstCount: false })
  await nextTick()
  expect(redDots.ofChats).toBe(6)

  signIn('u2')
  await nextTick()
  expect(redDots.ofChats).toBe(0)
  signIn('u1')
  expect(redDots.ofChats).toBe(6)
  redDots.$patch({ friendRequest: 0 })
  expect(redDots.ofChats).toBe(5)
})
