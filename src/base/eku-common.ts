import { storage } from '@/host/storage'
import { $const } from './constants'
import { globalData } from './global-data'
import { randomId } from './random-ids'

/** The login token as the back end issued it, or nothing for a signed-out user. */
function getUserAuth64(): string | undefined {
  if (!globalData.loginUserInfo?.userAuth) {
    const stored = storage.get($const.loginUserName)
    if (stored && stored.userAuth) globalData.loginUserInfo = stored
  }
  return globalData.loginUserInfo?.userAuth || undefined
}

export const ekuCommon = {
  isIos: () => ['ios', 'macos'].includes(globalData.systemInfo.osName ?? ''),
  getUserAuth64,
  guid: randomId,
}
