import { closeSync, openSync, readdirSync, readFileSync, readSync, statSync, writeFileSync, writeSync } from 'node:fs'
import { join } from 'node:path'

/** In the pool of files that the browser keeps for the database, each begins with its name, in a block of this size. */
const HEAD = 4096
const PAGE = 4096

/** The database's own and those beside it, as the browser keeps them. */
function databaseFiles(profile: string) {
  const files = readdirSync(profile, { recursive: true, encoding: 'utf8' })
    .filter(name => /File System.\d+.t./.test(name))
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

/** Overwrites every page behind the first, as a failing memory chip would, also while the app has the file open. */
export function damageDatabase(profile: string) {
  for (const path of databaseFiles(profile).filter(isDatabase)) {
    const file = openSync(path, 'r+')
    const noise = Buffer.alloc(PAGE, 0xa5)
    for (let place = HEAD + PAGE; place < statSync(path).size; place += PAGE) writeSync(file, noise, 0, PAGE, place)
    closeSync(file)
  }
}
