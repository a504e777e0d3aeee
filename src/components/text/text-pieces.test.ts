import { expect, it } from 'vitest'
import { firstCharacters, textPieces } from './text-pieces'

/** Mentions as <id:name>, emoji as (code). */
const read = (pieces: ReturnType<typeof textPieces>) =>
  pieces
    .map(piece => {
      if (piece.type === 'mention') return `<${piece.id}:${piece.text}>`
      return piece.type === 'emoji' ? `(${piece.text})` : piece.text
    })
    .join('|')

it.each([
  ['', ['1'], ''],
  ['你好 @小明', [], '你好 @小明'],
  ['你好', null, '你好'],
  ['@小\u200B明 和@小红\n@小刚', ['1', '2'], '<1:@小明>| 和|<2:@小红>|\n@小刚'],
  ['见@18:00 @林 黛玉\u200B\u2060 吧', ['1'], '见@18:00 |<1:@林 黛玉>| 吧'],
  ['早[微笑]@小明[不是]', ['1'], '早|([微笑])|<1:@小明[不是]>'],
  ['[不是]和[微笑]', [], '[不是]和|([微笑])'],
])('reads %j with the roles %j', (text, ids, pieces) => expect(read(textPieces(text, ids))).toBe(pieces))

it.each([
  [3, '早|([微笑])|安'],
  [4, '早|([微笑])|安'],
  [7, '早|([微笑])|安  |<1:@小>'],
  [0, ''],
])('cuts after %i characters', (count, pieces) =>
  expect(read(firstCharacters(textPieces('早[微笑]安  @小明', ['1']), count))).toBe(pieces),
)
