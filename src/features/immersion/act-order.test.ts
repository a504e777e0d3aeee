import { expect, it } from 'vitest'
import type { ImmersionAct } from '@/api/records/immersion'
import { reorder } from './act-order'

/** Two acts are over, the third is on. */
const acts = [2, 2, 1, 0, 0, 0, 0, 0].map((status, index) => ({
  actId: 'abcdefgh'[index],
  orderIndex: index + 1,
  status,
}))

it.each([
  [3, 5, 'abcefdgh', 'g'],
  [3, 7, 'abcefghd', null],
  [6, 4, 'abcdgefh', 'e'],
  [6, 0, 'abcgdefh', 'd'],
])('moves act %i to place %i', (from, to, order, targetActId) => {
  const { list, ...moved } = reorder(acts as ImmersionAct[], from, to)
  expect(moved).toEqual({ sourceActId: acts[from]!.actId, targetActId })
  expect(list.map(({ actId }) => actId).join('')).toBe(order)
  expect(list.map(({ orderIndex }) => orderIndex)).toEqual([1, 2, 3, 4, 5, 6, 7, 8])
})
