import { expect, it } from 'vitest'
import { filledShare } from './activity'

const five = [20, 40, 60, 80, 100]

it.each([
  [five, 0, 0],
  [five, 5, 0.05],
  [five, 20, 0.1],
  [five, 40, 0.3],
  [five, 50, 0.4],
  [five, 99, 0.89],
  [five, 100, 1],
  [[20, 40], 30, 0.5],
  [[20, 40, 60], 60, 1],
  [[], 30, 0],
])('fills the bar of %j at %i to %f', (thresholds, score, share) => {
  expect(filledShare(thresholds, score)).toBeCloseTo(share)
})
