import { expect, test } from 'vitest'
import { addQuery, readQuery, readQueryList, splitUrl } from './query'

test.each([
  ['reserved characters', { text: '&=#?+%20 /"\'' }, { text: '&=#?+%20 /"\'' }],
  ['numbers and flags as text', { id: 7, force: false, zero: 0 }, { id: '7', force: 'false', zero: '0' }],
  ['records as JSON', { role: { name: '100%' } }, { role: '{"name":"100%"}' }],
  ['absent values not at all', { gone: undefined, none: null, empty: '' }, { empty: '' }],
  ['an url inside an url', { fromUrl: '/pages/a?x=%26&y=1' }, { fromUrl: '/pages/a?x=%26&y=1' }],
])('a page gets %s', (_case, values, arrived) => {
  expect(splitUrl(addQuery('/pages/a/b', values))).toEqual({ path: 'pages/a/b', query: arrived })
})

test('a query written by hand is read the same way, also where it is not encoded', () => {
  const url = addQuery('pages/a?type=2&name=%E7%81%AB&rate=100%&flag&link=a=b', { type: 3 })
  expect(splitUrl(url).query).toEqual({ type: '3', name: '火', rate: '100%', flag: '', link: 'a=b' })
})

test.each([[undefined], [''], ['{'], ['null'], ['12']])('%s holds no record and no list', text => {
  expect([readQuery(text), readQueryList(text)]).toEqual([{}, []])
})
