import type { Database } from '@sqlite.org/sqlite-wasm'
import type { Step } from './core'

/**
 * The steps that make tables anew whose names begin with a word, with as many rows as can still be read from a damaged
 * file.
 */
export function rescueTables(open: () => Database, beginning: string): Step[] {
  const steps: Step[] = []
  let damaged: Database | undefined
  try {
    damaged = open()
    const tables = damaged.selectObjects(
      `select name, sql from sqlite_master where type = 'table' and substr(name, 1, ?) = ?`,
      [beginning.length, beginning],
    )
    for (const { name, sql } of tables) steps.push({ sql: String(sql) }, ...rowsOf(damaged, String(name)))
  } catch {
    // What was read so far is all that there is.
  } finally {
    damaged?.close()
  }
  return steps
}

function rowsOf(database: Database, table: string): Step[] {
  const rows: any[][] = []
  try {
    database.exec({ sql: `select * from "${table}"`, rowMode: 'array', callback: row => void rows.push(row) })
  } catch {
    // The rows behind the damage are lost.
  }
  if (!rows.length) return []
  return [{ sql: `insert or ignore into "${table}" values (${rows[0]!.map(() => '?').join(', ')})`, many: rows }]
}
