import { expect, it } from 'vitest'
import { genR2RSid } from './ids'

it('gives two roles one conversation id, whoever asks, and leaves the list as it was', () => {
  const roles = ['b7', 'a9']
  expect(genR2RSid(roles)).toBe('R2R-a9-b7')
  expect(roles).toEqual(['b7', 'a9'])
  expect(genR2RSid([9, 10])).toBe('R2R-10-9')
})
