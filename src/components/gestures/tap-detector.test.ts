/*
 * Takes a detector through whole touches on a faked clock, as it reads `Date.now()`.
 */
import { expect, it, vi } from 'vitest'
import { createTapDetector } from './tap-detector'

vi.useFakeTimers()
const touch = (x: number, y = 0) => ({ touches: [{ clientX: x, clientY: y }], changedTouches: [] }) as never
const release = (x: number, y = 0) => ({ touches: [], changedTouches: [{ clientX: x, clientY: y }] }) as never

// Both limits are met closely: 499 ms is a tap and 500 is not, and 11 px is too far even when the
// finger returns.
it.each([
  ['a short touch that stays in its place', 499, [touch(10)], release(10), true],
  ['a long hold', 500, [], release(0), false],
  ['a release elsewhere', 100, [], release(0, 11), false],
  ['a finger that has come back', 100, [touch(0, -11)], release(0), false],
])('knows %s', (_, ms, moves, end, isTap) => {
  const detector = createTapDetector()
  detector.start(touch(0))
  moves.forEach(detector.move)
  vi.advanceTimersByTime(ms)
  expect(detector.end(end)).toBe(isTap)
  // The first `end` has used up the start.
  expect(detector.end(end)).toBe(false)
  detector.start(touch(0))
  detector.cancel()
  expect(detector.end(release(0))).toBe(false)
})
