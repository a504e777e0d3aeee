import { createHmac, timingSafeEqual } from 'node:crypto'

// A `userSig` lets one account log in to the messaging service until it expires or the account signs out on that device:
// "<expiry in ms>.<sign-in>.<seal>".

const seal = (secret: string, ...parts: (string | number)[]) =>
  createHmac('sha256', secret).update(parts.join('\n')).digest('base64url')

/** `signIn` names the sign-in at the back end; `lifetime` in milliseconds. */
export function issueUserSig(userID: string, signIn: string, secret: string, lifetime: number) {
  const expiresAt = Date.now() + lifetime
  return `${expiresAt}.${signIn}.${seal(secret, userID, expiresAt, signIn)}`
}

/** Null when the signature is wrong, expired or another account's. */
export function checkUserSig(userID: string, userSig: string, secret: string) {
  const [expiry, signIn = '', given = ''] = String(userSig).split('.')
  const expiresAt = Number(expiry)
  if (!(expiresAt > Date.now())) return null
  const expected = Buffer.from(seal(secret, userID, expiresAt, signIn))
  const found = Buffer.from(given)
  return found.length === expected.length && timingSafeEqual(found, expected) ? { expiresAt, signIn } : null
}
