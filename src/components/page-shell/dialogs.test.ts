import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { PAGE } from '@/host/page-stack'
import CDlgInfo from './c-dlg-info.vue'
import ChooseActions from './choose-actions.vue'

const page = { backRequests: [] as (() => boolean)[] }
const global = { provide: { [PAGE as symbol]: page } }
/** True when the page stays. */
const goBack = () => [...page.backRequests].reverse().some(handler => handler())
enableAutoUnmount(afterEach)
beforeEach(() => void vi.useFakeTimers({ toFake: ['performance'] }))
afterEach(() => void vi.useRealTimers())

const items = [{ name: '复制' }, { name: '删除' }]
const confirm = () => {
  const dialog = mount(CDlgInfo, { global })
  return { dialog, ask: () => dialog.vm.clickShow({ content: '真的吗？', showCancel: true }) }
}
const choose = () => {
  const dialog = mount(ChooseActions, { global })
  return { dialog, ask: () => dialog.vm.clickShow({ items }) }
}
type Open = ReturnType<typeof confirm | typeof choose>

const tap = (selector: string) => (open: Open) => open.dialog.find(selector).trigger('click')
const endings: [string, (open: Open) => unknown][] = [
  [
    'a tap beside it, once it has settled',
    async open => {
      await tap('.van-overlay')(open)
      expect(open.dialog.find('.van-overlay').isVisible()).toBe(true)
      vi.advanceTimersByTime(310)
      await tap('.van-overlay')(open)
    },
  ],
  ['back, which stays on the page', () => expect(goBack()).toBe(true)],
  ['opening anew', open => void open.ask()],
  ['leaving the page', open => open.dialog.unmount()],
]

it.each([
  ...endings.flatMap(([name, end]) => [
    { name, kind: 'confirm', create: confirm, end, answer: undefined },
    { name, kind: 'sheet', create: choose, end, answer: '' },
  ]),
  { name: 'the confirm button', kind: 'confirm', create: confirm, end: tap('.filled'), answer: 1 },
  { name: 'the cancel button', kind: 'confirm', create: confirm, end: tap('.plain'), answer: 2 },
  { name: 'an item', kind: 'sheet', create: choose, end: tap('li + li'), answer: items[1] },
])('$name settles the caller of a $kind', async ({ create, end, answer }) => {
  const open = create()
  const asked = open.ask()
  await open.dialog.vm.$nextTick()
  await end(open)
  expect(await asked).toEqual(answer)
})

it('goes back through open dialogs from the last one that opened, then leaves the page', async () => {
  const question = confirm()
  const sheet = choose()
  const answers: unknown[] = []
  const ends = [sheet.ask().then(() => answers.push('sheet')), question.ask().then(() => answers.push('question'))]
  expect([goBack(), goBack(), goBack()]).toEqual([true, true, false])
  await Promise.all(ends)
  expect(answers).toEqual(['question', 'sheet'])
})

it('locks the confirm button for whole seconds; cancel stays open', async () => {
  vi.useFakeTimers()
  const dialog = mount(CDlgInfo, { global })
  const settled = vi.fn()
  const locked = { showCancel: true, disabledDuration: 2 }
  void dialog.vm.clickShow(locked)
  void dialog.vm.clickShow(locked).then(settled) // the end of the first question leaves this lock alone
  await dialog.vm.$nextTick()
  const button = dialog.find('.filled')
  const texts = [button.text()]
  await button.trigger('click')
  for (let second = 0; second < 2; second++) {
    await vi.advanceTimersByTimeAsync(1000)
    texts.push(button.text())
  }
  expect(texts).toEqual(['确定(2)', '确定(1)', '确定'])
  expect(settled).not.toHaveBeenCalled()
  await button.trigger('click')
  await vi.advanceTimersByTimeAsync(0)
  expect(settled).toHaveBeenCalledWith(1)
  vi.useRealTimers()
})

it('draws the emphasis of a markup and nothing that runs or loads', async () => {
  const dialog = mount(CDlgInfo, { global })
  void dialog.vm.clickShow({
    content: 'not this',
    renderContent:
      '<b style="color:#f57b66;background:url(x)">52</b> 币<br><img src=x onerror=alert(1)>' +
      '<a href="javascript:alert(1)">链接</a><script>alert(1)</script><p onclick="alert(1)">好</p>',
  })
  await dialog.vm.$nextTick()
  const content = dialog.find('.content')
  expect(content.text()).toBe('52 币链接好')
  expect([...content.element.querySelectorAll('*')].map(({ localName }) => localName)).toEqual(['b', 'br', 'p'])
  expect(content.html()).not.toMatch(/url|javascript|onclick/)
  expect(content.find('b').attributes('style')).toContain('color')
})
