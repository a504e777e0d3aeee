import { closeSync, openSync, readdirSync, readSync, statSync, writeSync } from 'node:fs'
import { join } from 'node:path'

/** In the pool of files that the browser keeps for the database, each begins with its name, in a block of this size. */
const HEAD = 4096
const PAGE = 4096

/** Files of the profile that hold an SQLite database. */
function databaseFiles(profile: string) {
  const start = Buffer.alloc(15)
  return readdirSync(profile, { recursive: true, encoding: 'utf8' })
    .filter(name => name.includes('File System'))
    .map(name => join(profile, name))
    .filter(path => {
      if (!statSync(path).isFile()) return false
      const file = openSync(path, 'r')
      readSync(file, start, 0, start.length, HEAD)
      closeSync(file)
      return start.toString() === 'SQLite format 3'
    })
}

/** Overwrites every page behind the first, as a failing memory chip would, also while the app has the file open. */
export function damageDatabase(profile: string) {
  const files = databaseFiles(profile)
  if (!files.length) throw new Error('This phone has no database')
  for (const path of files) {
    const file = openSync(path, 'r+')
    const noise = Buffer.alloc(PAGE, 0xa5)
    for (let place = HEAD + PAGE; place < statSync(path).size; place += PAGE) writeSync(file, noise, 0, PAGE, place)
    closeSync(file)
  }
}
