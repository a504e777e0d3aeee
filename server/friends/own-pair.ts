import { ResultCode } from '@/base/enums'
import { ownsRole } from '../accounts/accounts'
import { text } from '../arguments'
import { Refusal } from '../handler'
import type { Call } from '../handler'

/** One of the two roles is the caller's own: that one comes first. */
export function ownPair({ database, account }: Call, one: unknown, other: unknown): [own: string, peer: string] {
  const [first, second] = [text(one), text(other)]
  if (ownsRole(database, account.id, first)) return [first, second]
  if (ownsRole(database, account.id, second)) return [second, first]
  throw new Refusal('您没有权限', ResultCode.NO_AUTHC)
}
