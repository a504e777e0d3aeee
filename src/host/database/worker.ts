import init from '@sqlite.org/sqlite-wasm'
import { HostError } from '../error'
import { answerCalls } from '../worker-calls'
import { createCore, isDamage, toHostError, type Step } from './core'
import { currentFile, replaceFile } from './rescue'

const taken = new HostError('database.run:fail another window has taken it')

let isTaken = false
let giveUp = () => {}
/** Resolves when another window takes the files. */
const takenAway = new Promise<void>(resolve => {
  giveUp = () => ((isTaken = true), resolve())
})

let opening: Promise<unknown> | undefined
let core: ReturnType<typeof createCore> | undefined
let releaseFiles = () => {}

let tellClosed = () => {}
const closed = new Promise<void>(resolve => (tellClosed = resolve))

function close() {
  try {
    core?.close()
  } finally {
    core = undefined
    releaseFiles()
    releaseFiles = () => {}
    tellClosed()
  }
}

/** In ms: how long a page has for its last work. One that stands still must not hold up the other window. */
const LAST_WORK = 300

async function closeAfterLastWork() {
  await opening
  await Promise.race([closed, new Promise(resolve => setTimeout(resolve, LAST_WORK))])
  close()
}

/**
 * The files are for one window at a time, and the newest has them at once: it takes the first lock from the one before,
 * which then stores what can't wait, closes them and gives the second lock free.
 */
async function takeTurn(directory: string) {
  const { locks } = navigator
  await new Promise<void>((resolve, reject) => {
    const untilTaken = () => (resolve(), new Promise(() => {}))
    locks
      .request(`${directory}/owner`, { steal: true }, untilTaken)
      .catch(error => (error.name === 'AbortError' ? giveUp() : reject(error)))
  })
  const waiting = new AbortController()
  void takenAway.then(() => waiting.abort())
  await new Promise<void>((resolve, reject) => {
    const untilClosed = () => (resolve(), takenAway.then(closeAfterLastWork))
    locks.request(directory, { signal: waiting.signal }, untilClosed).catch(reject)
  })
}

/** A worker that has ended may still hold the files for a moment. */
const areHeld = (error: unknown) => error instanceof DOMException && error.name === 'NoModificationAllowedError'
const HELD_FOR = 5000

type Sqlite = Awaited<ReturnType<typeof init>>
type Pool = Awaited<ReturnType<Sqlite['installOpfsSAHPoolVfs']>>

function openFile(sqlite: Sqlite, pool: Pool) {
  const connection = new pool.OpfsSAHPoolDb(currentFile(pool))
  try {
    // The write-ahead log works here only for a connection that has the file to itself.
    connection.exec('pragma locking_mode=exclusive; pragma journal_mode=wal; pragma synchronous=normal')
    connection.exec('select count(*) from sqlite_master') // reads the schema, so that damage shows now
    return createCore(sqlite, connection)
  } catch (error) {
    connection.close()
    throw error
  }
}

/** Starts a new file in place of a damaged one, with what can still be read of the rescued tables. */
function startAnew(sqlite: Sqlite, pool: Pool, rescued: string) {
  replaceFile(pool, name => new pool.OpfsSAHPoolDb(name), rescued)
  return openFile(sqlite, pool)
}

async function openPool(sqlite: Sqlite, directory: string) {
  const options = {
    directory,
    initialCapacity: 6,
    // The other way is to delete all files.
    preserveOnInitFailure: true,
    forceReinitIfPreviouslyFailed: true,
  }
  for (const end = performance.now() + HELD_FOR; ;) {
    try {
      return await sqlite.installOpfsSAHPoolVfs(options)
    } catch (error) {
      if (!areHeld(error) || performance.now() > end) throw error
      await new Promise(resolve => setTimeout(resolve, 20))
    }
  }
}

export type Fault = 'damaged' | 'full'

async function openKept(directory: string, rescued: string, fault?: Fault) {
  const loading = init()
  await takeTurn(directory)
  if (fault === 'full') throw new Error('The device is full')
  const sqlite = await loading
  const pool = await openPool(sqlite, directory)
  releaseFiles = () => void pool.pauseVfs()
  if (fault === 'damaged') return startAnew(sqlite, pool, rescued)
  try {
    return openFile(sqlite, pool)
  } catch (error) {
    if (!isDamage(toHostError('database.open', error))) throw error
    return startAnew(sqlite, pool, rescued)
  }
}

/** For a phone that is full, or a browser that keeps nothing: it lasts as long as the page. */
async function openInMemory() {
  releaseFiles = () => {}
  const sqlite = await init()
  return createCore(sqlite, new sqlite.oo1.DB(':memory:'))
}

/** Answers whether the device keeps it. */
async function open(directory: string, rescued: string, fault?: Fault) {
  try {
    core = await openKept(directory, rescued, fault)
    return true
  } catch (error) {
    if (isTaken) throw taken
    console.warn('The database is not kept on this device', error)
    core = await openInMemory()
    return false
  }
}

const calls = {
  open: (...args: Parameters<typeof open>) => {
    const done = open(...args)
    opening = done.catch(() => {})
    return done
  },
  untilTaken: () => takenAway,
  run(steps: Step[], atomic: boolean) {
    if (!core) throw taken
    return core.run(steps, atomic)
  },
  close,
}

export type DatabaseCalls = typeof calls

answerCalls(calls)
