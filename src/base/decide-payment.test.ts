import { expect, it } from 'vitest'
import { decidePayment } from './decide-payment'
import { CurrencyType } from './enums'

const { STAR, QIB } = CurrencyType

it.each([
  [STAR, 50, 0, 50, 'pay', 0, 50, 0],
  [STAR, 50, 1000, 30, 'insufficient', 0, 50, 20],
  [QIB, 50, 50, 0, 'pay', 50, 0, 0],
  [QIB, 50, 30, 20, 'confirm', 30, 20, 0],
  [QIB, 50, 0, 50, 'confirm', 0, 50, 0],
  [QIB, 50, 30, 19, 'insufficient', 30, 20, 1],
  [QIB, 0, 0, 0, 'pay', 0, 0, 0],
])('currency %i, price %i with %i 云栖币 and %i 星钻: %s', (currencyType, price, usableQib, usableStar, ...told) => {
  const { way, qibCost, starCost, shortfall } = decidePayment({ price, currencyType }, { usableQib, usableStar })
  expect([way, qibCost, starCost, shortfall]).toEqual(told)
})
