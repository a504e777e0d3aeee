import { $const } from '@/base/constants'
import type { AppVersion } from '@/api/records/account'
import { files } from '@/host/files'

const ALGORITHM = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }

const bytes = (base64: string) => Uint8Array.from(atob(base64), character => character.charCodeAt(0))

/** What the operator signs: the package's content together with the version it is offered as. */
const signedText = ({ version, digest }: Pick<AppVersion, 'version' | 'digest'>) =>
  new TextEncoder().encode(`${version}\n${digest}`)

/** Whether the file is the package that the operator has released as this version. */
export async function isGenuine(path: string, release: Pick<AppVersion, 'version' | 'digest' | 'signature'>) {
  if (!$const.packageKey || !release.digest || !release.signature) return false
  if ((await files.digest(path)) !== release.digest.toLowerCase()) return false
  try {
    const key = await crypto.subtle.importKey('spki', bytes($const.packageKey), ALGORITHM, false, ['verify'])
    return await crypto.subtle.verify(ALGORITHM, key, bytes(release.signature), signedText(release))
  } catch {
    return false
  }
}
