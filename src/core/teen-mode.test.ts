import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { barState, tabBar } from '@/host/tab-bar'
import { useCommonConfigsStore } from '@/stores/common-configs'
import { useUserStore } from '@/stores/user'
import { tabBarSettings } from './routes'
import { setChildState, teenMode } from './teen-mode'

const switched = vi.spyOn(pages, 'switchTab').mockResolvedValue()
const ask = vi.spyOn(userApi, 'getChildState')
const visibleTabs = () => barState.items.filter(({ visible }) => visible !== false).map(({ label }) => label)

beforeEach(() => {
  setActivePinia(createPinia())
  localStorage.clear()
  tabBar.setUp(tabBarSettings)
  switched.mockClear()
  useUserStore().setUser({ id: 'u1' })
})

it('leaves a teen the chats and the own page, also before the next start has asked', async () => {
  ask.mockResolvedValue({ code: 200, message: '', data: { adolescentStatus: 1, isSetPassword: true } } as never)
  expect(await setChildState({ isSkip: false })).toBe(false)
  expect([visibleTabs(), switched.mock.calls.length]).toEqual([['消息', '我'], 0])
  expect(await setChildState()).toBe(true)
  expect(switched).toHaveBeenCalledWith('pages/chat/chat-home')
  useUserStore().setTheme('dark')
  expect([visibleTabs(), barState.middle.width, storage.get('theme')]).toEqual([['消息', '我'], 0, 'dark'])
  expect([barState.style.backgroundColor, barState.items[0]!.icon]).toEqual(['#303035', '/static/dark_theme/chat.png'])

  setActivePinia(createPinia())
  expect(teenMode()).toBe(0)
  useUserStore().setUser({ id: 'u1' })
  expect(teenMode()).toBe(1)
})

it('gives the tabs back when the mode has ended', async () => {
  const { setConfig } = useCommonConfigsStore()
  setConfig({ adolescentStatus: 1 })
  await setChildState()
  setConfig({ adolescentStatus: 0 })
  expect(await setChildState()).toBe(false)
  expect(visibleTabs()).toHaveLength(4)
})
