import { expect, it } from 'vitest'
import { excerpt } from './excerpt'

const marked = (text: string, keyword: string) =>
  excerpt(text, keyword)
    .map(piece => (piece.isHit ? `<${piece.text}>` : piece.text))
    .join('')

it.each([
  ['every hit', '桃花开了，桃花又落', '桃花', '<桃花>开了，<桃花>又落'],
  ['letters in any case', 'Hello hello', 'HELLO', '<Hello> <hello>'],
  ['signs as they are', 'a+b (c) a', 'b (c)', 'a+<b (c)> a'],
  ['nothing without a hit', '林黛玉', '孙', '林黛玉'],
  ['a hit far behind', `${'前'.repeat(300)}桃花`, '桃花', `…${'前'.repeat(12)}<桃花>`],
  ['whole emoji before it', `${'👨‍👩‍👧'.repeat(13)}桃花`, '桃花', `…${'👨‍👩‍👧'.repeat(12)}<桃花>`],
])('marks %s', (_, text, keyword, expected) => expect(marked(text, keyword)).toBe(expected))
