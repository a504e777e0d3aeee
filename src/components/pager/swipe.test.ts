/*
 * Pins the limits at which a finger gets a direction, a row resists at its ends, and a release
 * changes the panel.
 */
import { expect, it } from 'vitest'
import { directionOf, followed, releasedOn } from './swipe'

it.each([
  [5, 0, undefined],
  [6, 0, 'horizontal'],
  [-30, 19, 'horizontal'],
  [30, 25, undefined],
  [10, -16, 'vertical'],
])('a finger that went %i, %i moves %s', (dx, dy, direction) => expect(directionOf(dx, dy)).toBe(direction))

// At an end 30% of the way is followed, counted up to one panel's width: 1000 px gives 0.3 * 300 =
// 90.
it.each([
  [0, 100, 30],
  [0, 1000, 90],
  [0, -100, -100],
  [1, 100, 100],
  [2, -100, -30],
])('panel %i of 3 follows a finger by %i with %i', (index, dx, offset) =>
  expect(followed(dx, { index, count: 3, width: 300 })).toBe(offset),
)

// A flick counts only when speed and offset have the same sign, so -40 px at 0.8 stays.
it.each([
  ['too short', 1, 50, 0, 1],
  ['far enough', 1, 51, 0, 0],
  ['far enough to the left', 1, -51, 0, 2],
  ['a flick', 1, -20, -0.8, 2],
  ['a flick back at the end of a drag', 1, -40, 0.8, 1],
  ['beyond the last', 2, -80, -1, 2],
])('a release that is %s: from %i by %i', (_, index, offset, speed, target) =>
  expect(releasedOn(offset, speed, { index, count: 3, width: 300 }, 50)).toBe(target),
)
