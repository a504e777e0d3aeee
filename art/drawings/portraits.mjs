/** The characters of tables/portraits.tsv, each as it is mostly seen and in two other moods. */
import { portrait, readLook } from './portrait/index.mjs'
import { inMood } from './portrait/moods.mjs'
import { readTable } from './table.mjs'

export const content = Object.fromEntries(
  readTable('portraits')
    .map(readLook)
    .flatMap(look => [
      [`portraits/${look.name}.webp`, () => portrait(look)],
      ...look.moods.map((mood, i) => [`portraits/${look.name}-${i + 2}.webp`, () => portrait(inMood(look, mood, i))]),
    ]),
)
