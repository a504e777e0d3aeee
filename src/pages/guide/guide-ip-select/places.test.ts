import { expect, it } from 'vitest'
import { fillPlaces } from './places'

it('puts each work where its kind has a place, in the order of the list', () => {
  const interests = [1, 1, 7, 1, 1, 3].map((type, sort) => ({ type, sort, businessId: `${sort}`, businessName: '' }))
  expect(fillPlaces(interests).map(interest => interest?.sort)).toEqual([
    5,
    0,
    undefined,
    2,
    1,
    undefined,
    undefined,
    undefined,
    3,
    undefined,
  ])
})
