import type { MarqueeInfo } from '@/api/records/gift'

export interface Person {
  head?: string
  name?: string
  pid?: string
}

/** A role with its picture, a linking word, or a name that stands out. */
export type Part = Person | string | { title: string }

const samePerson = (a: Person, b: Person) => a.name === b.name && a.pid === b.pid

/** Between which roles the gift, the bond or the apprenticeship is. */
function sentence(info: MarqueeInfo): Part[] {
  const { giftType = 0, bondName, receiverList } = info
  const giver = { head: info.fromRoleHead, name: info.fromRoleName, pid: info.fromPid }
  const receiver = { head: info.toRoleHead, name: info.toRoleName, pid: info.toPid }

  if (giftType === 0 && bondName) {
    const one = { head: info.applicantHead, name: info.applicantRoleName, pid: info.applicantPid }
    const other = { head: info.receiverHead, name: info.receiverRoleName, pid: info.receiverPid }
    const members = samePerson(giver, one) ? ['自己', '与', other] : [one, '与', other]
    const ownBond = samePerson(giver, other) ? ['自己', '与', one] : members
    return [giver, '给', ...ownBond, '的羁绊', { title: bondName }, '赠送了']
  }
  if (giftType === 0) return [giver, '送给了', receiver]
  if (giftType === 1) {
    const partners = receiverList?.length
      ? receiverList.map(({ head, roleName, pid }) => ({ head, name: roleName, pid }))
      : [receiver]
    return [giver, ...partners.flatMap(partner => ['与', partner]), '结成羁绊:']
  }
  if (giftType === 2) return [giver, '给', receiver, '送上拜师礼:']
  return [giver, receiver]
}

/** The words at the end; repeated showings take turns with them. */
function wishes({ marqueeStyleType, giftCount = 1, defaultCopy, defaultCopyList }: MarqueeInfo, timesIndex: number) {
  if (![1, 2, 3].includes(Number(marqueeStyleType))) return ''
  return (
    (giftCount > 1 && defaultCopyList?.length && defaultCopyList[timesIndex % defaultCopyList.length]) || defaultCopy
  )
}

export const marqueeText = (info: MarqueeInfo, timesIndex: number) => ({
  parts: sentence(info),
  gift: info.giftName ?? '',
  ending: info.giftType === 2 ? '恭喜TA们结成师徒关系!' : '',
  wishes: wishes(info, timesIndex) ?? '',
})

/** How much is made of it: the plate behind the text and the colour of the gift. */
export function marqueeLevel(style: unknown) {
  const plate = (name: string, colour: string, height: number) => ({
    colour,
    height,
    picture: `/static/common/marquee/${name}_level.png`,
  })
  const level = Number(style) || 0
  if (level === 4) return plate('low', '#FFAEED', 80)
  if (level === 5) return plate('most_low', '#BFFFF8', 80)
  return plate('medium', '#FFFCB2', level ? 96 : 80)
}
