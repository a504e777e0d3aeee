import {
  closeSync,
  mkdtempSync,
  openSync,
  readdirSync,
  readFileSync,
  readSync,
  rmSync,
  statSync,
  truncateSync,
  writeFileSync,
  writeSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import Sqlite from 'libsql'

/** In the pool of files that the browser keeps for the database, each begins with its name, in a block of this size. */
const HEAD = 4096
const PAGE = 4096

/** The database's own and those beside it, as the browser keeps them. */
function databaseFiles(profile: string) {
  const files = readdirSync(profile, { recursive: true, encoding: 'utf8' })
    .filter(name => /File System.\d+.t.\d/.test(name))
    .map(name => join(profile, name))
    .filter(path => statSync(path).isFile())
  if (!files.some(isDatabase)) throw new Error('This phone has no database')
  return files
}

function isDatabase(path: string) {
  const start = Buffer.alloc(15)
  const file = openSync(path, 'r')
  readSync(file, start, 0, start.length, HEAD)
  closeSync(file)
  return start.toString() === 'SQLite format 3'
}

/** Answers a call that brings the database's files back to what they hold now. The browser must be closed then. */
export function keepDatabase(profile: string) {
  const kept = databaseFiles(profile).map(path => [path, readFileSync(path)] as const)
  return () => kept.forEach(([path, content]) => writeFileSync(path, content))
}

const NOISE = Buffer.alloc(PAGE, 0xa5)

/** Overwrites every page behind the first, as a failing memory chip would, also while the app has the file open. */
export function damageDatabase(profile: string) {
  for (const path of databaseFiles(profile).filter(isDatabase)) {
    const file = openSync(path, 'r+')
    for (let place = HEAD + PAGE; place < statSync(path).size; place += PAGE) writeSync(file, NOISE, 0, PAGE, place)
    closeSync(file)
  }
}

function nameOf(path: string) {
  const start = Buffer.alloc(100)
  const file = openSync(path, 'r')
  readSync(file, start, 0, start.length, 0)
  closeSync(file)
  return start.toString('latin1').split('\0')[0]!
}

/**
 * The same to all but the schema and the tables whose names begin so, wherever their newest rows lie. The browser must
 * be closed.
 */
export function damageAllBut(profile: string, tables: string) {
  const files = databaseFiles(profile)
  const path = files.find(isDatabase)!
  const log = files.find(file => nameOf(file) === `${nameOf(path)}-wal`)
  const folder = mkdtempSync(join(tmpdir(), 'damage-'))
  const copy = join(folder, 'copy.db')
  writeFileSync(copy, readFileSync(path).subarray(HEAD))
  if (log) writeFileSync(`${copy}-wal`, readFileSync(log).subarray(HEAD))
  const database = new Sqlite(copy)
  database.pragma('wal_checkpoint(truncate)')
  const spared = "name = 'sqlite_schema' or name like ? || '%' or name like 'sqlite_autoindex_' || ? || '%'"
  const damaged = database.prepare(`select pgoffset from dbstat where not (${spared})`).all([tables, tables])
  database.close()

  const content = readFileSync(copy)
  for (const { pgoffset } of damaged as { pgoffset: number }[]) NOISE.copy(content, pgoffset)
  writeFileSync(path, Buffer.concat([readFileSync(path).subarray(0, HEAD), content]))
  if (log) truncateSync(log, HEAD)
  rmSync(folder, { recursive: true })
}

/** Answers a call that tells whether the app has begun a new database, whose name bears a number. */
export function watchReplacement(profile: string) {
  const files = databaseFiles(profile)
  return () => files.some(path => /^\/main-\d/.test(nameOf(path)))
}
