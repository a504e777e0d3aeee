import { DAY } from '@/base/durations'
import { ItemType } from '@/base/enums'
import type { Database } from '../database'

const note = (database: Database, userId: string, itemId: string, count: number, descr: string) =>
  database.insert('bagLogs', { userId, itemId, count, descr, createdAt: Date.now() })

/** When something expires that lasts: the last moment that a date can name. */
export const NEVER = 8_640_000_000_000_000

/** To the nearest one: what has only just begun to run has all of its days. */
export const daysOf = (ms: number) => `${Math.round(ms / DAY)}天`

/** "3天", "12:34:56" on the last day, "已过期" afterwards. */
export function expireDay(expiresAt: number) {
  const left = Math.ceil((expiresAt - Date.now()) / 1000) * 1000
  if (left <= 0) return '已过期'
  return left < DAY ? new Date(left).toISOString().slice(11, 19) : daysOf(left)
}

/** `descr` tells the user where it comes from. */
export function addToBag(
  database: Database,
  userId: string,
  itemId: string,
  count: number,
  descr: string,
  expiresAt = NEVER,
) {
  database.run(
    `insert into bag (userId, itemId, expiresAt, count, receivedAt, isNew) values (?, ?, ?, ?, ?, 1)
     on conflict do update set count = count + excluded.count, receivedAt = excluded.receivedAt, isNew = 1`,
    userId,
    itemId,
    expiresAt,
    count,
    Date.now(),
  )
  note(database, userId, itemId, count, descr)
}

/** What an account has of each thing, to join with; takes the account's id and the time. */
export const HELD = `(
  select itemId, sum(count) as count, max(receivedAt) as receivedAt from bag
  where userId = ? and expiresAt > ? group by itemId)`

/** Takes first what expires first. False when there are not that many. */
export function takeFromBag(database: Database, userId: string, itemId: string, count: number, descr: string) {
  return database.transaction(() => {
    const portions = database.all<{ expiresAt: number; count: number }>(
      'select expiresAt, count from bag where userId = ? and itemId = ? and expiresAt > ? order by expiresAt',
      userId,
      itemId,
      Date.now(),
    )
    if (portions.reduce((sum, portion) => sum + portion.count, 0) < count) return false
    let missing = count
    for (const portion of portions) {
      const taken = Math.min(missing, portion.count)
      missing -= taken
      database.run(
        'update bag set count = count - ? where userId = ? and itemId = ? and expiresAt = ?',
        taken,
        userId,
        itemId,
        portion.expiresAt,
      )
    }
    note(database, userId, itemId, -count, descr)
    return true
  })
}

/** Of which types something has come that the account hasn't seen. */
export const newInBag = (database: Database, userId: string) =>
  database
    .all<{ type: number }>(
      `select distinct ifnull(type, ${ItemType.GIFT}) as type from bag left join items on items.id = itemId
       where userId = ? and isNew and count > 0 and expiresAt > ? order by type`,
      userId,
      Date.now(),
    )
    .map(({ type }) => type)

export const markSeen = (database: Database, userId: string, itemIds: string[]) =>
  database.run(
    'update bag set isNew = 0 where userId = ? and itemId in (select value from json_each(?))',
    userId,
    JSON.stringify(itemIds),
  )
