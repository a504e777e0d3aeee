import { flag, pageRange, whole } from '../arguments'
import { dateText } from '../date-text'
import type { Database } from '../database'

/** What a user asks for: 1 what came in, 2 what went out; anything else: all. */
const kinds: Record<number, string> = { 1: 'and amount > 0', 2: 'and amount < 0' }

interface Row {
  amount: number
  descr: string
  createdAt: number
}

/** A page of an account's ledger, the newest first. */
export function ledgerPage(
  database: Database,
  userId: string,
  currency: number,
  args: { pageNum?: unknown; pageSize?: unknown; type?: unknown },
) {
  const { pageNum, pageSize, offset } = pageRange(args)
  const rows = database.all<Row>(
    `select amount, descr, createdAt from ledger
     where userId = ? and currency = ? ${kinds[whole(args.type)] ?? ''} order by id desc limit ? offset ?`,
    userId,
    currency,
    pageSize + 1,
    offset,
  )
  return {
    rows: rows.slice(0, pageSize).map(row => ({ ...row, createdAt: dateText(row.createdAt) })),
    page: { pageNum, hasMore: flag(rows.length > pageSize) },
  }
}
