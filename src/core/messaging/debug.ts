import { $const } from '@/base/constants'
import { storage } from '@/host/storage'
import { messaging } from '@/messaging/current-client'
import { loginTIM, logoutTIM } from './connection'

const NO_RECONNECT = 'timDebugDisableAutoReconnect'
const isForDevelopers = $const.env === 'dev' || $const.env === 'test'

/** Without it a message goes out as the connection stands, to see how that fails. */
export const mayReconnect = () => !isForDevelopers || storage.get(NO_RECONNECT) !== true

const debug = {
  setAutoReconnectEnabled: (enabled: boolean) => storage.set(NO_RECONNECT, !enabled),

  /** Resolves with the refusal: a login that the service takes is the failure here. */
  async simulateInvalidUserSigLogin() {
    await logoutTIM()
    const user = { id: messaging.userID, userSig: `local-invalid-user-sig-${Date.now()}` }
    const refusal = await loginTIM(user, { skipErrorReport: true }).then(
      () => null,
      error => error,
    )
    if (!refusal) throw new Error('错误 userSig 登录未按预期失败，请检查当前 TIM 测试环境')
    return refusal
  },

  reset: () => storage.remove(NO_RECONNECT),
}

/** For the console of a developer, never in a released app. */
export const installMessagingDebug = () => void (isForDevelopers && Object.assign(globalThis, { $chat_debug: debug }))
