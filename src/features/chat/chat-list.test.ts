import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { PAGE } from '@/host/page-stack'
import ChatList from './chat-list.vue'

test('only what is new rises: not what remains when the last message goes, nor what is read anew', async () => {
  const moving: (string | null)[] = []
  Element.prototype.animate = vi.fn(function (this: Element) {
    moving.push(this.textContent)
    return {} as Animation
  })
  const [hello, oops, sorry] = ['你好', '说错了', '对不起'].map(text => ({ text }))
  const list = mount(ChatList<{ text: string }>, {
    props: { rows: [hello!, oops!], rowKey: ({ text }) => text },
    global: { provide: { [PAGE as symbol]: { isShown: true } } },
    slots: { default: ({ row }: { row: { text: string } }) => row.text },
  })
  await list.setProps({ rows: [hello!] })
  await nextTick()
  expect(moving).toEqual([])
  await list.setProps({ rows: [hello!, sorry!] })
  await nextTick()
  expect(moving.splice(0)).toEqual(['你好对不起', '对不起'])
  await list.setProps({ rows: [hello!, { ...sorry! }] })
  await nextTick()
  expect(moving).toEqual([])
})
