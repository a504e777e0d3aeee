import { randomBytes } from '@/host/app'

const HEX = '0123456789abcdef'
const LETTERS = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz'

/** Uniform: bytes that would favour the first characters are drawn again. */
function randomIndex(below: number): number {
  const byte = randomBytes(1)[0]!
  return byte < 256 - (256 % below) ? byte % below : randomIndex(below)
}

const randomText = (length: number, alphabet: string) =>
  Array.from({ length }, () => alphabet[randomIndex(alphabet.length)]).join('')

/** 32 hexadecimal digits in groups of 8, 4, 4, 4 and 12. */
export const guid = () => [8, 4, 4, 4, 12].map(length => randomText(length, HEX)).join('-')

/** The time in front, so that later ids sort later. */
export const uniqueId = (prefix = '') => prefix + Date.now().toString(16) + randomText(12, HEX)

/** Letters and digits; length 0 gives the form of a UUID. With `uPrefix` the first character is a "u". */
export function randomId(length = 32, uPrefix = true, radix = LETTERS.length) {
  const id = length
    ? randomText(length, LETTERS.slice(0, radix))
    : `${randomText(8, HEX)}-${randomText(4, HEX)}-4${randomText(3, HEX)}-${randomText(1, '89ab')}${randomText(3, HEX)}-${randomText(12, HEX)}`.toUpperCase()
  return uPrefix ? `u${id.slice(1)}` : id
}
