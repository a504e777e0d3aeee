import { execFileSync } from 'node:child_process'
import { preview } from 'vite'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the built app answers, with a closing "/". */
    address: string
  }
}

/** Before the browser tests: the app as it ships, on a free port. */
export default async function startServices({ provide }: TestProject) {
  execFileSync(process.execPath, ['scripts/run.mjs', 'build'], { stdio: 'inherit' })
  const server = await preview({ preview: { host: '127.0.0.1', port: 0 }, logLevel: 'error' })
  provide('address', server.resolvedUrls!.local[0]!)
  return () => server.close()
}
