import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import BackButton from './back-button.vue'

it('keeps the second of two quick taps from what lies beneath, and no other', () => {
  const beneath = document.body.appendChild(document.createElement('button'))
  const opened = vi.fn()
  beneath.addEventListener('click', opened)
  const back = mount(BackButton, { attachTo: document.body })
  const tap = (element: Element, clientX: number) =>
    element.dispatchEvent(new MouseEvent('click', { bubbles: true, clientX, clientY: 20 }))

  tap(back.element, 20)
  tap(beneath, 24)
  expect([back.emitted('click')?.length, opened.mock.calls.length]).toEqual([1, 0])
  tap(beneath, 200)
  expect(opened).toHaveBeenCalledOnce()
})
