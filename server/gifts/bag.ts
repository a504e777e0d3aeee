import type { Database } from '../database'

const note = (database: Database, userId: string, itemId: string, count: number, descr: string) =>
  database.insert('bagLogs', { userId, itemId, count, descr, createdAt: Date.now() })

/** `descr` tells the user where it comes from. */
export function addToBag(database: Database, userId: string, itemId: string, count: number, descr: string) {
  database.run(
    `insert into bag (userId, itemId, count, receivedAt) values (?, ?, ?, ?)
     on conflict do update set count = count + excluded.count, receivedAt = excluded.receivedAt`,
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
