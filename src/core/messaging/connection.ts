import { chatApi, commonApi } from '@/api'
import { ErrorReportType } from '@/base/enums'
import { globalData } from '@/base/global-data'
import { hideLoading, showLoading } from '@/host/notices'
import { MessagingError } from '@/messaging/client/types'
import { messaging } from '@/messaging/current-client'
import { isDatabaseLeft } from '@/messaging/store/connection'
import { useUserStore } from '@/stores/user'
import { takeSwitchCaller, type MessagingUser } from './user'
import { checkTeenMode } from '../teen-mode'

const NOT_READY = 3001
const READY_WITHIN = 10_000
/** The client is ready a moment after its login: only a longer wait is told. */
const UNNOTICED = 1000
const TEEN_CHECK_AFTER = 3000

const notReady = (message: string) => new MessagingError(NOT_READY, message)
const noCredentials = () => notReady('当前用户缺少有效的 IM 登录信息')

/** Goes up whenever the messaging account changes or leaves: work begun for the last one must not go on. */
let turn = 0
let attempt: Promise<void> | null = null

function reportFailure(user: MessagingUser, { code, message }: MessagingError, callStack?: string) {
  const errorInfo = JSON.stringify({ code, message })
  const report = { msgType: ErrorReportType.MESSAGING_LOGIN, userId: user.id, errorInfo, callStack }
  chatApi.saveErrorMsg(report).catch(() => {})
}

/** Resolves when the service has let the account in; only the ready event makes the app ready. */
export async function loginTIM(user: MessagingUser, { skipErrorReport = false } = {}) {
  if (isDatabaseLeft()) throw notReady('Another window has the account')
  const mine = turn
  const callStack = new Error().stack?.split('\n').slice(1, 6).join('\n')
  messaging.userID = user.id
  messaging.userSig = user.userSig
  try {
    const answer = await messaging.client!.login(user.id, user.userSig)
    // New users are still being welcomed, and wait for no messages.
    const isMissed = () => mine === turn && !messaging.isReady && !globalData.isNewUser
    setTimeout(() => isMissed() && showLoading('初始化...', false), UNNOTICED)
    return answer
  } catch (error) {
    if (mine === turn) {
      messaging.isReady = false
      hideLoading()
      if (!skipErrorReport) reportFailure(user, error as MessagingError, callStack)
    }
    throw error
  }
}

/** Resolves in any case: an account that leaves does not wait for the service. */
export async function logoutTIM() {
  turn++
  attempt = null
  messaging.isReady = false
  messaging.isReconnecting = false
  await messaging.client!.logout().catch(() => {})
}

export function loginTIMAndWaitReady(user: MessagingUser) {
  if (messaging.isReady) return Promise.resolve()
  return new Promise<void>((resolve, reject) => {
    const client = messaging.client!
    const end = (settle: () => void) => {
      clearTimeout(timer)
      client.off('ready', onReady)
      settle()
    }
    const onReady = () => end(resolve)
    const timer = setTimeout(() => end(() => reject(notReady('等待 IM SDK ready 超时'))), READY_WITHIN)
    client.on('ready', onReady)
    loginTIM(user).then(
      () => messaging.isReady && onReady(),
      error => end(() => reject(error)),
    )
  })
}

async function reconnect(refreshUserInfo: boolean) {
  const mine = turn
  /** The account may have changed during any wait. */
  const during = async (work: Promise<unknown>) => {
    await work
    if (mine !== turn) throw noCredentials()
  }
  const sync = () => during(commonApi.syncUserInfoAggregate())
  const login = async () => {
    const { user } = useUserStore()
    if (!user.id || !user.userSig || user.isVisit !== 0) throw noCredentials()
    await during(loginTIMAndWaitReady(user))
  }

  if (refreshUserInfo) await sync()
  try {
    await login()
  } catch (error) {
    if (mine !== turn) throw error
    await sync()
    await login()
  }
}

/** Resolves when messages can be sent, after a new login where one is needed. Callers share one attempt. */
export function ensureTIMReady({ refreshUserInfo = false } = {}): Promise<void> {
  if (messaging.isReady) return Promise.resolve()
  if (attempt) return attempt
  messaging.isReconnecting = true
  const mine = reconnect(refreshUserInfo).finally(() => {
    if (attempt !== mine) return
    attempt = null
    messaging.isReconnecting = false
  })
  return (attempt = mine)
}

/** Changes the messaging account. A newer switch ends an older one, which then counts as failed. */
export async function reLoginTIM(user: MessagingUser) {
  const answer = takeSwitchCaller()
  const left = logoutTIM()
  const mine = turn
  try {
    await left
    if (mine !== turn) throw noCredentials()
    await loginTIM(user)
    answer?.('done')
    setTimeout(() => checkTeenMode().catch(() => {}), TEEN_CHECK_AFTER)
  } catch {
    answer?.('fail')
  }
}
