import { execFileSync } from 'node:child_process'
import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { TestProject } from 'vitest/node'
import { startServices } from '../server/app'

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the built app and its local services answer, with a closing "/". */
    address: string
  }
}

/** Before the browser tests: the app as it ships and the parties it talks to, with a fresh world. */
export default async function start({ provide }: TestProject) {
  execFileSync(process.execPath, ['scripts/run.mjs', 'build'], { stdio: 'inherit' })
  const mediaFolder = mkdtempSync(join(tmpdir(), 'media-'))
  const services = await startServices({ port: 0, dataFile: ':memory:', mediaFolder, log: () => {} })
  provide('address', services.address + '/')
  return services.close
}
