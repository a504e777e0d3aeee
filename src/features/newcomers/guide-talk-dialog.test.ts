import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import GuideTalkDialog from './guide-talk-dialog.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function talk(props = {}) {
  const dialog = mount(GuideTalkDialog, {
    props: { show: true, word: '<b>你好</b>呀', ...props },
    global: { stubs: { teleport: true, transition: true } },
  })
  const wait = async (time: number) => {
    vi.advanceTimersByTime(time)
    await nextTick()
  }
  return {
    dialog,
    wait,
    said() {
      const words = dialog.find('p').element.cloneNode(true) as Element
      words.querySelectorAll('.unsaid').forEach(rest => rest.remove())
      return words.textContent
    },
    tapBox: () => dialog.find('.talk').trigger('click'),
    tapBeside: () => dialog.find('.guide-talk-dialog').trigger('click'),
    closed: () => dialog.emitted('close')?.length ?? 0,
  }
}

it('types its line, shows the rest at a tap, and closes at the next one, but not at once', async () => {
  const { wait, said, tapBox, tapBeside, closed } = talk()
  await wait(50)
  expect(said()).toBe('你')
  await tapBox()
  expect([said(), closed()]).toEqual(['你好呀', 0])
  await wait(450)
  await tapBox()
  await tapBeside()
  expect(closed()).toBe(0)
  await wait(400)
  await tapBox()
  await tapBeside()
  expect(closed()).toBe(1)
})

it('begins anew with another line and each time that it opens', async () => {
  const { dialog, wait, said, tapBeside, closed } = talk()
  await wait(1000)
  await dialog.setProps({ word: '再见' })
  await wait(50)
  expect(said()).toBe('再')
  await dialog.setProps({ show: false })
  await dialog.setProps({ show: true })
  await tapBeside()
  expect([said(), closed()]).toEqual(['', 0])
})
