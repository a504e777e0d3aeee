import { randomInt } from 'node:crypto'
import { text } from '../arguments'
import { canReach } from '../friends/shields'
import { Refusal, type Call } from '../handler'
import { userRoleRow } from '../roles/user-roles'
import { bondFor } from './members'

/** One gift in so many counts more than once. */
const CRIT_IN = 10
const CRIT_MULTIPLE = 2

/**
 * A bond that is given something, and its member who gets it: the one whom the giver means, else the first whom the giver
 * can reach.
 */
export function bondToGive(call: Call, id: unknown, meant: unknown) {
  const { database, roleId } = call
  const { bond, members } = bondFor(call, id, () => true)
  const others = members.map(({ userRoleId }) => userRoleId).filter(userRoleId => userRoleId !== roleId)
  const inTurn = [...others.filter(userRoleId => userRoleId === text(meant)), ...others]
  const receiverId =
    inTurn.find(userRoleId => !userRoleRow(database, userRoleId)!.isHide && canReach(database, roleId, userRoleId)) ??
    inTurn[0] // and the giver hears why not
  if (bond.releasedAt !== null || !receiverId) throw new Refusal('该羁绊已解除')
  return { bondId: bond.id, receiverId, userIds: members.map(({ userId }) => userId) }
}

/** Raises the bond's worth by so many gifts of this one, and tells which of them, from 1, counted more than once. */
export function feedBond({ database }: Call, bondId: string, giftLogId: string, friendship: number, giftCount: number) {
  const crits = Array.from({ length: giftCount }, (_, index) => index + 1).filter(() => randomInt(CRIT_IN) === 0)
  const bondValue = friendship * (giftCount + crits.length * (CRIT_MULTIPLE - 1))
  database.run('update bonds set bondValue = bondValue + ? where id = ?', bondValue, bondId)
  database.insert('bondGifts', { giftLogId, bondId, bondValue })
  return { critGiftIndexes: crits.join(), critMultiple: CRIT_MULTIPLE }
}
