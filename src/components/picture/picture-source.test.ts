/*
 * Runs raw sources through `knownSource` and then `processedSource`, as one step from any value to
 * the address that is asked for.
 */
import { expect, it } from 'vitest'
import { knownSource, processedSource, type Processing } from './picture-source'

const JPG = '?imageMogr2/format/jpg/size-limit/100k!'
const WEBP = '?imageMogr2/format/webp/quality/'

// A quality of 0 becomes 100, and a `compress` of the caller's own takes the place of WebP even
// for a PNG. An old query is dropped before the new one is added, but a local path such as
// `/content/a.png?x` keeps its own. What isn't a known kind of source ends as "".
it.each<[unknown, string, Processing?]>([
  ['https://m.test/a.png', `https://m.test/a.png${WEBP}100/ignore-error/1`],
  ['https://m.test/a.PNG?old', `https://m.test/a.PNG${WEBP}75/ignore-error/1`, { compressQuality: 75 }],
  ['https://m.test/a.png', `https://m.test/a.png${WEBP}100/ignore-error/1`, { compressQuality: 0 }],
  ['https://m.test/a.png', 'https://m.test/a.png?imageMogr2/thumbnail/96x', { compress: 'thumbnail/96x' }],
  [' HTTPS://m.test/a.jpg?w=1 ', `HTTPS://m.test/a.jpg${JPG}`],
  ['https://m.test/a.gif?w=1', 'https://m.test/a.gif'],
  ['/media/test/im/a.jpg', `/media/test/im/a.jpg${JPG}`],
  ['@/static/a.png', '/static/a.png'],
  ['/content/a.png?x', '/content/a.png?x'],
  ['_doc/copy', '_doc/copy'],
  ['blob:http://m.test/1', 'blob:http://m.test/1'],
  ['ftp://m.test/a.png', ''],
  ['a.png', ''],
  [7, ''],
  [null, ''],
])('%j is asked for as %j', (source, wanted, processing) =>
  expect(processedSource(knownSource(source), processing)).toBe(wanted),
)
