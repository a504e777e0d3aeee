/*
 * Describes and hands out two separate gifts: a parcel that is claimed, and a smaller one for
 * telling about oneself. Each is given once per account. A timestamp on the account, set only
 * while it is still null, decides that, in the same transaction as the coins and items.
 */
import { CurrencyType } from '@/base/enums'
import { text } from '../arguments'
import type { Database } from '../database'
import { addToBag } from '../items/bag'
import { recordId } from '../ids'
import { changeBalance } from '../payment/purse'

const QIB = 100

const parts = {
  bubble: { id: recordId('item AquaBow'), num: 1 },
  headFrame: { id: recordId('item peach-blossom'), num: 1 },
  gift: { id: recordId('gift rose'), num: 3 },
}

/** What a new account finds in its parcel. */
export function newbieReward(database: Database) {
  // Looks for the id among both items and gifts, as the parcel holds things of either table. The
  // id has to be in one of them, or only the number would be left.
  const named = ({ id, num }: { id: string; num: number }) => ({
    ...database.one<{ itemName: string; icon: string }>(
      `select name as itemName, imageUrl as icon from items where id = ?
       union all select giftName, icon from gifts where id = ?`,
      id,
      id,
    )!,
    num,
  })
  return {
    bubble: named(parts.bubble),
    headFrame: named(parts.headFrame),
    gift: named(parts.gift),
    qibNum: { itemName: '云栖币', icon: '/static/my/qib.png', num: QIB },
  }
}

const FOR_INTRODUCTION = 10

/** Keeps what a new user has told of himself. It ends his way in, and the first time it is rewarded. */
export function introduce(database: Database, userId: string, { gender, birth, hobby }: Record<string, unknown>) {
  const told = { gender: text(gender, 10), birth: text(birth, 10), hobby: text(hobby, 30) }
  database.transaction(() => {
    database.run('delete from introductions where userId = ?', userId)
    database.insert('introductions', { userId, ...told })
    // Gives the number of rows changed: 1 the first time, 0 once introducedAt is set.
    const isFirst = database.run(
      'update accounts set introducedAt = ? where id = ? and introducedAt is null',
      Date.now(),
      userId,
    )
    // Whoever tells of himself again has his details replaced, but the date of the first time
    // stays and nothing more is paid.
    if (!isFirst) return
    changeBalance(database, userId, CurrencyType.QIB, FOR_INTRODUCTION, '新人见面礼')
    addToBag(database, userId, parts.gift.id, 1, '新人见面礼')
  })
}

/** False when the account has had it. */
export function giveNewbieReward(database: Database, userId: string) {
  return database.transaction(() => {
    const now = Date.now()
    // Setting the time is also the check, so of two claims just one finds null and gets 1 back. If
    // a later step throws, the transaction takes the time back too, and the parcel can still be
    // claimed.
    const first = database.run(
      'update accounts set newbieRewardAt = ? where id = ? and newbieRewardAt is null',
      now,
      userId,
    )
    if (first) changeBalance(database, userId, CurrencyType.QIB, QIB, '新人礼包')
    // One bubble, one head frame and three roses, the same parts that newbieReward shows
    // beforehand.
    if (first) for (const { id, num } of Object.values(parts)) addToBag(database, userId, id, num, '新人礼包')
    return Boolean(first)
  })
}
