/*
 * Checks `riseOf` for a box from 600 to 640 under a ceiling of 200.
 */
import { expect, it } from 'vitest'
import { riseOf } from './give-way'

const box = (top: number, height = 40, left = 300, width = 40) => ({
  left,
  right: left + width,
  top,
  bottom: top + height,
})

// With 610 and 545 the first target lifts the box to 570, where it still meets the second; 545 -
// 40 = 505, so 95.
it.each([
  ['free ground', [box(100), box(640)], 0],
  ['a target in another column', [box(610, 40, 200)], 0],
  ['one target', [box(610)], 30],
  ['targets that follow each other', [box(560), box(600), box(520)], 120],
  ['a gap that is too low', [box(610), box(545)], 95],
  ['no free place below the ceiling', [box(100, 520)], undefined],
])('rises from %s', (_, others, rise) => expect(riseOf(box(600), others, 200)).toBe(rise))
