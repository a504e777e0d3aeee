import type { Gift } from '@/api/records/gift'
import { GIFT_TYPE } from '@/base/enums'
import type { Price } from '@/base/decide-payment'

export const MOST = 99_999

export const isBondCard = (entry?: Pick<Gift, 'type'>) => entry?.type === GIFT_TYPE.BOND_CARD

/** Of a bond or an apprenticeship. */
export const isCard = ({ type }: Pick<Gift, 'type'>) =>
  type === GIFT_TYPE.BOND_CARD || type === GIFT_TYPE.APPRENTICE_CARD

/** What is in the bag has been paid for, and a tie takes one card whatever the count says. */
export function priceOf(entry: Gift, count: number, isOwned: boolean): Price {
  const worth = isCard(entry) ? entry.currencyValue : entry.qib * count
  return { price: isOwned ? 0 : worth, currencyType: entry.currencyType }
}

/** Why so many can't be given; nothing when they can. */
export function refusalOf(count: number, stock = MOST) {
  if (!(count >= 1)) return '赠送数量至少需为1~'
  return count > stock ? '礼物数量不足~' : undefined
}

/** The number that a text begins with. */
export const readCount = (text: string) => parseInt(text, 10)
