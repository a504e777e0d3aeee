import { hmac } from '@noble/hashes/hmac.js'
import { sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { serviceTime } from '@/base/service-clock'
import type { UploadCredentials } from '../records/account'

/** How the object store's form upload is signed: the app writes it, the local store reads it. */

const ALGORITHM = 'sha1'
/** Seconds. */
const LIFETIME = 900

const mac = (key: string, text: string) => bytesToHex(hmac(sha1, utf8ToBytes(key), utf8ToBytes(text)))

/** `keyTime`: from and until when it counts, in seconds, joined by ";". */
export const policySignature = (secretKey: string, keyTime: string, policy: string) =>
  mac(mac(secretKey, keyTime), bytesToHex(sha1(utf8ToBytes(policy))))

/** The form's fields beside the file. */
export function signCosPostPolicy(credentials: Partial<UploadCredentials>, key: string): Record<string, string> {
  const { tmpSecretId, tmpSecretKey, token, bucket, region, startTime } = credentials
  if (!tmpSecretId || !tmpSecretKey) throw { code: '-1', message: 'secretId or secretKey not ready' }
  if (!bucket || !region) throw { code: '-1', message: 'bucket or regions not ready' }

  // The back end has just said it: this phone's clock may be off.
  const start = startTime ?? Math.round(serviceTime())
  const keyTime = `${start};${start + LIFETIME}`
  const policy = JSON.stringify({
    expiration: new Date((start + LIFETIME) * 1000).toISOString(),
    conditions: [
      { 'q-sign-algorithm': ALGORITHM },
      { 'q-ak': tmpSecretId },
      { 'q-sign-time': keyTime },
      { bucket },
      { key },
    ],
  })
  return {
    key,
    policy: btoa(policy),
    success_action_status: '200',
    'q-sign-algorithm': ALGORITHM,
    'q-ak': tmpSecretId,
    'q-key-time': keyTime,
    'q-signature': policySignature(tmpSecretKey, keyTime, policy),
    ...(token && { 'x-cos-security-token': token }),
  }
}
