import init from '@sqlite.org/sqlite-wasm'
import { answerCalls } from '../worker-calls'
import { createCore, isDamage, toHostError, type Step } from './core'

const FILE = '/main.db'

/** Lets one window at a time use the files; the next waits here until the first closes. */
const takeTurn = (name: string) =>
  new Promise<void>((resolve, reject) => {
    const untilThisWorkerEnds = () => (resolve(), new Promise(() => {}))
    navigator.locks.request(name, untilThisWorkerEnds).catch(reject)
  })

async function openFolder(directory: string) {
  await takeTurn(directory)
  const sqlite = await init()
  return { sqlite, pool: await sqlite.installOpfsSAHPoolVfs({ directory, initialCapacity: 6 }) }
}

let core: ReturnType<typeof createCore>
let releaseFiles = () => {}

async function openFile(directory: string) {
  const { sqlite, pool } = await openFolder(directory)
  releaseFiles = () => void pool.pauseVfs()
  const connection = new pool.OpfsSAHPoolDb(FILE)
  // The write-ahead log works here only for a connection that has the file to itself.
  connection.exec('pragma locking_mode=exclusive; pragma journal_mode=wal; pragma synchronous=normal')
  connection.exec('select count(*) from sqlite_master') // reads the schema, so that damage shows now
  return createCore(sqlite, connection)
}

/** For a phone that is full, or a browser that keeps nothing: it lasts as long as the page. */
async function openInMemory() {
  releaseFiles = () => {}
  const sqlite = await init()
  return createCore(sqlite, new sqlite.oo1.DB(':memory:'))
}

/** Another worker still has the files: it is about to end. */
const areTaken = (error: unknown) => error instanceof DOMException && error.name === 'NoModificationAllowedError'

const calls = {
  async open(directory: string) {
    try {
      core = await openFile(directory)
    } catch (error) {
      const failure = toHostError('database.open', error)
      if (isDamage(failure) || areTaken(error)) throw failure
      console.warn('The database is not kept on this device', error)
      core = await openInMemory()
    }
  },
  run: (steps: Step[], atomic: boolean) => core.run(steps, atomic),
  close() {
    core.close()
    releaseFiles()
  },
  /** Takes the file away and hands over what it held. */
  async takeAway(directory: string) {
    const { pool } = await openFolder(directory)
    const content = pool.getFileNames().includes(FILE) ? pool.exportFile(FILE) : undefined
    for (const file of pool.getFileNames()) pool.unlink(file)
    pool.pauseVfs()
    return content
  },
}

export type DatabaseCalls = typeof calls

answerCalls(calls)
