import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { onShow } from '@/host/pages'
import { standIn } from '@/host/stand-in'
import { useShelves } from './use-shelves'

vi.mock('@/host/pages', () => ({ onShow: vi.fn(), onHide: vi.fn(), whenShown: async () => {} }))
const show = () => vi.mocked(onShow).mock.lastCall![0]()

const load = vi.fn()
const read = vi.fn()
beforeEach(() => {
  load.mockReset().mockResolvedValue([
    { type: 1, title: '礼物' },
    { type: 2, title: '头像框' },
  ])
  read.mockReset().mockImplementation(async type => ({ dataList: [{ id: `${type}-${read.mock.calls.length}` }] }))
})

function open(first?: number) {
  let shelves!: ReturnType<typeof useShelves<{ id: string }>>
  mount({ setup: () => ((shelves = useShelves<{ id: string }>({ load, read, first })), () => null) })
  show()
  return shelves
}
/** Which were read since the last question. */
async function readNow() {
  await flushPromises()
  const types = read.mock.calls.map(([type]) => type)
  read.mockClear()
  return types
}

it('reads a shelf when it is first looked at, and again once another page lay above', async () => {
  const { tab, listOf, refresh } = open()
  expect(await readNow()).toEqual([1])
  tab.value = 1
  expect(await readNow()).toEqual([2])
  tab.value = 0
  expect(await readNow()).toEqual([])
  show()
  expect(await readNow()).toEqual([1])
  tab.value = 1
  expect(await readNow()).toEqual([2])
  refresh()
  expect(await readNow()).toEqual([2])
  expect(listOf(1).items.value).toHaveLength(1)

  read.mockRejectedValueOnce(new Error('offline'))
  refresh()
  expect(await readNow()).toEqual([2])
  standIn.network('wifi')
  expect(await readNow()).toEqual([2])

  // An empty one stays so when the answer is lost.
  read.mockResolvedValueOnce({ dataList: [] }).mockRejectedValueOnce(new Error('offline'))
  for (let times = 0; times < 2; times++) {
    refresh()
    await readNow()
  }
  expect([listOf(2).items.value, listOf(2).failed.value]).toEqual([[], false])
})

it('opens with the first shelf while it is not known which there are, and asks for them again', async () => {
  load.mockRejectedValueOnce(new Error('offline'))
  const shelves = open(1)
  expect(await readNow()).toEqual([1])
  expect([shelves.record.state.value, shelves.current.value]).toEqual(['failed', 1])
  await shelves.record.reload()
  expect([shelves.record.state.value, shelves.tabs.value.length, await readNow()]).toEqual(['loaded', 2, []])
})
