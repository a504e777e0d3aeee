import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { toPx } from '@/host/layout'
import { storage } from '@/host/storage'
import { useScrollTip } from './use-scroll-tip'

const FAR = toPx(2430)

function openChooser() {
  let tip!: ReturnType<typeof useScrollTip>
  mount({ setup: () => ((tip = useScrollTip()), () => null) })
  return tip
}

beforeEach(() => {
  setActivePinia(createPinia())
  storage.clear()
  vi.useFakeTimers({ now: new Date(2026, 4, 1, 23, 59) })
})
afterEach(() => void vi.useRealTimers())

it('helps once a day, far down, for ten seconds', () => {
  const { showScrollTip, onScrolledTo } = openChooser()
  const scrollTo = (top: number) => (onScrolledTo(top), showScrollTip.value)
  expect([scrollTo(FAR), scrollTo(FAR + 1), scrollTo(FAR), scrollTo(FAR + 1)]).toEqual([false, true, false, false])

  vi.setSystemTime(new Date(2026, 4, 2, 0, 1))
  const { showScrollTip: shownAgain, onScrolledTo: scroll } = openChooser()
  scroll(FAR + 1)
  vi.advanceTimersByTime(9_999)
  expect(shownAgain.value).toBe(true)
  vi.advanceTimersByTime(1)
  expect(shownAgain.value).toBe(false)
})
