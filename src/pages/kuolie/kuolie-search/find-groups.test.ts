/*
 * Checks the two helpers behind the group search, history order and text cutting, against small
 * tables of input and expected output.
 */
import { expect, test } from 'vitest'
import { withKeyword } from './search-history'
import { splitByKeyword } from './split-by-keyword'

const named = (names: string) => [...names].map((name, id) => ({ id, name }))

test.each([
  ['a new keyword pushes the oldest out', 'xyzw', 'n', 'nxyz'],
  ['a known one moves to the front', 'xnyz', 'n', 'nxyz'],
  ['another letter case is another keyword', 'nx', 'N', 'Nnx'],
])('%s', (_, before, keyword, after) => {
  const names = withKeyword(named(before), keyword).map(({ name }) => name)
  expect(names.join('')).toBe(after)
})

// Splitting on a captured pattern puts the hits at odd indexes, so a text that ends in one leaves
// an empty last piece.
test.each([
  ['ABCabc', 'bc', ['A', 'BC', 'a', 'bc', '']],
  ['a.b aab', 'a.b', ['', 'a.b', ' aab']],
  ['群(一)', '(', ['群', '(', '一)']],
  ['<b>戏</b>', '', ['<b>戏</b>']],
])('%s around %s', (text, keyword, pieces) => {
  expect(splitByKeyword(text, keyword)).toEqual(pieces)
})
