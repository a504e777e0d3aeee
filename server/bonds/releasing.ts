import { CurrencyType } from '@/base/enums'
import { textUpTo, whole } from '../arguments'
import { Refusal, type Call } from '../handler'
import { pay } from '../payment/purse'
import { note, Situation, tellPair } from './binding'
import type { BondRow } from './bonds'
import { bondToChange } from './members'
import { ask, requestRow, settle, type RequestRow } from './requests'

/** Who ends a bond alone pays for it. */
export const RELEASE_FEE = { rescissionPrice: 199, currencyType: CurrencyType.QIB }

const FORCED = 2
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

/** Asks the others, or ends the bond at once. Answers the request's id. */
export function askRelease(call: Call, args: Record<string, unknown>) {
  const { database, roleId } = call
  const { bond, members } = bondToChange(call, args.bondRelationId)
  const isForced = whole(args.rescissionType, 1) === FORCED
  const words = textUpTo(LONGEST_LAST_WORDS, args.rescissionDeclaration, '最后的话')
  const request = { asks: 'release', userRoleId: roleId, bondId: bond.id, words } as const
  if (!isForced) {
    if (bond.isReleasing) throw new Refusal('已有解除申请在等待处理')
    return ask(database, request, members)
  }
  const { rescissionPrice, currencyType } = RELEASE_FEE
  pay(call, rescissionPrice, currencyType, '强制解除羁绊')
  const id = ask(database, { ...request, isForced: 1, state: 'accepted' }, members)
  release(call, bond, requestRow(database, id)!)
  for (const { userRoleId } of members) if (userRoleId !== roleId) tellPair(call, roleId, userRoleId, Situation.FORCED)
  return id
}
