import { expect, it } from 'vitest'
import { emojiPicture, emojiPickerOrder, shorten, splitText, type TextSegment } from './emoji'

const text = (text: string): TextSegment => ({ type: 'text', text })
const emoji = (text: string): TextSegment => ({ type: 'emoji', text })
const mention = (text: string): TextSegment => ({ type: 'mention', text })

it('gives every code that pickers offer the picture of its number', () => {
  expect(['[NO]', '[微笑]', '[龇牙]'].map(code => emojiPicture(code)?.match(/emoji_\d+/)?.[0])).toEqual([
    'emoji_0',
    'emoji_49',
    'emoji_141',
  ])
  expect(emojiPickerOrder.filter(code => !emojiPicture(code))).toEqual([])
  expect(emojiPicture('constructor')).toBeUndefined()
})

it.each<[string, TextSegment[]]>([
  ['', []],
  ['你好[微笑][药]\n再见', [text('你好'), emoji('[微笑]'), emoji('[药]'), text('\n再见')]],
  ['[[微笑] [不是] [开心/]', [text('['), emoji('[微笑]'), text(' [不是] '), emoji('[开心/]')]],
  ['@小明(1234) 早@所有人 ', [mention('@小明(1234) '), text('早'), mention('@所有人 ')]],
  ['@小明(3)(1234)在吗(5)', [mention('@小明(3)(1234)'), text('在吗(5)')]],
  ['a@b.c @小明\n(12)', [text('a@b.c @小明\n(12)')]],
  ['@小 明\u200B\u2060 早 @小明 ', [mention('@小 明\u200B\u2060 '), text('早 @小明 ')]],
  ['@妈妈👨‍👩‍👧 在', [text('@妈妈👨‍👩‍👧 在')]],
])('splits %j', (whole, segments) => expect(splitText(whole)).toEqual(segments))

it.each([
  ['[微笑][微笑][微笑]', 2, '[微笑][微笑]...'],
  ['👨‍👩‍👧好的', 2, '👨‍👩‍👧好...'],
  ['正好三', 3, '正好三'],
])('shortens %j to %i characters', (whole, max, short) => expect(shorten(whole, max)).toBe(short))
