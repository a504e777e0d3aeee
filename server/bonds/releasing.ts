import { BondReleaseType, CurrencyType } from '@/base/enums'
import { textUpTo, whole } from '../arguments'
import { canReach } from '../friends/shields'
import { checkMayReach } from '../friends/teens'
import { Refusal, type Call } from '../handler'
import { pay } from '../payment/purse'
import { userRoleRow } from '../roles/user-roles'
import { note, Situation, tellPair } from './binding'
import type { BondRow, Member } from './bonds'
import { bondToChange } from './members'
import { ask, requestRow, settle, type RequestRow } from './requests'

/** Who ends a bond alone pays for it. */
export const RELEASE_FEE = { rescissionPrice: 199, currencyType: CurrencyType.QIB }

const LONGEST_LAST_WORDS = 30

/** What else was asked about it has come to nothing. */
function release(call: Call, { id }: Pick<BondRow, 'id'>, by: RequestRow) {
  const { database } = call
  database.run('update bonds set releasedAt = ? where id = ?', Date.now(), id)
  note(database, id, 'released', by.userRoleId)
  const others = database.all<RequestRow>(
    "select * from bondRequests where bondId = ? and asks = 'release' and state = 'open' and id <> ?",
    ...[id, by.id],
  )
  for (const other of others) settle(call, other, 'ended')
}

export const releaseAgreed = (call: Call, request: RequestRow) => release(call, { id: request.bondId! }, request)

/**
 * Asks the others, or ends the bond at once. Answers the request's id, and whom no message of the asking role reaches: they
 * find the request with the bond.
 */
export function askRelease(call: Call, args: Record<string, unknown>) {
  const { database, account, roleId } = call
  const { bond, members } = bondToChange(call, args.bondRelationId)
  const isForced = whole(args.rescissionType, BondReleaseType.TOGETHER) === BondReleaseType.FORCED
  const words = textUpTo(LONGEST_LAST_WORDS, args.rescissionDeclaration, '最后的话')
  if (words) for (const { userRoleId } of members) checkMayReach(database, roleId, userRoleId)
  const request = { asks: 'release', userRoleId: roleId, bondId: bond.id, words } as const
  /** Nobody answers for a role that was given up, and nobody asks himself. */
  const isAsked = ({ userRoleId, userId }: Member) =>
    userId !== account.id && !userRoleRow(database, userRoleId)!.isHide
  const unreached = members
    .filter(role => isAsked(role) && !canReach(database, roleId, role.userRoleId))
    .map(({ userRoleId }) => userRoleId)

  if (!isForced) {
    if (bond.isReleasing) throw new Refusal('已有解除申请在等待处理')
    const answers = members.map(role => ({ ...role, agrees: !isAsked(role) }))
    const bondApplyId = ask(database, request, answers)
    if (!members.some(isAsked)) {
      const agreed = requestRow(database, bondApplyId)!
      releaseAgreed(call, agreed)
      settle(call, agreed, 'accepted')
    }
    return { bondApplyId, unreached }
  }
  const { rescissionPrice, currencyType } = RELEASE_FEE
  pay(call, rescissionPrice, currencyType, '强制解除羁绊')
  const bondApplyId = ask(database, { ...request, isForced: 1, state: 'accepted' }, members)
  release(call, bond, requestRow(database, bondApplyId)!)
  for (const { userRoleId } of members) if (userRoleId !== roleId) tellPair(call, roleId, userRoleId, Situation.FORCED)
  return { bondApplyId, unreached }
}
