import { text, whole } from '../arguments'
import { Refusal, type Call } from '../handler'
import { isGone, membersOf, selectBonds, type Member } from './bonds'

/** A bond that somebody speaks for; of what is gone for good nobody does. */
export function bondFor(call: Call, id: unknown, isWelcome: (role: Member) => boolean) {
  call.checked(id)
  const [bond] = selectBonds(call.database, 'where bonds.id = ?', text(id))
  const members = bond ? membersOf(call.database, [bond.id]).get(bond.id)! : []
  if (!bond || isGone(bond) || !members.some(isWelcome)) throw new Refusal('该羁绊不存在')
  return { bond, members }
}

/** One in force, which the role that acts may change as its member. */
export function bondToChange(call: Call, id: unknown) {
  const { roleId } = call
  const found = bondFor(call, id, ({ userRoleId }) => userRoleId === roleId)
  if (found.bond.releasedAt !== null) throw new Refusal('该羁绊已解除')
  return found
}

/** Who shall stand where on a card, as the app sends it. */
export const placesIn = (value: unknown) =>
  (Array.isArray(value) ? value : []).map((place: Record<string, unknown> | null) => ({
    userRoleId: text(place?.userRoleId),
    positionType: whole(place?.positionType),
  }))
