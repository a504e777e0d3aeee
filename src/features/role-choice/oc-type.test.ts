import { expect, it } from 'vitest'
import { OCType, ROLE_CREATE_TYPE } from '@/base/enums'
import { ocTypeOf } from './oc-type'

const { IP, ORIGINAL, DERIVATIVE } = ROLE_CREATE_TYPE
const [ME, OTHER] = ['7', '8']

it.each([
  ['a character of a work', { type: IP, createrUserId: ME, canBePlayedOthers: 0 }, OCType.OF_A_WORK],
  ['my own closed creation', { type: ORIGINAL, createrUserId: ME, canBePlayedOthers: 0 }, OCType.MINE],
  ['a closed one', { type: DERIVATIVE, createrUserId: OTHER, canBePlayedOthers: 0 }, OCType.PRIVATE],
  ['an open one', { type: DERIVATIVE, createrUserId: OTHER, canBePlayedOthers: 1 }, OCType.OPEN],
  ['one that nobody closed', { type: ORIGINAL, createrUserId: OTHER }, OCType.OPEN],
] as const)('%s', (_, role, type) => {
  expect(ocTypeOf(role, ME)).toBe(type)
})
