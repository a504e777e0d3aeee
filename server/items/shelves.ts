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

/** Which of them the store has something new on, for this account. */
export const newTypes = (database: Database, userId: string) =>
  database
    .all<{ type: number }>(
      `select distinct items.type from items
       left join shelfVisits on shelfVisits.type = items.type and userId = ?
       where currencyValue is not null and soldSince > ifnull(visitedAt, 0) order by items.type`,
      userId,
    )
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
