import { expect, it } from 'vitest'
import { getCompressedUrl } from './picture-address'
import { getStrWidth, getType, hideLongStr, level, parseObj } from './values'

it.each<[string, unknown, unknown]>([
  ['a level below the first', level(-3), 1],
  ['a missing level', level(undefined), 1],
  ['a level as text above the last', level('45'), 30],
  ['the record in a JSON text', parseObj('{"a":1}'), { a: 1 }],
  ['a list where a record should be', parseObj('[1]'), {}],
  ['no JSON at all', parseObj('a'), {}],
  ['the kind of nothing', getType(null), 'Null'],
  ['the width of an icon alone', getStrWidth(''), 81],
  ['the width of letters and ideographs', getStrWidth('ab 字'), 216],
  ['a long text', hideLongStr('一二三四五六', 4), '一二三四...'],
  ['an emoji at the cut', hideLongStr('一二三😀五', 4), '一二三...'],
  ['a picture with an alpha channel', getCompressedUrl('/a.PNG?x=1'), '/a.PNG?imageMogr2/format/webp'],
  ['a photo', getCompressedUrl('/a.jpg'), '/a.jpg?imageMogr2/format/jpg/size-limit/100k!'],
  ['no picture', getCompressedUrl(null), ''],
])('%s', (_, value, expected) => expect(value).toEqual(expected))
