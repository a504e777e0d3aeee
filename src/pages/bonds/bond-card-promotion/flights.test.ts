import { expect, it } from 'vitest'
import { flightsOf } from './flights'

const fly = (giftCount: number, critGiftIndexes?: string) =>
  flightsOf({ friendship: 10, giftCount, icon: '' }, { critGiftIndexes, critMultiple: 2 }).map(flight => flight.worth)

it('lets each gift bring its worth, those that count twice the double', () => {
  expect(fly(3)).toEqual([10, 10, 10])
  expect(fly(5, '2,5')).toEqual([10, 20, 10, 10, 20])
})

it('lets many gifts fly together, and loses none', () => {
  const worths = fly(99_999, '1,50000,99999')
  expect(worths.length).toBeLessThanOrEqual(20)
  expect(worths.reduce((sum, worth) => sum + worth, 0)).toBe(10 * 100_002)
})
