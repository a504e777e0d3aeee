import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import CDlgInfo from './c-dlg-info.vue'
import ChooseActions from './choose-actions.vue'

const backRequests = vi.hoisted((): (() => boolean)[] => [])
vi.mock('@/host/pages', async load => ({
  ...(await load<object>()),
  onBackRequest: (handler: () => boolean) => backRequests.push(handler),
}))

const items = [{ name: '复制' }, { name: '删除' }]
const confirm = () => {
  const dialog = mount(CDlgInfo)
  return { dialog, ask: () => dialog.vm.clickShow({ content: '真的吗？', showCancel: true }) }
}
const choose = () => {
  const dialog = mount(ChooseActions)
  return { dialog, ask: () => dialog.vm.clickShow({ items }) }
}
type Open = ReturnType<typeof confirm | typeof choose>

const tap = (selector: string) => (open: Open) => open.dialog.find(selector).trigger('click')
const endings: [string, (open: Open) => unknown][] = [
  ['a tap beside it', tap('.van-overlay')],
  ['back, which stays on the page', () => expect(backRequests.at(-1)!()).toBe(true)],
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

it('locks the confirm button for whole seconds; cancel stays open', async () => {
  vi.useFakeTimers()
  const dialog = mount(CDlgInfo)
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
  const dialog = mount(CDlgInfo)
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
