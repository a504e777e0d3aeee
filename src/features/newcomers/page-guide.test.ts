import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { PAGE } from '@/host/page-stack'
import { useUserStore } from '@/stores/user'
import PageGuide from './page-guide.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('shows nobody about who has a menu open', async () => {
  useUserStore().$patch({ instructInfoLoaded: true })
  const listeners = { show: new Set<() => void>(), hide: new Set() }
  const page = { id: 1, route: { path: 'pages/star/star-home' }, query: {}, listeners }
  const guide = mount(PageGuide, {
    props: { steps: [{ text: '这就是你的星球' }], isDue: () => true },
    global: { provide: { [PAGE as symbol]: page }, stubs: { StepGuide: { template: '<b>guide</b>' } } },
  })
  const menu = document.body.appendChild(document.createElement('menu'))
  menu.style.visibility = 'visible'
  vi.spyOn(menu, 'getClientRects').mockReturnValue([new DOMRect()] as unknown as DOMRectList)
  listeners.show.forEach(show => show())
  await vi.advanceTimersByTimeAsync(10_000)
  expect(guide.text()).toBe('')
  menu.remove()
  await vi.advanceTimersByTimeAsync(1000)
  expect(guide.text()).toBe('guide')
})
