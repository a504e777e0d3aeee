import { createConnection, type Database } from './database/connection'
import type { DatabaseCalls } from './database/worker'
import { files } from './files'
import { ownName } from './phone'
import { callWorker } from './worker-calls'

export { isDamage, isFull, type Row, type Step, type Value } from './database/core'
export type { Database, Statements } from './database/connection'

const folderOf = (path: string) => ownName(`databases/${path}`)

function startWorker() {
  const worker = new Worker(new URL('./database/worker.ts', import.meta.url), { type: 'module', name: 'database' })
  return { call: callWorker<DatabaseCalls>(worker), stop: () => worker.terminate() }
}

export const database = {
  /**
   * Waits while another window of this phone has the database open. A damaged file rejects with code 11 or 26
   * (`isDamage`): `setAside` it, then open anew.
   */
  async open(path: string): Promise<Database> {
    const { call, stop } = startWorker()
    try {
      await call('open', folderOf(path))
    } catch (error) {
      stop()
      throw error
    }
    return createConnection(
      (steps, atomic) => call('run', steps, atomic),
      () => call('close').finally(stop),
    )
  },

  /** Moves a closed database to "<path>.damaged", so that the next `open` starts with an empty one. */
  async setAside(path: string) {
    const { call, stop } = startWorker()
    const content = await call('takeAway', folderOf(path)).finally(stop)
    if (content) await files.write(`${path}.damaged`, new Blob([content as BlobPart]))
  },
}
