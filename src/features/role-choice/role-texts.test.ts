/*
 * Checks the limit and rounding of short player counts, and when a picture address gains a
 * thumbnail query.
 */
import { expect, it } from 'vitest'
import { appendThumbnail, formatUserCount } from './role-texts'

it.each([
  [undefined, '0'],
  [9999, '9999'],
  ['10000', '1w'],
  [12_345, '1.23w'],
  [15_000, '1.5w'],
])('counts %s players as %s', (count, text) => expect(formatUserCount(count)).toBe(text))

it('leaves an address alone that asks for a size itself', () => {
  // Passed bare to `map`, `appendThumbnail` would take the index for its version.
  expect(['/a.png', '/a.png?x=1', undefined].map(address => appendThumbnail(address))).toEqual([
    '/a.png?imageMogr2/thumbnail/96x',
    '/a.png?x=1',
    '',
  ])
})
