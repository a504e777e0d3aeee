import type * as All from './all'
import { lostNetwork } from './failures'
import { createModule } from './module'
import * as account from './methods/account'
import * as configuration from './methods/configuration'
import { accountRows } from './operations/account'
import { loginRows } from './operations/login'
import { systemRows } from './operations/system'
import { isQuiet, quietly } from './quietly'

// The modules themselves stand in `all.ts`. Only the few operations that every start waits for are here from the
// beginning; the others come beside it, and a call that is earlier waits for them.

type Modules = typeof All
type Methods = Record<string | symbol, ((...args: unknown[]) => Promise<unknown>) | undefined>

let all: Modules | undefined

/** Rejects as a request does that finds no network. */
export const loadOperations = async () => (all ??= await import('./all').catch(() => Promise.reject(lostNetwork())))

const module = <Name extends keyof Modules>(name: Name, atStart: Partial<Modules[Name]> = {}) =>
  new Proxy(atStart as Methods, {
    get(known, method) {
      const own = (modules?: Modules) => (modules?.[name] as Methods | undefined)?.[method]
      const later = (...args: unknown[]) => {
        const isHeard = !isQuiet()
        return loadOperations().then(modules => {
          const ask = () => own(modules)!(...args)
          return isHeard ? ask() : quietly(ask)
        })
      }
      return known[method] ?? own(all) ?? later
    },
  }) as Modules[Name]

export const commonApi = module('commonApi', {
  ...createModule({ ...loginRows, ...accountRows, ...systemRows }),
  ...account,
  ...configuration,
})
export const starApi = module('starApi')
export const userApi = module('userApi')
export const chatApi = module('chatApi')
export const kuolieApi = module('kuolieApi')
export const taskApi = module('taskApi')
export const paymentApi = module('paymentApi')
export const gameApi = module('gameApi')
export const badgeApi = module('badgeApi')
export const titleApi = module('titleApi')
export const immersionApi = module('immersionApi')
export const scriptApi = module('scriptApi')
export const shieldApi = module('shieldApi')
