import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { immersionApi } from '@/api'
import { lostNetwork } from '@/api/failures'
import { events } from '@/host/events'
import ActRow from './act-row.vue'
import ActList from './immersion-scene-config-modal.vue'

const page = vi.hoisted(() => ({ show: () => {} }))
// No page stands around the sheet here.
vi.mock('@/host/pages', async load => ({
  ...(await load<object>()),
  onBackRequest: () => () => {},
  onShow: (fn: () => void) => (page.show = fn),
}))

const acts = Array.from({ length: 45 }, (_, index) => ({
  actId: String(index),
  orderIndex: index + 1,
  status: 0,
  title: `${index}`,
  content: '雨',
  backgroundImage: '',
}))
const list = vi.spyOn(immersionApi, 'queryImmersionSceneList').mockImplementation((async ({
  pageNum,
  pageSize,
}: {
  pageNum: number
  pageSize: number
}) => {
  const end = pageNum * pageSize
  const dataList = acts.slice(end - pageSize, end)
  return { data: { dataList, totalNum: acts.length, hasMore: end < acts.length ? 1 : 0 } }
}) as never)

async function open() {
  const sheet = mount(ActList, { attachTo: document.body })
  const closed = sheet.vm.clickShow({ theaterId: 't', storyId: 's' })
  const rows = () => sheet.findAllComponents(ActRow)
  await vi.waitFor(() => expect(rows()).toHaveLength(20))
  return { sheet, closed, rows, sorted: () => sheet.findComponent({ name: 'DraggableSortList' }) }
}
afterEach(() => void vi.useRealTimers())

it('reads the acts page by page, and all that it has again when its page comes back', async () => {
  const { sheet, rows, sorted } = await open()
  for (const count of [40, 45]) {
    sorted().vm.$emit('scrolltolower')
    await vi.waitFor(() => expect(rows()).toHaveLength(count))
  }
  page.show()
  expect(list).toHaveBeenLastCalledWith(expect.objectContaining({ pageNum: 1, pageSize: 60 }))
  sheet.unmount()
})

it('puts a moved act back when the back end refuses', async () => {
  const { sheet, rows, sorted } = await open()
  const sort = vi.spyOn(immersionApi, 'sortOrderImmersionScene').mockRejectedValue({ code: 1001 })
  sorted().vm.$emit('sortChange', { fromIndex: 0, toIndex: 2 })
  const titles = () =>
    rows()
      .slice(0, 3)
      .map(row => row.props('act').title)
  await sheet.vm.$nextTick()
  expect(sort).toHaveBeenCalledWith({ theaterId: 't', storyId: 's', sourceActId: '0', targetActId: '3' })
  await vi.waitFor(() => expect(titles()).toEqual(['0', '1', '2']))
  sheet.unmount()
})

it('closes when the back end says that the editing is over, not when a heartbeat is lost', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const { sheet, closed } = await open()
  const beat = vi.spyOn(immersionApi, 'heartbeatImmersionSceneEdit').mockRejectedValueOnce(lostNetwork())
  beat.mockResolvedValue({ code: 1014 } as never)
  const ended = vi.fn()
  events.on('immersion-heartbeat-terminated', ended)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(ended).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(30_000)
  await closed
  expect(ended).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(90_000)
  expect(beat).toHaveBeenCalledTimes(2)
  sheet.unmount()
})
