/*
 * Checks how markTerms cuts a text, showing terms as <…>, directions as (…) and joining pieces
 * with spaces.
 */
import { expect, it } from 'vitest'
import { markTerms } from './terms'

// Dictionary order decides overlaps: with 皮 listed first, 上皮 is no longer found whole.
it.each([
  ['上皮', '我想上皮', '我想 <上皮>'],
  ['OC', '我的oc', '我的 <oc>'],
  ['上皮 皮', '上皮了，皮', '<上皮> 了， <皮>'],
  ['皮 上皮', '上皮了', '上 <皮> 了'],
  ['O.C', 'OxCO.C', 'OxC <O.C>'],
  ['上皮', '他【看了一眼上皮】笑【没有结尾', '他 (【看了一眼上皮】) 笑【没有结尾'],
  ['上皮【', '上皮【笑】', '<上皮【> 笑】'],
  ['', '【第一行\n第二行】', '【第一行\n第二行】'],
])('with the terms "%s" marks %j', (keys, text, marked) => {
  // Splitting '' gives one empty key, which must match nothing.
  const dictionary = keys.split(' ').map(key => ({ key, value: '' }))
  const show = {
    text: (text: string) => text,
    term: (text: string) => `<${text}>`,
    direction: (text: string) => `(${text})`,
  }
  expect(
    markTerms(text, dictionary)
      .map(({ type, text }) => show[type](text))
      .join(' '),
  ).toBe(marked)
})
