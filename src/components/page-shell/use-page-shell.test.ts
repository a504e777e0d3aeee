import { mount } from '@vue/test-utils'
import { defineComponent, h, nextTick } from 'vue'
import { expect, it, vi } from 'vitest'
import { PAGE } from '@/host/page-stack'
import { openShell, type PageShell } from './page-shells'
import { usePageShell } from './use-page-shell'

const confirm = vi.fn<PageShell['confirm']>()
const Shell = defineComponent({
  setup(_, { slots, expose }) {
    expose(openShell({ isShowingCurrentPage: true, confirm } as unknown as PageShell))
    return () => slots.default?.()
  },
})

function openPage(isBound: boolean) {
  const reached: Record<string, ReturnType<typeof usePageShell>> = {}
  const Part = defineComponent(() => {
    reached.part = usePageShell()
    return () => null
  })
  const Page = defineComponent(() => {
    const shell = (reached.page = usePageShell())
    return () => h(Shell, isBound ? { ref: shell.cPageRef } : {}, () => h(Part))
  })
  const route = { path: 'pages/test/any' }
  const page = mount(Page, { global: { provide: { [PAGE as symbol]: { id: 7, route, query: {} } } } })
  return { page, reached }
}

it.each([false, true])('a page and its parts reach the dialogs of its shell; bound by the page: %s', async isBound => {
  const { page, reached } = openPage(isBound)
  await nextTick()
  for (const { askConfirm, cPageRef } of Object.values(reached)) {
    expect(cPageRef.value?.isShowingCurrentPage).toBe(true)
    confirm.mockResolvedValueOnce(1).mockResolvedValueOnce(2)
    expect([await askConfirm({ content: '删除？' }), await askConfirm({ content: '删除？' })]).toEqual([true, false])
  }
  page.unmount()
  expect(await reached.page!.askConfirm({ content: '删除？' })).toBe(false)
})
