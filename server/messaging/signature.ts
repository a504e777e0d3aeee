import { createHmac, timingSafeEqual } from 'node:crypto'

// A `userSig` lets one account log in to the messaging service until it expires: "<expiry in ms>.<seal>".

const seal = (userID: string, expiresAt: number, secret: string) =>
  createHmac('sha256', secret).update(`${userID}\n${expiresAt}`).digest('base64url')

/** `lifetime` in milliseconds. */
export function issueUserSig(userID: string, secret: string, lifetime: number) {
  const expiresAt = Date.now() + lifetime
  return `${expiresAt}.${seal(userID, expiresAt, secret)}`
}

/** When the signature runs out (ms); null when it is wrong, expired or another account's. */
export function checkUserSig(userID: string, userSig: string, secret: string) {
  const [expiry, given = ''] = userSig.split('.')
  const expiresAt = Number(expiry)
  if (!(expiresAt > Date.now())) return null
  const expected = Buffer.from(seal(userID, expiresAt, secret))
  const found = Buffer.from(given)
  return found.length === expected.length && timingSafeEqual(found, expected) ? expiresAt : null
}
