import { commonApi } from '@/api'
import { $const } from '@/base/constants'
import { globalData } from '@/base/global-data'
import { handOverNames } from '@/base/hand-overs'
import { handOver } from '@/host/hand-overs'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'
import { openLoginPage } from './login/open-login'
import { ensureTIMReady, logoutTIM } from './messaging/connection'
import { LOGIN_PAGE } from './routes'
import { tellSignedOut } from './session'

let leading: Promise<unknown> | undefined

/**
 * Leads to the login page and closes all others, which need a login. If it is in front already it stays as it is: the
 * user may be typing there. Several callers may find at once that the login has ended: they share one run.
 */
export function relaunchOnLogin() {
  const isThere = pages.stack().at(-1)?.route === LOGIN_PAGE
  const lead = () => (isThere ? pages.closeOthers() : pages.relaunch(LOGIN_PAGE, { force: true }))
  return (leading ??= lead().finally(() => (leading = undefined)))
}

/** For whatever needs a login and finds none. Pages that are just being left for the login page ask for no second one. */
export const askForLogin = () => leading ?? openLoginPage()

/** Nothing of the account stays in memory, nor its login on the device. What is kept under its own id waits for it. */
export function forgetAccount() {
  storage.set($const.loginUserName, null)
  storage.set($const.loginTimInfo, null)
  globalData.loginStatus = -1
  globalData.loginUserInfo = null
  handOverNames.forEach(handOver.take)
  useUserStore().resetAll()
  tellSignedOut()
}

/** Ends the session at the back end first, which needs the token. If that fails it rejects, and the user stays. */
export async function signOut() {
  await logoutTIM()
  try {
    await commonApi.logout()
  } catch (refusal) {
    ensureTIMReady().catch(() => {})
    throw refusal
  }
  forgetAccount()
  await relaunchOnLogin()
}

/** After the user has given up the account: whether the back end hears of it or not, the device leaves it. */
export async function leaveForGood() {
  await logoutTIM()
  await endSession()
  await relaunchOnLogin()
}

/** For a session that is lost already: tells the back end if it can, and forgets the account in any case. */
export async function endSession() {
  await commonApi.logout().catch(() => {})
  forgetAccount()
}
