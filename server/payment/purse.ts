import { CurrencyType } from '@/base/enums'
import type { Database } from '../database'
import { Refusal } from '../handler'

/** Takes a price from an account; call it inside the transaction that hands out what was paid for. */
export function pay(database: Database, userId: string, price: number, currencyType: number) {
  const { usableQib, usableStar } = database.one<{ usableQib: number; usableStar: number }>(
    'select usableQib, usableStar from accounts where id = ?',
    userId,
  )!
  // One 星钻 stands in for one 云栖币.
  const qib = currencyType === CurrencyType.STAR ? 0 : Math.min(usableQib, price)
  if (usableStar < price - qib) throw new Refusal('余额不足')
  const left = { usableQib: usableQib - qib, usableStar: usableStar - (price - qib) }
  database.run(
    'update accounts set usableQib = ?, usableStar = ? where id = ?',
    left.usableQib,
    left.usableStar,
    userId,
  )
  return left
}

/** Credits 星钻 to the account that plays a role; gives its new balance. */
export const earn = (database: Database, userRoleId: string, star: number) =>
  database.one<{ usableStar: number }>(
    `update accounts set usableStar = usableStar + ?
     where id = (select userId from userRoles where id = ?) returning usableStar`,
    star,
    userRoleId,
  )!.usableStar
