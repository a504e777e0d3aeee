import type { Database } from './database'
import type { Settings } from './settings'

/** What every part of the services shares. */
export interface World {
  database: Database
  settings: Settings
  /** Writes a line for whoever runs the services. */
  log(line: string): void
}
