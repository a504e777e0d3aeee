import { expect, it } from 'vitest'
import { shownBalance } from './shown-balance'

it.each([
  [999_999, '999999'],
  [1_000_000, '100 W'],
  [1_005_000, '100.5 W'],
  [1_234_567, '123.5 W'],
  [25_000_000, '2500 W'],
])('tells %i as %s', (value, text) => {
  const { number, decimals, isInW } = shownBalance(value)
  expect(number.toFixed(decimals) + (isInW ? ' W' : '')).toBe(text)
})
