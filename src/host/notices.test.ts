import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { giveUpWait, showLoading, waitWith } from './notices'

const isCovered = () => {
  const notice = document.querySelector<HTMLElement>('.van-toast--loading')
  return notice !== null && notice.style.display !== 'none'
}

it('frees the page for good when the user leaves a wait and its answer comes later', async () => {
  vi.useFakeTimers()
  let answer = () => {}
  void waitWith(new Promise<void>(resolve => (answer = resolve)))
  await vi.advanceTimersByTimeAsync(300)
  expect(isCovered()).toBe(true)
  giveUpWait()
  await vi.runAllTimersAsync()
  expect(isCovered()).toBe(false)
  answer()
  await vi.runAllTimersAsync()
  expect(isCovered()).toBe(false)
})

it('covers the page until the last who asked for it has ended, each its own, and never for good', async () => {
  vi.useFakeTimers()
  const text = () => document.querySelector('.van-toast--loading')!.textContent
  const [endOrder, endUpload] = [showLoading('创建订单'), showLoading('上传中')]
  await nextTick()
  expect(text()).toBe('上传中')
  endUpload()
  endUpload()
  await nextTick()
  expect([isCovered(), text()]).toEqual([true, '创建订单'])
  endOrder()
  await vi.runAllTimersAsync()
  expect(isCovered()).toBe(false)

  showLoading('没有回音')
  await nextTick()
  expect(isCovered()).toBe(true)
  await vi.advanceTimersByTimeAsync(61_000)
  expect(isCovered()).toBe(false)
})
