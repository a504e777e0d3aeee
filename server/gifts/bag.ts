import { ItemType } from '@/base/enums'
import type { Database } from '../database'

const note = (database: Database, userId: string, itemId: string, count: number, descr: string) =>
  database.insert('bagLogs', { userId, itemId, count, descr, createdAt: Date.now() })

/** `descr` tells the user where it comes from. */
export function addToBag(database: Database, userId: string, itemId: string, count: number, descr: string) {
  database.run(
    `insert into bag (userId, itemId, count, receivedAt, isNew) values (?, ?, ?, ?, 1)
     on conflict do update set count = count + excluded.count, receivedAt = excluded.receivedAt, isNew = 1`,
    userId,
    itemId,
    count,
    Date.now(),
  )
  note(database, userId, itemId, count, descr)
}

/** False when there are not that many. */
export function takeFromBag(database: Database, userId: string, itemId: string, count: number, descr: string) {
  const isThere = database.run(
    'update bag set count = count - ? where userId = ? and itemId = ? and count >= ?',
    count,
    userId,
    itemId,
    count,
  )
  if (isThere) note(database, userId, itemId, -count, descr)
  return Boolean(isThere)
}

/** Of which types something has come that the account hasn't seen. */
export const newInBag = (database: Database, userId: string) =>
  database
    .all<{ type: number }>(
      `select distinct ifnull(type, ${ItemType.GIFT}) as type from bag left join items on items.id = itemId
       where userId = ? and isNew and count > 0 order by type`,
      userId,
    )
    .map(({ type }) => type)

export const markSeen = (database: Database, userId: string, itemIds: string[]) =>
  database.run(
    'update bag set isNew = 0 where userId = ? and itemId in (select value from json_each(?))',
    userId,
    JSON.stringify(itemIds),
  )
