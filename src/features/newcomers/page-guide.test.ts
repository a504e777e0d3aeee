import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { PAGE } from '@/host/page-stack'
import { useUserStore } from '@/stores/user'
import PageGuide from './page-guide.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** On a page that comes to the front. */
function openGuide() {
  const listeners = { show: new Set<() => void>(), hide: new Set() }
  const page = { id: 1, route: { path: 'pages/star/star-home' }, query: {}, listeners }
  const guide = mount(PageGuide, {
    props: { steps: [{ text: '这就是你的星球' }], isDue: () => true },
    global: { provide: { [PAGE as symbol]: page }, stubs: { StepGuide: { template: '<b>guide</b>' } } },
  })
  listeners.show.forEach(show => show())
  return guide
}

it('shows nobody about who has a menu open', async () => {
  useUserStore().$patch({ instructInfoLoaded: true })
  const menu = document.body.appendChild(document.createElement('menu'))
  menu.style.visibility = 'visible'
  vi.spyOn(menu, 'getClientRects').mockReturnValue([new DOMRect()] as unknown as DOMRectList)
  const guide = openGuide()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(guide.text()).toBe('')
  menu.remove()
  await vi.advanceTimersByTimeAsync(1000)
  expect(guide.text()).toBe('guide')
})

it.each([
  ['shows about once its words have come', true, 'guide'],
  ['but not where something else has begun by then, such as a gift on its way', false, ''],
])('%s', async (_, isReady, shown) => {
  let answer = () => {}
  useUserStore().loadUserInstructInfo = () => new Promise(resolve => (answer = () => resolve([])))
  const guide = openGuide()
  await vi.advanceTimersByTimeAsync(2000)
  await guide.setProps({ isReady })
  answer()
  await flushPromises()
  expect(guide.text()).toBe(shown)
})
