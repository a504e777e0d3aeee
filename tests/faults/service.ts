import { serveStatic } from '@hono/node-server/serve-static'
import { startServices, type Options } from '../../server/app'

export interface ServiceOptions extends Options {
  /** Where the pages lie that play a phone without the app's own. */
  driverFolder: string
  /** So many milliseconds is this machine's clock ahead. */
  clockAhead?: number
}

// The local services in a process of their own, which tests can kill.

const { driverFolder, clockAhead = 0, ...options } = JSON.parse(process.argv[2]!) as ServiceOptions
const { now } = Date
Date.now = () => now() + clockAhead
const { http, address } = await startServices({
  ...options,
  messagingSettings: { sendLimit: { count: 1e6, within: 1 } },
  log: () => {},
})
http.get('/tests/*', serveStatic({ root: driverFolder }))
process.send!(address)
process.on('disconnect', () => process.exit())
