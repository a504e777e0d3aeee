/*
 * Checks how splitRobotText cuts a text into words and pictures, whole or still streaming.
 * Pictures are shown in angle brackets and parts joined by a space, so a space in an expectation
 * can mark a boundary.
 */
import { expect, it } from 'vitest'
import { splitRobotText } from './robot-text'

it.each([
  ['你看[IMAGE: https://a.b/c.png ]好看吗', false, '你看 <https://a.b/c.png> 好看吗'],
  ['[IMAGE:http://a/1][IMAGE:http://a/2]', false, '<http://a/1> <http://a/2>'],
  ['abc[IMAGE: ', true, 'abc'],
  ['abc[IMAGE: ', false, 'abc[IMAGE: '],
  ['[IMAGE:http://a/1]好[IMAGE:ht', true, '<http://a/1> 好'],
  ['[IMAGE:ftp://a/1]', false, '[IMAGE:ftp://a/1]'],
  ['[IMAGE:', true, ''],
  ['', false, ''],
])('splits %j, streaming %s', (text, streaming, parts) =>
  expect(
    splitRobotText(text, { streaming })
      .map(part => (part.type === 'text' ? part.content : `<${part.url}>`))
      .join(' '),
  ).toBe(parts),
)
