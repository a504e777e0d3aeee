import { openOnboarding } from '@/api/onboarding'
import { SECOND } from '@/base/durations'
import { globalData } from '@/base/global-data'
import { pages, type Kind } from '@/host/pages'
import { startCrashReporter } from '../crash-reporter'
import { enterHomeTab } from '../home-tab'
import { LOGIN_PAGE } from '../routes'
import { setChildState } from '../teen-mode'
import type { ReturnTarget } from './after-login'

interface Goal {
  fromUrl?: string
  routeType?: Kind
}

/** Opens the login page above the current one; after the login `fromUrl` opens in the given way. */
export const openLoginPage = ({ fromUrl, routeType = 'reLaunch' }: Goal = {}) =>
  pages.open(LOGIN_PAGE, { fromUrl, routeType, force: false })

const kinds: Kind[] = ['navigateTo', 'redirectTo', 'reLaunch', 'switchTab']
/** In seconds. */
const TEEN_CHECK_AFTER = 0.3
/** In seconds: the login page still closes its own notices. */
const LEAVE_AFTER = 0.1

const isOnLoginPage = () => pages.stack().at(-1)?.route === LOGIN_PAGE

/** Leaves the login page. A new account has left it for the onboarding, unless that did not load. */
export function routeAfterLogin({ fromUrl, routeType }: ReturnTarget) {
  startCrashReporter()
  setTimeout(async () => {
    if (!isOnLoginPage()) return
    if (globalData.isNewUser) return openOnboarding()
    const kind = kinds.find(name => name === routeType)
    await (fromUrl && kind ? pages.go(kind, fromUrl) : enterHomeTab())
    setTimeout(() => setChildState({ isSkip: false }).catch(() => {}), TEEN_CHECK_AFTER * SECOND)
  }, LEAVE_AFTER * SECOND)
}
