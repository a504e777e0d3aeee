import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import { Popup } from './popup'

it('lies above whatever was open before it, wherever that was put', async () => {
  const shown = reactive({ dialog: false, list: false })
  const wrapper = mount({
    render: () => [
      h(Popup, { show: shown.dialog, zIndex: 10070, class: 'dialog' }),
      h(Popup, { show: shown.list, class: 'list' }),
    ],
  })
  const levelOf = (name: string) => Number((wrapper.find(`.${name}`).element as HTMLElement).style.zIndex)
  shown.dialog = true
  await nextTick()
  shown.list = true
  await nextTick()
  expect([levelOf('dialog'), levelOf('list')]).toEqual([10070, 10071])
  shown.dialog = shown.list = false
  await nextTick()
  shown.list = true
  await nextTick()
  expect(levelOf('list')).toBe(2000)
})
