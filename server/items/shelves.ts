import { ItemType } from '@/base/enums'
import type { Database } from '../database'
import { today } from '../date-text'

/** What stands on which page, in the order of its tabs: the halves of the store, the bag, the wardrobe. */
export const shelves: Record<number, number[]> = {
  1: [ItemType.GIFT, ItemType.RELATIONSHIP_CARD, ItemType.APPRENTICESHIP],
  2: [ItemType.AVATAR_FRAME, ItemType.CHAT_BUBBLE, ItemType.HOME_THEME, ItemType.HOME_WELCOME],
}
shelves[3] = [...shelves[1]!, ...shelves[2]!]
shelves[4] = shelves[2]!

export const typeNames: Record<number, string> = {
  [ItemType.GIFT]: '礼物',
  [ItemType.RELATIONSHIP_CARD]: '羁绊卡',
  [ItemType.APPRENTICESHIP]: '拜师礼',
  [ItemType.AVATAR_FRAME]: '头像框',
  [ItemType.CHAT_BUBBLE]: '聊天气泡',
  [ItemType.HOME_THEME]: '主页主题',
  [ItemType.HOME_WELCOME]: '主页欢迎',
}

/** When an account has last looked at a shelf; what was there before the account is no news to it. */
export const visitedAt = (database: Database, userId: string, type: number) =>
  database.one<{ visitedAt: number }>(
    `select ifnull((select visitedAt from shelfVisits where userId = accounts.id and type = ?), createdAt) as visitedAt
     from accounts where id = ?`,
    type,
    userId,
  )!.visitedAt

/** Which of them the store has something new on, for this account. */
export const newTypes = (database: Database, userId: string) =>
  database
    .all<{ type: number; soldSince: number }>(
      `select type, max(soldSince) as soldSince from items where currencyValue is not null group by type order by type`,
    )
    .filter(({ type, soldSince }) => soldSince > visitedAt(database, userId, type))
    .map(({ type }) => type)

export const hasDailyCoins = (database: Database, userId: string) =>
  Boolean(database.one('select 1 from dailyCoins where userId = ? and claimedFor = ?', userId, today()))

/** False when the account has had them today. */
export const takeDailyCoins = (database: Database, userId: string) =>
  database.run(
    `insert into dailyCoins (userId, claimedFor) values (?, ?)
     on conflict do update set claimedFor = excluded.claimedFor where claimedFor <> excluded.claimedFor`,
    userId,
    today(),
  ) > 0
