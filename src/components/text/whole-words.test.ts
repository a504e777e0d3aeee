import { expect, it } from 'vitest'
import { linePieces } from './whole-words'

it.each([
  ['聊天记录会被清除，确定吗？', ['聊天', '记录', '会被', '清除，', '确定', '吗？']],
  ['输入“云栖屿”并确认', ['输入', '“云栖屿”', '并', '确认']],
  ['', []],
])('%s is cut between words alone', (text, pieces) => expect(linePieces(text)).toEqual(pieces))
