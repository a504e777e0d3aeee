import { expect, it } from 'vitest'
import { checkUserSig, issueUserSig } from './signature'

it('lets in the account it was made for, until it expires', () => {
  const userSig = issueUserSig('u1', 'secret', 60_000)
  const [expiry, seal] = userSig.split('.')
  expect(checkUserSig('u1', userSig, 'secret')).toBe(Number(expiry))
  const refused = {
    'another account': checkUserSig('u2', userSig, 'secret'),
    'another secret': checkUserSig('u1', userSig, 'other'),
    'a longer life': checkUserSig('u1', `${Number(expiry) + 1}.${seal}`, 'secret'),
    expired: checkUserSig('u1', issueUserSig('u1', 'secret', -1), 'secret'),
    'not a signature': checkUserSig('u1', 'x', 'secret'),
  }
  expect(Object.values(refused)).toEqual([null, null, null, null, null])
})
