import { CurrencyType } from '@/base/enums'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { recordId } from '../ids'
import { addToBag } from '../items/bag'
import { changeBalance } from '../payment/purse'

export interface Reward {
  qib?: number
  /** A present of the store, by its name there. */
  gift?: string
}

const giftId = (name: string) => recordId(`gift ${name}`)

export const giftOf = (database: Database, name: string) =>
  database.one<{ giftName: string; icon: string }>('select giftName, icon from gifts where id = ?', giftId(name))!

/** The line that the app takes apart again to show what has been won. */
export const rewardText = (parts: [name: string, amount: number][]) =>
  `奖励：${parts.flatMap(([name, amount]) => (amount ? `${name}+${amount}` : [])).join('，')}`

/** Keeps whoever has had a reward from having it again. Call it inside the transaction that pays. */
export function claimOnce(database: Database, ownerId: string, task: string, day = '') {
  const isFirst = database.run(
    'insert or ignore into taskRewards (ownerId, task, day, claimedAt) values (?, ?, ?, ?)',
    ...[ownerId, task, day, Date.now()],
  )
  if (!isFirst) throw new Refusal('奖励已经领取过了')
}

/** The names of what an owner has claimed on a day. */
export const claimed = (database: Database, ownerId: string, day = '') =>
  new Set(
    database
      .all<{ task: string }>('select task from taskRewards where ownerId = ? and day = ?', ownerId, day)
      .map(({ task }) => task),
  )

/** Into the account's purse and bag; `descr` is what both call it. */
export function payOut(database: Database, userId: string, { qib = 0, gift }: Reward, descr: string) {
  changeBalance(database, userId, CurrencyType.QIB, qib, descr)
  if (gift) addToBag(database, userId, giftId(gift), 1, descr)
}
