/*
 * Serves the tabs and goods of the store and the free coins of the day. What counts as new hangs
 * on the account's last visit to a shelf: goods on sale since then are marked, and fetching the
 * first page of a shelf records the next visit. Gifts stay out of this: their list is answered
 * before any visit is read or written.
 */
import { anniversaryRows } from '@/api/operations/anniversary'
import { shopRows } from '@/api/operations/shop'
import { CurrencyType, ItemType } from '@/base/enums'
import { flag, pageOf, whole } from '../arguments'
import type { Database } from '../database'
import { answer, Refusal } from '../handler'
import { changeBalance } from '../payment/purse'
import { giftRecord, itemRecord, type GiftRow, type ItemRow } from './items'
import { hasDailyCoins, newTypes, shelves, takeDailyCoins, typeNames, visitedAt } from './shelves'

const DAILY_COINS = 20

const giftsOnSale = (database: Database) =>
  database.all<GiftRow>('select * from gifts order by position').map(giftRecord)

/** An apprenticeship begins with an application of its own. */
const canBeGiven = (type: number) => flag(type !== ItemType.APPRENTICESHIP)

/** What has come since the account's last visit stands first. */
function itemsOnSale(database: Database, userId: string, type: number) {
  const seenAt = visitedAt(database, userId, type)
  // Overrides the price of itemRecord with the former one, where there is one, while discountPrice
  // stays what is paid: a former 80 and a current 58 show as 80 and 58, and without a former value
  // both are 58.
  return database
    .all<ItemRow & { formerValue: number | null; soldSince: number }>(
      `select * from items where type = ? and currencyValue is not null order by soldSince desc, rowid`,
      type,
    )
    .map(item => ({
      ...itemRecord(item),
      price: item.formerValue ?? item.currencyValue!,
      canGive: canBeGiven(type),
      hasNew: flag(item.soldSince > seenAt),
    }))
}

export const store = answer(shopRows, {
  getItemTypeList: ({ shopType }) => ({
    dataList: (shelves[whole(shopType)] ?? []).map(type => ({ type, typeName: typeNames[type]! })),
  }),

  shopTypeNew: (_, { database, account }) => newTypes(database, account.id),

  getShopItemList(args, { database, account }) {
    const type = whole(args.type)
    if (type === ItemType.GIFT) return pageOf(giftsOnSale(database), args)
    const page = pageOf(itemsOnSale(database, account.id, type), args)
    // What is new stands on the first page.
    if (page.pageNum === 1) {
      // Written after the page was built, so the marks still show in this answer and are gone from
      // the next.
      database.run(
        'insert into shelfVisits values (?, ?, ?) on conflict do update set visitedAt = excluded.visitedAt',
        ...[account.id, type, Date.now()],
      )
    }
    return page
  },
})

export const dailyCoins = answer(anniversaryRows, {
  getDailyZudizuvodCoin: (_, { database, account }) => ({
    claimed: hasDailyCoins(database, account.id),
    dailyQib: DAILY_COINS,
  }),

  claimDailyZudizuvodCoin(_, { database, account }) {
    // The claim and the coins stand or fall together: if the credit fails, the day must not stay
    // claimed.
    database.transaction(() => {
      // A second claim on the same day changes no row, so the check and the claim are a single
      // statement and two calls can't both pass.
      if (!takeDailyCoins(database, account.id)) throw new Refusal('今天已经领过了，明天再来吧')
      changeBalance(database, account.id, CurrencyType.QIB, DAILY_COINS, '每日免费领取')
    })
  },
})
