import { CurrencyType } from '@/base/enums'
import { decidePayment, type Balances } from '@/base/decide-payment'
import { numberIn } from '../arguments'
import type { Database } from '../database'
import { Refusal, type Call } from '../handler'
import { userRoleRow } from '../roles/user-roles'

const columns: Record<number, string> = { [CurrencyType.STAR]: 'usableStar', [CurrencyType.QIB]: 'usableQib' }

export const balancesOf = (database: Database, userId: string) =>
  database.one<Balances>('select usableQib, usableStar from accounts where id = ?', userId)!

/** The one way in which a balance changes: together with its line in the ledger, and never below zero. */
export function changeBalance(database: Database, userId: string, currency: number, amount: number, descr: string) {
  if (!Number.isSafeInteger(amount)) throw new Error(`No amount of money: ${amount}`)
  if (!amount) return
  const column = columns[currency]!
  database.transaction(() => {
    const isCovered = database.run(
      `update accounts set ${column} = ${column} + ? where id = ? and ${column} + ? >= 0`,
      amount,
      userId,
      amount,
    )
    if (!isCovered) throw new Refusal('余额不足')
    database.insert('ledger', { userId, currency, amount, descr, createdAt: Date.now() })
  })
}

const MOST = 99_999

/** How many a user wants to buy. Any other text or number is refused: a corrected one would buy what nobody asked for. */
export function countOf(value: unknown) {
  const count = numberIn(value)
  if (!Number.isInteger(count) || count < 1 || count > MOST) throw new Refusal('购买数量有误')
  return count
}

/** Whether an account has less than when it was read. */
export function hasPaid(database: Database, account: Balances & { id: string }) {
  const left = balancesOf(database, account.id)
  return left && (left.usableQib < account.usableQib || left.usableStar < account.usableStar)
}

/**
 * Takes a price from the caller, if they have agreed to it and to the 星钻 that go for it, and gives what is left; `descr`
 * is what they read in the ledger. Call it inside the transaction that hands out what was paid for.
 */
export function pay(
  { database, account: { id: userId }, agree }: Pick<Call, 'database' | 'account' | 'agree'>,
  price: number,
  currencyType: number,
  descr: string,
): Balances {
  if (price < 0) throw new Error(`No price: ${price}`)
  const { way, qibCost, starCost } = decidePayment({ price, currencyType }, balancesOf(database, userId))
  if (price) agree({ price, currencyType }, starCost)
  if (way === 'insufficient') throw new Refusal('余额不足')
  changeBalance(database, userId, CurrencyType.QIB, -qibCost, descr)
  changeBalance(database, userId, CurrencyType.STAR, -starCost, descr)
  return balancesOf(database, userId)
}

/** Credits 星钻 to the account that plays a role; gives its new balance. */
export function earn(database: Database, userRoleId: string, star: number, descr: string) {
  const { userId } = userRoleRow(database, userRoleId)!
  changeBalance(database, userId, CurrencyType.STAR, star, descr)
  return balancesOf(database, userId).usableStar
}
