import type { FriendApplication } from '@/api/records/friend'
import type { RoleFace } from '@/api/records/role'
import { FriendApplyStatus } from '@/base/enums'
import { sameId } from '@/base/ids'

const { PENDING, ACCEPTED, REJECTED, IGNORED } = FriendApplyStatus
const stateTexts: Record<number, string> = {
  [PENDING]: '等待处理',
  [ACCEPTED]: '已通过',
  [REJECTED]: '已拒绝',
  [IGNORED]: '已忽略',
}

/** A friend request as one of its two accounts sees it. Side A asked; both roles may be the account's own. */
export function readRequest(request: FriendApplication, userId: string, answer = request.status) {
  const isBetweenOwnRoles = sameId(request.userIdA, request.userIdB)
  const isFromMe = !isBetweenOwnRoles && sameId(request.initiatorUserId, userId)
  const [asker, asked] = (['A', 'B'] as const).map((side): RoleFace => ({
    userRoleId: request[`userRoleId${side}`],
    roleName: request[`roleName${side}`],
    roleHeadIcon: request[`roleHeadIcon${side}`],
    pid: request[`pid${side}`],
  })) as [RoleFace, RoleFace]
  // Who asked can't tell being ignored from waiting.
  const status = isFromMe && answer === IGNORED ? PENDING : answer
  const isMyTurn = status === PENDING && !isFromMe
  return {
    isFromMe,
    isMyTurn,
    isWaiting: status === PENDING && isFromMe,
    peer: isFromMe ? asked : asker,
    own: isFromMe ? asker : asked,
    wording: request.addWording,
    state: isMyTurn ? '' : (stateTexts[status] ?? ''),
  }
}
