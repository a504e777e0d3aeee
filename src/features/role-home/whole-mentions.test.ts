import { expect, it } from 'vitest'
import { withoutMention } from './whole-mentions'

const text = '和@唐三藏(123) 喝茶'

it.each([
  ['one of its characters', '和@唐三(123) 喝茶', 4, '和喝茶'],
  ['its blank', '和@唐三藏(123)喝茶', 10, '和喝茶'],
  ['the character behind it', '和@唐三藏(123) 茶', 11, '和@唐三藏(123) 茶'],
  ['the character before it', '@唐三藏(123) 喝茶', 0, '@唐三藏(123) 喝茶'],
  ['nothing: something was written', `${text}！`, 14, `${text}！`],
])('deletes a mention as a whole with %s', (_, after, cursor, left) => {
  expect(withoutMention(text, after, cursor)).toBe(left)
})
