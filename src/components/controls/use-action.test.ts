import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { lostNetwork } from '@/api/failures'
import { untilAnswered } from '@/api/until-answered'
import * as notices from '@/host/notices'
import { useAction } from './use-action'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('runs one work at a time, and answers whether it was done', async () => {
  const { act, isBusy } = useAction()
  const work = vi.fn(() => new Promise(resolve => setTimeout(resolve, 3000)))
  const first = act(work)
  expect(isBusy.value).toBe(true)
  await vi.advanceTimersByTimeAsync(2000)
  expect(await act(work)).toBe(false)
  await vi.advanceTimersByTimeAsync(1000)
  expect(await first).toBe(true)
  expect(isBusy.value).toBe(false)
  expect(await act(() => {})).toBe(true)
  expect(await act(work)).toBe(false) // the second of two quick taps
  expect(work).toHaveBeenCalledOnce()
})

test('can be tried again after a refusal, and hides no fault of its own', async () => {
  const reported = vi.fn()
  vi.stubGlobal('reportError', reported)
  const { act } = useAction()
  expect(await act(() => Promise.reject({ code: 1001, message: '余额不足', data: null }))).toBe(false)
  expect(reported).not.toHaveBeenCalled()
  vi.advanceTimersByTime(500)
  const fault = new TypeError('x is undefined')
  expect(await act(() => Promise.reject(fault))).toBe(false)
  expect(reported).toHaveBeenCalledWith(fault)
})

test('tells of a lost network at every tap, unless the user reads of it already', async () => {
  const toast = vi.spyOn(notices, 'toast')
  const { act } = useAction()
  const lost = lostNetwork()
  const tap = async (said?: string) => {
    await act(() => {
      if (said) notices.toast(said)
      return Promise.reject(lost)
    })
    await vi.advanceTimersByTimeAsync(2000)
  }
  await tap('恢复后会自动完成')
  await tap()
  await tap()
  expect(toast.mock.calls.flat()).toEqual(['恢复后会自动完成', '网络波动...', '网络波动...'])
})

test('tells whoever taps again that an answer was lost and is still asked for', async () => {
  const toast = vi.spyOn(notices, 'toast').mockClear()
  const { act } = useAction()
  const ask = vi
    .fn()
    .mockRejectedValueOnce({ code: 502, message: '' })
    .mockRejectedValueOnce({ code: 502, message: '' })
  void act(() => untilAnswered(ask))
  await vi.advanceTimersByTimeAsync(2000)
  void act(ask)
  expect(toast.mock.calls.flat()).toEqual(['网络波动...'])
  await vi.advanceTimersByTimeAsync(3000)
  expect([ask.mock.calls.length, await act(() => {})]).toEqual([3, true])
})
