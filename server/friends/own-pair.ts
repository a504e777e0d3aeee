import { text } from '../arguments'
import type { Call } from '../handler'

/** Of two roles, one of them the caller's: that one comes first. */
export function ownPair({ roleId }: Call, one: unknown, other: unknown): [own: string, peer: string] {
  const [first, second] = [text(one), text(other)]
  return first === roleId ? [first, second] : [roleId, first]
}
