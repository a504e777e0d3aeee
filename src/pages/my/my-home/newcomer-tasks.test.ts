import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { HOUR } from '@/base/durations'
import { onHide, onShow } from '@/host/pages'
import NewcomerTasks from './newcomer-tasks.vue'

vi.mock('@/host/pages', () => ({ onHide: vi.fn(), onShow: vi.fn() }))
beforeEach(() => void vi.useFakeTimers())

const show = (expireTime: string) => {
  const block = mount(NewcomerTasks, { props: { isSeven: true, expireTime, hasNews: false } })
  const after = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms)
    return [block.find('p').text(), block.emitted('over')?.length ?? 0]
  }
  return { block, after }
}

it('counts the first days down, also while another page lay over it, and tells once that they are over', async () => {
  const { block, after } = show('101:00:05')
  expect(await after(1000)).toEqual(['剩 101:00:04', 0])
  vi.mocked(onHide).mock.lastCall![0]()
  await after(101 * HOUR)
  vi.mocked(onShow).mock.lastCall![0]()
  expect(await after(1000)).toEqual(['剩 00:00:03', 0])
  expect(await after(3000)).toEqual(['剩 00:00:00', 1])
  expect(await after(3000)).toEqual(['剩 00:00:00', 1])
  // The back end's clock was behind.
  await block.setProps({ expireTime: '00:00:02' })
  expect(await after(3000)).toEqual(['剩 00:00:00', 2])
})

it('follows a new answer, and leaves alone what is no clock', async () => {
  const { block, after } = show('3天')
  expect(await after(5000)).toEqual(['剩 3天', 0])
  await block.setProps({ expireTime: '00:00:09' })
  expect(await after(2000)).toEqual(['剩 00:00:07', 0])
})
