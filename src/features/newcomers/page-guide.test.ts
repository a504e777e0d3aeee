import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { PAGE } from '@/host/page-stack'
import { useUserStore } from '@/stores/user'
import PageGuide from './page-guide.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([true, false])('waits for its words, and begins only where its page is still ready: %s', async isReady => {
  let answer = () => {}
  useUserStore().loadUserInstructInfo = () => new Promise(resolve => (answer = () => resolve([])))
  const page = { route: {}, listeners: { show: new Set<() => void>(), hide: new Set() }, backRequests: [] }
  const guide = mount(PageGuide, {
    props: { steps: [{ text: '这就是你的星球' }], isDue: () => true },
    global: { provide: { [PAGE as symbol]: page }, stubs: { StepGuide: true } },
  })
  page.listeners.show.forEach(tell => tell())
  await flushPromises()
  vi.advanceTimersByTime(2000)
  await guide.setProps({ isReady }) // a parcel may be on its way by now
  answer()
  await flushPromises()
  expect(guide.findComponent({ name: 'StepGuide' }).exists()).toBe(isReady)
})
