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
 * Closes every page: there is nothing to go back to without a login. One that is in front already stays: the user may be
 * typing there. Several may find at once that a login has ended: they lead there together.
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

/** The back end's session ends while the token still counts. When it does not end, the user stays, and it rejects. */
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

/** For a session that is lost already: the back end hears of it where it can, and the login page opens in any case. */
export async function endSession() {
  await commonApi.logout().catch(() => {})
  forgetAccount()
}
