import type { CardMember } from './bond-card'

type Placed = Pick<CardMember, 'positionType'>

/** Who stands where on a card with so many titles. Whose place it lacks, or is taken, gets a free one as long as there are any. */
export function seat<Member extends Placed>(members: Member[], titles: number): Member[] {
  const free = new Set(Array.from({ length: titles }, (_, index) => index + 1))
  return members.flatMap(member => {
    const place = free.has(member.positionType) ? member.positionType : [...free][0]
    if (!place) return []
    free.delete(place)
    return { ...member, positionType: place }
  })
}

/** Takes a role to another place; whoever stands there gets its own. */
export function moveRole<Member extends Placed>(members: Member[], from: number, to: number) {
  const places = new Map([
    [from, to],
    [to, from],
  ])
  return members.map(member => ({ ...member, positionType: places.get(member.positionType) ?? member.positionType }))
}
