/*
 * Measures 19 of 20 items at 500 px each and looks at which are drawn at several offsets.
 */
import { expect, it, vi } from 'vitest'
import { HOUR } from '@/base/durations'
import { createLbModule } from './lb-module'

it('leaves empty what lies far from the screen, once its height is known', () => {
  vi.useFakeTimers()
  const { init, setGroupInfo, checkEmpty, clear } = createLbModule()
  setGroupInfo({ pageHeight: 800 }, 'feed')
  const drawnAt = (scrollTop: number) => {
    // A judgement is kept for 60 ms; with less, the former offset's answers would come back.
    vi.advanceTimersByTime(60)
    return Array.from({ length: 20 }, (_, index) => index).filter(index => !checkEmpty(index, scrollTop, 'feed'))
  }
  expect(drawnAt(0)).toHaveLength(20)
  for (let index = 0; index < 19; index++) init({ group: 'feed', index, height: 500 })
  expect(drawnAt(0)).toEqual([0, 1, 2, 3, 4, 19])
  // Item 6 is empty as 5000 > 3000 + 800 + 1000; item 19 is unmeasured and so drawn.
  expect(drawnAt(5000)).toEqual([7, 8, 9, 10, 11, 12, 13, 14, 19])
  expect(checkEmpty(0, 0, 'feed')).toBe(true) // judged a moment ago
  vi.setSystemTime(Date.now() - HOUR)
  expect(drawnAt(0)).toEqual([0, 1, 2, 3, 4, 19])
  clear('feed')
  expect(drawnAt(5000)).toHaveLength(20)
  vi.useRealTimers()
})
