/**
 * The characters of tables/portraits.tsv, each as it is mostly seen and in two other moods. Those of tables/costumes.tsv,
 * whom most people play, change their dress instead.
 */
import { portrait, readLook } from './portrait/index.mjs'
import { inMood } from './portrait/moods.mjs'
import { readTable } from './table.mjs'

/** What a costume leaves out is the character's own; "-" is nothing. */
const dressed = (row, costume) => {
  const changes = Object.entries(costume).filter(([, value]) => value)
  return { ...row, ...Object.fromEntries(changes.map(([column, value]) => [column, value === '-' ? '' : value])) }
}

const costumes = new Map()
for (const costume of readTable('costumes'))
  costumes.set(costume.name, [...(costumes.get(costume.name) ?? []), costume])
const fileOf = (name, i) => `portraits/${name}${i ? `-${i + 1}` : ''}.webp`

export const content = Object.fromEntries(
  readTable('portraits').flatMap(row => {
    const look = { ...readLook(row), isPosed: true }
    const draw = costumes.has(row.name)
      ? costumes.get(row.name).map(costume => () => portrait({ ...readLook(dressed(row, costume)), isPosed: true }))
      : [() => portrait(look), ...look.moods.map((mood, i) => () => portrait(inMood(look, mood, i)))]
    return draw.map((drawing, i) => [fileOf(row.name, i), drawing])
  }),
)
