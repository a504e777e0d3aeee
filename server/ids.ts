import { hash, randomBytes } from 'node:crypto'

const hex = (length: number, seed?: string) =>
  (seed === undefined ? randomBytes(length / 2).toString('hex') : hash('sha256', seed)).slice(0, length)

// With a seed text the same id comes out every time: the seeded world is the same on every machine.
export const accountId = (seed?: string) => `u${hex(16, seed)}`
export const roleId = (seed?: string) => hex(24, seed)
export const recordId = (seed?: string) => hex(20, seed)
export const loginToken = () => randomBytes(32).toString('base64url')
