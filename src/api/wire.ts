import { cbc } from '@noble/ciphers/aes.js'
import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** How a request is signed and its parameters are encrypted: the client writes it, the local back end reads it. */

/** Request header of the signature. */
export const SIGNATURE_HEADER = 'zovSign'
/** The one parameter of an encrypted request. */
export const SEALED_FIELD = 'zovParams'

/** These paths carry their parameters in plain text. */
export const isPlainPath = (path: string) => path.includes('/ignore/') || path.includes('/v1/sys/dict')

const digestOf = (salt: string, appId: string, time: string, token: string) =>
  bytesToHex(md5(utf8ToBytes(salt + appId + time + token)))

/** `time`: milliseconds since the epoch as text. `token` is empty for a signed-out user. */
export const sign = (salt: string, appId: string, time: string, token = '') =>
  btoa(`${time}:${digestOf(salt, appId, time, token)}`)

/** The time inside a signature, or null when the signature is not that of this app and token. */
export function checkSignature(signature: string, salt: string, appId: string, token = ''): string | null {
  let text: string
  try {
    text = atob(signature)
  } catch {
    return null
  }
  const [time = '', digest] = text.split(':')
  return digest === digestOf(salt, appId, time, token) ? time : null
}

/** Key and initialisation vector in one: both ends build it from what they know of the request. */
const cipher = (time: string, appId: string) => {
  const key = utf8ToBytes((time + appId).slice(0, 16))
  return cbc(key, key)
}

export function seal(parameters: Record<string, unknown>, time: string, appId: string) {
  const bytes = cipher(time, appId).encrypt(utf8ToBytes(JSON.stringify(parameters)))
  return btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''))
}

/** Throws when the text was not sealed with this time and app id. */
export function unseal(text: string, time: string, appId: string): Record<string, any> {
  const bytes = Uint8Array.from(atob(text), character => character.charCodeAt(0))
  return JSON.parse(new TextDecoder().decode(cipher(time, appId).decrypt(bytes)))
}
