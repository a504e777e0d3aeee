/*
 * Pins the switch of units: 1,000,000 / 10,000 gives "100.0w".
 */
import { expect, it } from 'vitest'
import { shortBalance } from './coins'

it('tells large balances in a few letters', () => {
  expect([999_999, 1_000_000, 123_456_789].map(shortBalance)).toEqual(['999999', '100.0w', '1.2e'])
})
