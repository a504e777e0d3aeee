import { HostError } from './error'
import { readFile } from './files'
import { shell } from './shell'
import { hasLocalServices, played } from './stand-in'

/** Packages with a newer app. A browser always loads the newest: installing succeeds there and changes nothing. */
export const packages = {
  /** The caller has checked the digest and signature. `app.restart()` follows. */
  install: (path: string, _options: { force: boolean }) =>
    played('packages.install', async () => {
      if (shell.offers('packages.install')) return shell.call('packages.install', await readFile(path))
      if (!hasLocalServices) throw new HostError('install:fail not available in a browser')
    }),
}
