import { expect, it } from 'vitest'
import { MINUTE } from '@/base/durations'
import { checkUserSig, issueUserSig } from './signature'

it('lets in the account it was made for, until it expires', () => {
  const userSig = issueUserSig('u1', 'phone', 'secret', MINUTE)
  const [expiry, , seal] = userSig.split('.')
  expect(checkUserSig('u1', userSig, 'secret')).toEqual({ expiresAt: Number(expiry), signIn: 'phone' })
  const refused = {
    'another account': checkUserSig('u2', userSig, 'secret'),
    'another secret': checkUserSig('u1', userSig, 'other'),
    'a longer life': checkUserSig('u1', `${Number(expiry) + 1}.phone.${seal}`, 'secret'),
    'another sign-in': checkUserSig('u1', `${expiry}.tablet.${seal}`, 'secret'),
    expired: checkUserSig('u1', issueUserSig('u1', 'phone', 'secret', -1), 'secret'),
    'not a signature': checkUserSig('u1', 'x', 'secret'),
  }
  expect(Object.values(refused).every(found => found === null)).toBe(true)
})
