import type { Database } from '../database'

export const addToBag = (database: Database, userId: string, itemId: string, count: number) =>
  database.run(
    `insert into bag (userId, itemId, count, receivedAt) values (?, ?, ?, ?)
     on conflict do update set count = count + excluded.count, receivedAt = excluded.receivedAt`,
    userId,
    itemId,
    count,
    Date.now(),
  )

/** False when there are not that many. */
export const takeFromBag = (database: Database, userId: string, itemId: string, count: number) =>
  Boolean(
    database.run(
      'update bag set count = count - ? where userId = ? and itemId = ? and count >= ?',
      count,
      userId,
      itemId,
      count,
    ),
  )
