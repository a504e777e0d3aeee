/*
 * Checks where a held row lands, how the list is reordered and how fast it scrolls near its edges.
 */
import { expect, it } from 'vitest'
import { edgeSpeed, moved, targetOf } from './sorting'

it.each([
  [1, 1.4, 2],
  [1, 1.5, 3],
  [3, -1.5, 2],
  [3, -1.6, 1],
  [4, 3, 4],
  [0, -3, 0],
])('drops row %i, held %f rows lower, at place %i of 5', (from, rows, to) => {
  // `Math.round(-1.5)` is -1, so row 3 lands at 2, while -1.6 takes it to 1.
  expect(targetOf(from, rows * 80, 80, 5)).toBe(to)
  // Without a row height the row stays.
  expect(targetOf(from, rows * 80, 0, 5)).toBe(from)
})

it('moves a row both ways', () => {
  expect(moved(['a', 'b', 'c', 'd'], 0, 2)).toEqual(['b', 'c', 'a', 'd'])
  expect(moved(['a', 'b', 'c', 'd'], 3, 1)).toEqual(['a', 'd', 'b', 'c'])
})

it.each([
  [150, 5],
  [101, 9.9],
  [250, 0],
  [450, -5],
  [100, 0],
  [510, 0],
])('scrolls under a finger at %i px by %f px a step', (y, speed) => {
  expect(edgeSpeed(y, { top: 100, bottom: 500 })).toBeCloseTo(speed)
})
