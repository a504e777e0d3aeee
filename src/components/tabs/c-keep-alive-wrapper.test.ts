/*
 * Mounts the tabs with ten entries and checks which panels have content, which events a tap
 * causes, and where the selection goes when the list shrinks. Entry 3 is disabled and entry 9
 * unopened, so both kinds of tap can be tried on one list.
 */
import { mount } from '@vue/test-utils'
import { beforeAll, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import CKeepAliveWrapper from './c-keep-alive-wrapper.vue'

beforeAll(() => {
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe() {}
      disconnect() {}
    },
  )
})

const tabs = Array.from({ length: 10 }, (_, id) => ({ id, title: `第${id}页`, disabled: id === 3, unopened: id === 9 }))
const open = (props = {}) => mount(CKeepAliveWrapper, { props: { tabs, lazy: true, ...props } })
/**
 * The indexes of the panels with text in them; a panel that isn't built is there but empty.
 */
const builtIn = (wrapper: ReturnType<typeof open>) =>
  wrapper.findAll('[role=tabpanel]').flatMap((panel, index) => (panel.text() ? [index] : []))
const tap = (wrapper: ReturnType<typeof open>, index: number) => wrapper.findAll('[role=tab]')[index]!.trigger('click')

it('builds panels near the open one and keeps those that were open', async () => {
  // The list often comes from the back end, after the page.
  const wrapper = open({ tabs: [] })
  await wrapper.setProps({ tabs })
  expect(builtIn(wrapper)).toEqual([0, 1])
  await tap(wrapper, 5)
  expect(builtIn(wrapper)).toEqual([0, 1, 4, 5, 6])
  await tap(wrapper, 8)
  // 4 and 6 were only neighbours of 5 and are empty again, while 5 itself was open and stays.
  expect(builtIn(wrapper)).toEqual([0, 1, 5, 7, 8, 9])
})

it('tells of the taps that switch, not of what the page itself changes', async () => {
  const wrapper = open({ active: 1 })
  await wrapper.setProps({ active: 2 })
  // 2 is open already, 3 is disabled and 9 is unopened: none of them switches, and only 9 has an
  // event of its own.
  for (const index of [2, 3, 9]) await tap(wrapper, index)
  expect(Object.keys(wrapper.emitted()).filter(name => name !== 'click')).toEqual(['unopened-tab-click'])
  await tap(wrapper, 4)
  // The old index is 2, so the change made by the page counts although it was not emitted.
  expect(wrapper.emitted('change')).toEqual([[{ index: 4, tab: tabs[4], oldIndex: 2, oldTab: tabs[2] }]])
  expect(wrapper.emitted('update:active')).toEqual([[4]])
})

it('stays within a list that has become shorter', async () => {
  const wrapper = open({ defaultActive: 7 })
  await wrapper.setProps({ tabs: tabs.slice(0, 3) })
  await nextTick()
  // Index 7 no longer exists among three tabs, so the last one, index 2, is selected.
  expect(wrapper.find('[aria-selected=true]').text()).toBe('第2页')
})
