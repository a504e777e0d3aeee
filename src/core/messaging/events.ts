/*
 * Connects the messaging client to the rest of the app: it starts the data work once the client is
 * ready, passes message events to the dispatchers and decides what a kick-out means for the
 * session. An expired signature is renewed in a loop, a second window takes the app over without a
 * sign-out, and the other kinds forget the account. `isHandedOver` links the first two, as a
 * handover must stop a renewal that is still running.
 */
import { $const } from '@/base/constants'
import { ekuCommon } from '@/base/eku-common'
import { ResultCode } from '@/base/enums'
import { globalData } from '@/base/global-data'
import { sameId } from '@/base/ids'
import { timeout } from '@/base/timing'
import { app } from '@/host/app'
import { events } from '@/host/events'
import { hideLoading, modal, toast } from '@/host/notices'
import { push } from '@/host/push'
import { storage } from '@/host/storage'
import { messagingCodes, type KickOutType } from '@/messaging/client/types'
import { markReadOnLeave } from '@/messaging/conversations/chat-state'
import { messaging } from '@/messaging/current-client'
import { leaveDatabase } from '@/messaging/store/connection'
import { ensureUserTables } from '@/messaging/store/bootstrap'
import { fillMissing } from '@/messaging/sync/fill'
import { startUnreadTotals } from '@/messaging/unread-totals'
import { useUserStore } from '@/stores/user'
import {
  dispatchCleared,
  dispatchDeleted,
  dispatchGroupsUpdated,
  dispatchMissed,
  dispatchModified,
  dispatchRead,
  dispatchReceived,
  dispatchRevoked,
} from '../dispatch'
import { ensureTIMReady, logoutTIM } from './connection'
import { useNotificationSummary } from '../notification-summary'
import { endSession, forgetAccount, relaunchOnLogin } from '../sign-out'

/** Leaves the toast a moment before the page changes. */
const LOGIN_PAGE_AFTER = 500

async function handleSDKReady() {
  messaging.isReady = true
  hideLoading()
  void push.status().catch(() => {})
  const isSignedOut = () => globalData.loginStatus <= 0
  if (isSignedOut()) return
  await useNotificationSummary().fetchAllNotifications()
  // Asked again because the user may have signed out during the request; the tables must not be
  // set up for an account that has left.
  if (isSignedOut()) return
  await ensureUserTables()
  await startUnreadTotals()
  await fillMissing()
}

/** In seconds. */
const RENEW_AGAIN_AFTER = 5
/** With these codes the login is over; after any other failure it is tried again. */
const refusals: unknown[] = [
  messagingCodes.SIGNATURE,
  messagingCodes.ACCOUNT_GONE,
  ResultCode.NO_LOGIN,
  ResultCode.NO_SUPPORT_VISIT,
  ResultCode.AUTH_EXPIRED,
]

let isHandedOver = false

async function renewSignature() {
  // Marks whose renewal this is: once the token differs, through a sign-out or another login, the
  // loop ends without touching the new session.
  const token = ekuCommon.getUserAuth64()
  const isLeft = () => isHandedOver || ekuCommon.getUserAuth64() !== token
  toast('聊天服务正在恢复连接')
  while (!isLeft()) {
    try {
      await ensureTIMReady({ refreshUserInfo: true })
      return toast('聊天服务已恢复')
    } catch (failure) {
      if (isLeft()) return
      // `Object` turns null or undefined into an empty object, so a failure without a code counts
      // as one to try again.
      if (refusals.includes(Object(failure).code)) {
        await endSession()
        return relaunchOnLogin()
      }
      await timeout(RENEW_AGAIN_AFTER)
    }
  }
}

/** The user has opened the app in another window. Both share the login, so nobody is signed out. */
async function handOver() {
  if (isHandedOver) return
  // Set before `logoutTIM`, which makes a running login fail: the renewal then sees the handover
  // first and doesn't take that failure for a refusal.
  isHandedOver = true
  await Promise.all([leaveDatabase(), logoutTIM()])
  const ask = () =>
    modal({
      title: '已在另一个窗口打开',
      content: '云栖屿同时只能在一个窗口里使用',
      confirmText: '在此使用',
      showCancel: false,
    })
  await ask()
  while (!(await app.canRestart())) {
    toast('无法连接网络')
    await ask()
  }
  // Somebody else may have signed in there since: the open pages are not theirs.
  const { userId } = storage.record($const.loginUserName)
  // The storage holds the latest login, the store still the one of this window. With u2 stored and
  // u1 here, the pages are dropped.
  app.restart({ keepsPages: sameId(userId, useUserStore().user.id) })
}

const reasons: Partial<Record<KickOutType, string>> = {
  multipleDevices: '多设备登录',
  removedByServer: 'REST API kick 接口移出',
}

/**
 * A kind without a reason leaves just "被移出。".
 */
export const tellKickedOut = (type: KickOutType) => toast(`${reasons[type] ?? ''}被移出。`)

async function handleKickedOut({ data: { type } }: { data: { type: KickOutType } }) {
  // Must come first: while `isReady` is true, `ensureTIMReady` resolves at once and a renewal
  // would log nobody in.
  messaging.isReady = false
  if (type === 'signatureExpired') return renewSignature()
  if (type === 'multipleInstances') return handOver()
  // `endSession` also tells the back end, which the test for "multipleDevices" expects not to
  // happen there.
  if (type === 'removedByServer') await endSession()
  else forgetAccount()
  tellKickedOut(type)
  if (type !== 'other') setTimeout(relaunchOnLogin, LOGIN_PAGE_AFTER)
}

/** Once, at launch: the listeners live as long as the app. */
export function bindTIMEvent() {
  // The listeners stay with this one object, so the client must be set before and not be replaced
  // later.
  const client = messaging.client!
  client.on('ready', handleSDKReady)
  client.on('notReady', () => void (messaging.isReady = false))
  client.on('kickedOut', handleKickedOut)
  client.on('received', ({ data }) => dispatchReceived(data))
  client.on('revoked', ({ data }) => dispatchRevoked(data))
  client.on('groupsUpdated', ({ data }) => dispatchGroupsUpdated(data))
  client.on('modified', ({ data }) => dispatchModified(data))
  client.on('deleted', ({ data }) => dispatchDeleted(data))
  client.on('cleared', ({ data }) => dispatchCleared(data))
  client.on('read', ({ data }) => dispatchRead(data))
  client.on('missed', ({ data }) => dispatchMissed(data))
  // The same takeover can also arrive as a kick-out of kind "multipleInstances"; whichever comes
  // second returns at once.
  events.on('DATABASE_TAKEN', handOver)
  events.on('DATABASE_REPLACED', client.startOver)
  markReadOnLeave()
}
