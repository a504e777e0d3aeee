import { expect, it } from 'vitest'
import { genR2RSid, randomId } from './ids'

it('gives two roles one conversation id, whoever asks, and leaves the list as it was', () => {
  const roles = ['b7', 'a9']
  expect(genR2RSid(roles)).toBe('R2R-a9-b7')
  expect(roles).toEqual(['b7', 'a9'])
  expect(genR2RSid([9, 10])).toBe('R2R-10-9')
})

it.each([
  [undefined, undefined, /^u[0-9A-Za-z]{31}$/],
  [16, false, /^[0-9A-Za-z]{16}$/],
  [0, false, /^[0-9A-F]{8}-[0-9A-F]{4}-4[0-9A-F]{3}-[89AB][0-9A-F]{3}-[0-9A-F]{12}$/],
])('makes an id of length %s, "u" in front: %s', (length, uPrefix, form) =>
  expect(randomId(length, uPrefix)).toMatch(form),
)
