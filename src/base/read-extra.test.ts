import { describe, expect, it } from 'vitest'
import { readExtra, writeExtra } from './read-extra'

describe('extra', () => {
  const card = { name: 'It\'s 100% & "quoted"', emoji: '😀', broken: '\ud83d' }
  it.each([
    ['plain JSON', JSON.stringify(card), card],
    ['encoded JSON', encodeURIComponent(JSON.stringify(card)), card],
    ['what the writer makes', writeExtra(card), card],
    ['plain JSON holding an encoded text', '{"url":"a%20b%27"}', { url: 'a%20b%27' }],
    ['old rows with single quotes', "{'type':'que'}", { type: 'que' }],
    ['old rows, encoded', '%7B%27type%27%3A%27que%27%7D', { type: 'que' }],
    ['a broken escape', '%E0%A4%A', {}],
    ['a list', '[1]', {}],
    ['nothing', undefined, {}],
  ])('reads %s', (_, text, record) => expect(readExtra(text)).toEqual(record))
})
