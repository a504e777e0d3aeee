/*
 * Answers with one page of an account's bag: the goods of one type are joined with the account's
 * unexpired portions, the page is cut from that list, and its rows become records. The rows are
 * read before markSeen clears their marks, so this reply still shows as new what the next one
 * won't.
 */
import { shopRows } from '@/api/operations/shop'
import { GIFT_TYPE, ItemType } from '@/base/enums'
import { flag, pageOf, whole } from '../arguments'
import type { Database } from '../database'
import { answer } from '../handler'
import { expireDay, markSeen, NEVER } from './bag'
import { giftRecord, itemRecord, type GiftRow, type ItemRow } from './items'

/** Nothing of it: there is none in the bag. */
interface Holding {
  expiresAt: number | null
  count: number | null
  isNew: 0 | 1 | null
}

/** What came last first, each portion that runs out by itself; then what there is to be had. */
const holdings = <Row>(database: Database, userId: string, type: number) =>
  database.all<Row & Holding>(
    `select good.*, expiresAt, count, isNew from ${type === ItemType.GIFT ? 'gifts' : 'items'} as good
     left join bag on itemId = good.id and userId = ? and count > 0 and expiresAt > ?
     where (count or currencyValue is not null) ${type === ItemType.GIFT ? '' : 'and type = ?'}
     order by receivedAt is null, receivedAt desc, good.rowid`,
    ...[userId, Date.now(), ...(type === ItemType.GIFT ? [] : [type])],
  )

const isWon = ({ expiresAt }: Holding) => expiresAt !== null && expiresAt !== NEVER

export const bag = answer(shopRows, {
  getMyBag({ type, ...args }, { database, account }) {
    const kind = whole(type)
    const page = pageOf(holdings<GiftRow & ItemRow>(database, account.id, kind), args)
    // Goes by item id, so it clears all portions of an item, even one that falls on another page.
    markSeen(
      database,
      account.id,
      page.dataList.filter(({ isNew }) => isNew).map(({ id }) => id),
    )
    // Portions of one item share row.id, so the expiry is added to tell the entries apart. What
    // isn't held has null there and gets a bare hyphen and a num of 0.
    return {
      ...page,
      dataList: page.dataList.map(row => ({
        ...(kind === ItemType.GIFT ? giftRecord(row) : itemRecord(row)),
        ...(isWon(row) && { subType: GIFT_TYPE.GIFT_TASK, expireDay: expireDay(row.expiresAt!) }),
        id: `${row.id}-${row.expiresAt ?? ''}`,
        num: row.count ?? 0,
        isCanUse: flag(Boolean(row.count)),
        hasNew: flag(row.isNew),
      })),
    }
  },
})
