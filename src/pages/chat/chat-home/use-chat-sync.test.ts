import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { MINUTE } from '@/base/durations'
import { phone } from '@/host/phone'
import { storage } from '@/host/storage'
import { lastSyncKey } from '@/messaging/store/user-tables'
import { MessageSync } from '@/messaging/sync/message-sync'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'
import { useChatSync } from './use-chat-sync'

const shows = vi.hoisted(() => [] as (() => void)[])
vi.mock('@/host/pages', () => ({ onShow: (fn: () => void) => shows.push(fn) }))

const sync = vi.spyOn(MessageSync, 'syncFromIMSDK')
const lastSync = () => storage.get(lastSyncKey('me'))

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-08T12:00:00') })
  storage.clear()
  useUserStore().setUser({ id: 'me' })
  sync.mockReset().mockResolvedValue(undefined)
  shows.length = 0
})
enableAutoUnmount(afterEach)
afterEach(() => void vi.useRealTimers())

function open() {
  let state!: ReturnType<typeof useChatSync>
  mount({ setup: () => void (state = useChatSync()), render: () => null })
  return state
}

async function show(after = 0) {
  vi.setSystemTime(Date.now() + after)
  shows.forEach(fn => fn())
  await flushPromises()
  return sync.mock.calls.length
}

it('syncs on the first show, then when ten minutes have passed', async () => {
  storage.set(lastSyncKey('me'), Date.now() / 1000)
  open()
  expect(await show()).toBe(1)
  expect(await show(9 * MINUTE)).toBe(1)
  expect(await show(2 * MINUTE)).toBe(2)
})

it('begins six days back, and tries again after a failure: on the next show, or when the network is back', async () => {
  sync.mockRejectedValue(new Error('offline'))
  open()
  await show()
  expect(new Date(lastSync() * 1000)).toEqual(new Date('2026-03-02T00:00:00'))
  expect(await show()).toBe(2)
  sync.mockResolvedValue(undefined)
  phone.network.emit('wifi')
  await flushPromises()
  expect(lastSync() * 1000).toBe(Date.now())
  expect(await show()).toBe(3)
})

it('tells of a sync that takes long, and gives it up after a minute', async () => {
  const redDots = useRedDotStore()
  redDots.$patch({ friendRequest: 1, isFirstCount: true })
  sync.mockReturnValue(new Promise(() => {}))
  const { loading, isFirstSync, hasFailed } = open()
  await show()
  expect([isFirstSync.value, loading.value]).toEqual([true, false])
  await vi.advanceTimersByTimeAsync(1000)
  expect(loading.value).toBe(true)
  await vi.advanceTimersByTimeAsync(MINUTE)
  expect([isFirstSync.value, loading.value, hasFailed.value]).toEqual([false, false, true])
  expect(redDots.ofChats).toBe(1) // what is known of a new device's chats
  // What is shown now stays through later ones.
  expect(open().isFirstSync.value).toBe(false)
})
