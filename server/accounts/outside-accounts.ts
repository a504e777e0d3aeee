import { ResultCode } from '@/base/enums'
import { Refusal } from '../handler'
import type { Settings } from '../settings'

/**
 * Asks the maker of an outside account whose token it is. The local services know test identities only:
 * "stand-in-" and a name; "stand-in-expired" plays an authorisation that has run out.
 */
export function outsideIdentity({ env }: Settings, token: string) {
  const [, name] = /^stand-in-([\w-]+)$/.exec(token) ?? []
  if (!name || env === 'prod') throw new Refusal('授权失败，请换一种方式登录')
  if (name === 'expired') throw new Refusal('授权已过期', ResultCode.AUTH_EXPIRED)
  return name
}
