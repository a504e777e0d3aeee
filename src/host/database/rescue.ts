import type { Database, SqlValue } from '@sqlite.org/sqlite-wasm'
import type { Step } from './core'

/** What a replacement needs of the browser's files for databases. */
export interface Files {
  getFileNames(): string[]
  unlink(name: string): unknown
}

const FIRST = '/main.db'
const numberOf = (name: string) => Number(/-(\d+)\.db$/.exec(name)?.[1] ?? 0)

/** The database's file. What an interrupted replacement has left beside it goes: the older file is the whole one. */
export function currentFile(files: Files) {
  const names = files.getFileNames()
  const [current] = names.filter(name => name.endsWith('.db')).sort((one, other) => numberOf(one) - numberOf(other))
  for (const name of names) if (!current || !name.startsWith(current)) files.unlink(name)
  return current ?? FIRST
}

/**
 * Starts a new file in place of a damaged one, with what can still be read of the chosen tables. The damaged one goes
 * last: whatever ends the app meanwhile, the next start finds everything in it again.
 */
export function replaceFile(files: Files, open: (name: string) => Database, beginning: string) {
  const damaged = currentFile(files)
  const steps = rescueTables(() => open(damaged), beginning)
  const fresh = open(`/main-${numberOf(damaged) + 1}.db`)
  try {
    write(fresh, steps)
  } finally {
    fresh.close()
  }
  files.unlink(damaged)
}

function write(database: Database, steps: Step[]) {
  database.exec('begin')
  for (const { sql, many } of steps) {
    if (!many) database.exec(sql)
    for (const bind of many ?? []) database.exec({ sql, bind: bind as SqlValue[] })
  }
  database.exec('commit')
}

/**
 * The steps that make tables anew whose names begin with a word, with as many rows as can still be read from a damaged
 * file.
 */
export function rescueTables(open: () => Database, beginning: string): Step[] {
  const steps: Step[] = []
  let damaged: Database | undefined
  try {
    damaged = open()
    damaged.exec('pragma locking_mode=exclusive') // else what lies in a write-ahead log can't be read here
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
