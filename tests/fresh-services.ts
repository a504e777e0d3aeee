import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startServices, type Options } from '../server/app'

export type Services = Awaited<ReturnType<typeof startServices>>

/** The built app and its local services with a world of their own, which is gone when they close. */
export async function startFreshServices(options: Options = {}): Promise<Services> {
  const mediaFolder = mkdtempSync(join(tmpdir(), 'media-'))
  const services = await startServices({ port: 0, dataFile: ':memory:', mediaFolder, log: () => {}, ...options })
  const close = async () => {
    await services.close()
    rmSync(mediaFolder, { recursive: true, force: true })
  }
  return { ...services, close }
}
