import { beforeAll, expect, it, vi } from 'vitest'
import { $const } from '@/base/constants'
import { files } from '@/host/files'
import { isGenuine } from './package-check'

const ALGORITHM = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }
const digest = 'ab'.repeat(32)
const base64 = (bytes: ArrayBuffer) => Buffer.from(bytes).toString('base64')
let signature = ''
let foreignSignature = ''

beforeAll(async () => {
  const sign = async () => {
    const { publicKey, privateKey } = await crypto.subtle.generateKey(ALGORITHM, true, ['sign', 'verify'])
    const text = new TextEncoder().encode(`2.1.0\n${digest}`)
    return { publicKey, signature: base64(await crypto.subtle.sign(ALGORITHM, privateKey, text)) }
  }
  const own = await sign()
  signature = own.signature
  foreignSignature = (await sign()).signature
  Object.assign($const, { packageKey: base64(await crypto.subtle.exportKey('spki', own.publicKey)) })
})

it.each([
  ['the released package', {}, digest, true],
  ['another content', {}, 'cd'.repeat(32), false],
  ['an old package offered as a newer version', { version: '2.2.0' }, digest, false],
  ['a record without a signature', { signature: '' }, digest, false],
  ['a signature that is none', { signature: 'abc' }, digest, false],
])('judges %s', async (_, changes, content, isAccepted) => {
  vi.spyOn(files, 'digest').mockResolvedValue(content)
  expect(await isGenuine('_doc/update.wgt', { version: '2.1.0', digest, signature, ...changes })).toBe(isAccepted)
})

it('refuses what somebody else has signed', async () => {
  vi.spyOn(files, 'digest').mockResolvedValue(digest)
  expect(await isGenuine('_doc/update.wgt', { version: '2.1.0', digest, signature: foreignSignature })).toBe(false)
})
