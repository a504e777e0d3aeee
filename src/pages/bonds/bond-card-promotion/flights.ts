import type { GivenGift } from '@/api/records/gift'

/** A gift on its way into the bar: what it adds, and whether it counts more than once. */
export interface Flight {
  id: number
  icon: string
  isCrit: boolean
  worth: number
}

/** More than these would take too long to watch: each then stands for several gifts. */
const MOST = 20

let newest = 0

/** One for each gift that was given at once. */
export function flightsOf(
  { friendship, giftCount, icon }: { friendship: number; giftCount: number; icon: string },
  { critGiftIndexes = '', critMultiple = 1 }: Partial<GivenGift>,
): Flight[] {
  const crits = new Set(critGiftIndexes.split(',').map(Number))
  const each = Math.ceil(giftCount / MOST)
  return Array.from({ length: Math.ceil(giftCount / each) }, (_, index) => {
    const first = index * each + 1
    const size = Math.min(each, giftCount - index * each)
    const critical = Array.from({ length: size }, (_, offset) => first + offset).filter(place =>
      crits.has(place),
    ).length
    return { id: ++newest, icon, isCrit: critical > 0, worth: friendship * (size + critical * (critMultiple - 1)) }
  })
}
