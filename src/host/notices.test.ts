import { expect, it, vi } from 'vitest'
import { giveUpWait, waitWith } from './notices'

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
