/*
 * Recomputes the sealed text and the signature with Node's own crypto, so that `wire.ts` is held
 * to the standard algorithms and not merely to its own inverse.
 */
import { createCipheriv, createHash } from 'node:crypto'
import { expect, test } from 'vitest'
import { checkSignature, seal, sign, unseal } from './wire'

const time = '1700000000000'
const appId = 'app.test'

test('a sealed request is AES-128-CBC with PKCS#7 padding and standard Base64', () => {
  const parameters = { content: '云栖屿 🌙', none: null, absent: undefined, list: [1, 2] }
  // The 13 digits of the time and the first three letters of `app.test` make the 16 bytes that
  // serve as key and initialisation vector.
  const key = Buffer.from('1700000000000app')
  const cipher = createCipheriv('aes-128-cbc', key, key)
  const text = cipher.update(JSON.stringify(parameters), 'utf8', 'base64') + cipher.final('base64')

  expect(seal(parameters, time, appId)).toBe(text)
  // `absent` is gone because JSON leaves out undefined values, while null survives.
  expect(unseal(text, time, appId)).toEqual({ content: '云栖屿 🌙', none: null, list: [1, 2] })
})

test('a signature holds for its own salt, app and token only', () => {
  const signature = sign('salt.', appId, time, 'token')
  const digest = createHash('md5').update(`salt.${appId}${time}token`).digest('hex')
  expect(atob(signature)).toBe(`${time}:${digest}`)

  expect(checkSignature(signature, 'salt.', appId, 'token')).toBe(time)
  expect(checkSignature(signature, 'salt.', appId)).toBeNull()
  expect(checkSignature('no base64 !', 'salt.', appId, 'token')).toBeNull()
})
