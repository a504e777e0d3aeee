/*
 * Records what masters have been given and adds up their worth from it. A gift is one row in
 * `masterGains`; the master's value is summed from those rows whenever it is asked for, while a
 * disciple's guard value is a running total on the apprenticeship.
 */
import { flag, pageRange, text } from '../arguments'
import type { Database } from '../database'
import { masterOf } from './rules'

/**
 * `worth` is that of the whole gift, not of one piece: it is added as it stands, never multiplied
 * by `count`.
 */
interface Gift {
  name: string
  picture: string
  count: number
  worth: number
  createdAt?: number
}

/** Disciples thank their master, and masters may add to their own worth. */
export const mayThank = (database: Database, giverId: string, masterId: string) =>
  giverId === masterId || masterOf(database, giverId) === masterId

/** A gift makes the master worth more, and its disciple a better guard. */
export function thankMaster(database: Database, giverId: string, masterId: string, gift: Gift) {
  const { name: giftName, picture: giftImage, count: giftCount, worth, createdAt = Date.now() } = gift
  database.insert('masterGains', { masterId, giverId, giftName, giftImage, giftCount, worth, createdAt })
  // Needs a lasting apprenticeship, so it must have begun before its first gift is counted. A
  // master's gift to himself matches no row and raises no guard. Rounding keeps repeated sums of
  // fractions from drifting.
  database.run(
    `update apprenticeships set guardValue = round(guardValue + ?, 3)
     where masterId = ? and discipleId = ? and endedAt is null`,
    ...[worth, masterId, giverId],
  )
}

/** It stays when disciples leave. */
export const masterValue = (database: Database, masterId: string) =>
  database.one<{ total: number }>(
    'select round(ifnull(sum(worth), 0), 3) as total from masterGains where masterId = ?',
    masterId,
  )!.total

interface Gain {
  giverId: string
  giftName: string
  giftImage: string
  giftCount: number
  worth: number
  createdAt: number
}

/** The newest first. */
export function gainsOf(database: Database, masterId: unknown, args: { pageNum?: unknown; pageSize?: unknown }) {
  const { pageNum, pageSize, offset } = pageRange(args)
  const { totalNum } = database.one<{ totalNum: number }>(
    'select count(*) as totalNum from masterGains where masterId = ?',
    text(masterId),
  )!
  // Gains of the same millisecond are ordered by `rowid`, so pages neither repeat nor skip them.
  const dataList = database.all<Gain>(
    'select * from masterGains where masterId = ? order by createdAt desc, rowid desc limit ? offset ?',
    ...[text(masterId), pageSize, offset],
  )
  // With 25 gains and pages of 10, offset 10 gives 25 > 20, so there is more; offset 20 gives 25 >
  // 30, the end.
  return { dataList, pageNum, totalNum, hasMore: flag(totalNum > offset + pageSize) }
}
