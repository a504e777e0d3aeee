import init from '@sqlite.org/sqlite-wasm'
import { createConnection } from './connection'
import { createCore } from './core'

/** A new, empty database on the real engine, for unit tests. */
export async function openInMemory() {
  const sqlite = await init()
  const core = createCore(sqlite, new sqlite.oo1.DB(':memory:'))
  return createConnection(
    async (steps, atomic) => core.run(steps, atomic),
    async () => core.close(),
  )
}
