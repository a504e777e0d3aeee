import type { Role } from '@/api/records/role'
import { OCType, ROLE_CREATE_TYPE } from '@/base/enums'
import { sameId } from '@/base/ids'

type Creation = Partial<Pick<Role, 'type' | 'createrUserId' | 'canBePlayedOthers'>>

/** Users decide who plays what they have created; characters of published works are everybody's. */
export function ocTypeOf({ type, createrUserId, canBePlayedOthers }: Creation, userId: string) {
  if (type !== ROLE_CREATE_TYPE.ORIGINAL && type !== ROLE_CREATE_TYPE.DERIVATIVE) return OCType.OF_A_WORK
  if (sameId(createrUserId, userId)) return OCType.MINE
  return Number(canBePlayedOthers ?? 1) === 0 ? OCType.PRIVATE : OCType.OPEN
}
