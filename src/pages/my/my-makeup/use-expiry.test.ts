import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { learnServiceTime } from '@/base/service-clock'
import type { Thing } from '@/features/items/item-rules'
import { useExpiry } from './use-expiry'

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 1, 4) })
  // The phone is ten minutes fast.
  learnServiceTime(Date.now() / 1000 - 600)
})
afterEach(() => {
  learnServiceTime(Date.now() / 1000)
  vi.useRealTimers()
})

it('counts the last hour by the clock of the services, and tells once when it is over', async () => {
  const worn = shallowRef<Thing>()
  const onExpired = vi.fn()
  let timeLeft!: ReturnType<typeof useExpiry>
  const view = mount({ setup: () => ((timeLeft = useExpiry(() => worn.value, onExpired)), () => null) })
  const after = (seconds: number) => (vi.advanceTimersByTime(seconds * 1000), timeLeft.value)

  worn.value = { itemId: 'royal', deadlineTime: '2026-01-01 12:50:30' }
  await nextTick()
  const texts = [0, 31, 56 * 60, 3 * 60, 57, 1].map(after)
  expect(texts).toEqual(['', '59分', '3分', '59秒', '02秒', '01秒'])
  expect(onExpired).not.toHaveBeenCalled()
  after(1)
  worn.value = { ...worn.value }
  await nextTick()
  after(60)
  expect(onExpired).toHaveBeenCalledOnce()
  const item = worn.value
  for (const told of [undefined, item]) {
    worn.value = told
    await nextTick()
  }
  expect(onExpired.mock.calls).toEqual([
    [item, false],
    [item, true],
  ])
  view.unmount()
})
