import type { Database } from './database'
import type { Messaging } from './messaging/service'
import type { Settings } from './settings'

/** What every part of the services shares. */
export interface World {
  database: Database
  settings: Settings
  messaging: Messaging
  /** Writes a line for whoever runs the services. */
  log(line: string): void
}
