import { CurrencyType } from './enums'

export interface Price {
  price: number
  /** A `CurrencyType`. */
  currencyType: number
}

/** What a user has agreed to. */
export interface Agreement extends Price {
  /** At most so many 星钻 are taken, even if the user has fewer 云栖币 by then. */
  starLimit: number
}

export interface Balances {
  usableQib: number
  usableStar: number
}

/**
 * How a price can be paid: one 星钻 stands in for each 云栖币 that is missing, never the other way round. The user agrees
 * before 星钻 go for what is priced in 云栖币 (`confirm`).
 */
export function decidePayment({ price, currencyType }: Price, { usableQib, usableStar }: Balances) {
  const isStarOnly = currencyType === CurrencyType.STAR
  const qibCost = isStarOnly ? 0 : Math.min(Math.max(usableQib, 0), price)
  const starCost = price - qibCost
  const shortfall = Math.max(0, starCost - usableStar)
  const way = shortfall ? 'insufficient' : isStarOnly || !starCost ? 'pay' : 'confirm'
  return { way, qibCost, starCost, shortfall } as const
}
