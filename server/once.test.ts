import { expect, it } from 'vitest'
import { post } from '@/api/operation'
import { requestOf } from './once'

const digestOf = (words: string, args: object) =>
  requestOf(post('/give', words), { gift: 'rose', requestId: 'a', ...args }, 'u1').digest

it('knows a request again though its row has got other keys since, but takes no other one for it', () => {
  const asked = digestOf('gift', {})
  expect(digestOf('says:words? gift price:price', { price: 12, words: null })).toBe(asked)
  expect(digestOf('says:words? gift', { words: '' })).not.toBe(asked)
  expect(digestOf('gift', { gift: 'lily' })).not.toBe(asked)
})
