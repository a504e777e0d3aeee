import { afterAll, beforeAll } from 'vitest'
import type { Options } from '../server/app'
import { startFreshServices, type Services } from './fresh-services'

/** A world of its own for the tests of a file. Filled in by the time they run. */
export function useFreshServices(options?: Options): Services {
  const services = {} as Services
  beforeAll(async () => void Object.assign(services, await startFreshServices(options)))
  afterAll(() => services.close())
  return services
}
