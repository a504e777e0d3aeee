/*
 * Checks bondStage against the real table of levels, at the worths where a grade or star changes
 * and at both ends.
 */
import { expect, it } from 'vitest'
import { bondStage } from '@/base/bond-value'
import { bondLevels } from './levels'

// Nine steps of 10 lead to grade 10 at 90. The first star begins there too, with steps of 20, so
// its next grade is at 110.
it.each([
  ['a new one', 'SR', 0, 0, { grade: 1, currentLevelBondValue: 0, nextBondValue: 10, hasDrillLevel: 0 }],
  ['just below a grade', 'SR', 0, 79, { grade: 8, currentLevelBondValue: 70, nextBondValue: 80, hasDrillLevel: 0 }],
  ['on it', 'SR', 0, 80, { grade: 9, nextBondValue: 90, hasDrillLevel: 0 }],
  ['that may rise', 'SR', 0, 90, { grade: 10, nextBondValue: 90, hasDrillLevel: 1, isFull: false }],
  ['just lifted', 'SR', 1, 90, { grade: 1, currentLevelBondValue: 90, nextBondValue: 110, hasDrillLevel: 1 }],
  ['lifted late', 'SR', 1, 5000, { grade: 10, hasDrillLevel: 2 }],
  ['with all stars of its card', 'N', 1, 5000, { grade: 10, hasDrillLevel: 1, isFull: true }],
  ['with all stars there are', 'UR', 6, 1e6, { grade: 10, hasDrillLevel: 6, isFull: true }],
  ['worth less than its stars', 'UR', 3, 0, { grade: 1, hasDrillLevel: 3 }],
])('tells where a bond stands: %s', (_, bondQuality, drillLevel, bondValue, stage) => {
  // toMatchObject compares just the fields that a row names.
  expect(bondStage(bondLevels, { bondQuality, drillLevel, bondValue })).toMatchObject(stage)
})
