import type { CardMember } from './bond-card'

type Placed = Pick<CardMember, 'positionType'>

/**
 * Who stands where on a card with so many titles. Whose place it lacks gets a free one, as long as there are any; the
 * applicant, who comes first, always has one.
 */
export function seat<Member extends Placed>(members: Member[], titles: number): Member[] {
  const free = new Set(Array.from({ length: titles }, (_, index) => index + 1))
  const places = new Map<Member, number>()
  const [applicant, ...others] = members
  const stays = ({ positionType }: Member) => positionType <= titles
  for (const member of [applicant, ...others.filter(stays), ...others.filter(member => !stays(member))]) {
    const place = member && (free.has(member.positionType) ? member.positionType : [...free][0])
    if (!place) continue
    free.delete(place)
    places.set(member, place)
  }
  return members.flatMap(member => (places.has(member) ? { ...member, positionType: places.get(member)! } : []))
}

/** Takes a role to another place; whoever stands there gets its own. */
export function moveRole<Member extends Placed>(members: Member[], from: number, to: number) {
  const places = new Map([
    [from, to],
    [to, from],
  ])
  return members.map(member => ({ ...member, positionType: places.get(member.positionType) ?? member.positionType }))
}
