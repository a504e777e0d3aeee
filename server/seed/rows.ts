import type { Database, SqlValue } from '../database'
import { recordId } from '../ids'

/** Numbers that look like chance and are the same everywhere. */
export const dice = (seed: string, sides: number) => parseInt(recordId(seed).slice(0, 7), 16) % sides

/** Many rows at once: a statement a row would take most of the start. */
export function insertAll(database: Database, table: string, rows: Record<string, SqlValue>[]) {
  const columns = Object.keys(rows[0]!)
  database.run(
    `insert into ${table} (${columns.join(', ')})
     select ${columns.map((_, index) => `value ->> ${index}`).join(', ')} from json_each(?)`,
    JSON.stringify(rows.map(row => Object.values(row))),
  )
}
