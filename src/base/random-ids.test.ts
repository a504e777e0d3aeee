import { expect, it } from 'vitest'
import { randomId } from './random-ids'

it.each([
  [undefined, undefined, /^u[0-9A-Za-z]{31}$/],
  [16, false, /^[0-9A-Za-z]{16}$/],
  [0, false, /^[0-9A-F]{8}-[0-9A-F]{4}-4[0-9A-F]{3}-[89AB][0-9A-F]{3}-[0-9A-F]{12}$/],
])('makes an id of length %s, "u" in front: %s', (length, uPrefix, form) =>
  expect(randomId(length, uPrefix)).toMatch(form),
)
