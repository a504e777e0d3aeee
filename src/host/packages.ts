import { HostError } from './error'
import { hasLocalServices, played } from './stand-in'

/** Packages with a newer app. A browser always loads the newest: installing succeeds there and changes nothing. */
export const packages = {
  /** The caller has checked the digest and signature. `app.restart()` follows. */
  install: (_path: string, _options: { force: boolean }) =>
    played('packages.install', () => {
      if (!hasLocalServices) throw new HostError('install:fail not available in a browser')
    }),
}
