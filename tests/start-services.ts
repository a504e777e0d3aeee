import { execFileSync } from 'node:child_process'
import type { TestProject } from 'vitest/node'
import { startFreshServices } from './fresh-services'

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the built app and its local services answer, with a closing "/". */
    address: string
  }
}

/** Before the browser tests: the app as it ships and the parties it talks to, with a fresh world. */
export default async function start({ provide }: TestProject) {
  execFileSync(process.execPath, ['scripts/run.mjs', 'build-local'], { stdio: 'inherit' })
  const services = await startFreshServices()
  provide('address', services.address + '/')
  return services.close
}
