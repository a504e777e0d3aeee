import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { phone } from '@/host/phone'
import { messaging } from '@/messaging/current-client'
import { useUserStore } from '@/stores/user'
import { useConnectionNotice } from './use-connection-notice'

let show = () => {}
vi.mock('@/host/pages', () => ({ onShow: (fn: () => void) => (show = fn) }))

beforeEach(() => {
  vi.useFakeTimers()
  useUserStore().setUser({ id: 'me' })
  Object.assign(messaging, { userID: 'me', isReady: true })
})
enableAutoUnmount(afterEach)
afterEach(() => void vi.useRealTimers())

it('tells of a lost service only when it stays away, and at once of a lost network', async () => {
  let state!: ReturnType<typeof useConnectionNotice>
  mount({ setup: () => void (state = useConnectionNotice()), render: () => null })
  const after = async (ms: number) => {
    await nextTick()
    await vi.advanceTimersByTimeAsync(ms)
    return state.notice.value
  }
  show()
  expect(await after(6000)).toBe('')
  messaging.isReady = false
  expect(await after(4000)).toBe('')
  expect(await after(2000)).toContain('已断开')
  show()
  expect(await after(0)).toBe('')
  expect(await after(6000)).toContain('已断开')
  phone.network.emit('none')
  expect(await after(0)).toContain('网络不可用')
  phone.network.emit('wifi')
  messaging.isReady = true
  expect(await after(0)).toBe('')
})
