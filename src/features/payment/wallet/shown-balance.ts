const FROM = 1_000_000
const W = 10_000

/** Large balances are told in units of 10,000, with a decimal where they are not whole. */
export function shownBalance(value: number) {
  const isInW = value >= FROM
  const number = isInW ? value / W : value
  return { number, isInW, decimals: isInW && !Number.isInteger(number) ? 1 : 0 }
}
