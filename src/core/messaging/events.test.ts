/*
 * Plays kick-outs into the listener that `bindTIMEvent` registers and compares the visible steps,
 * in order, with what is expected. Toasts, opened pages and the logout request all write to one
 * `log`, so a wrong order fails as surely as a missing step. The fake service accepts the
 * signature "new" alone, which the mocked sync puts into the user store, so a renewal works only
 * if it syncs before it logs in.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { chatApi, commonApi } from '@/api'
import { lostNetwork } from '@/api/failures'
import { globalData } from '@/base/global-data'
import { app } from '@/host/app'
import * as notices from '@/host/notices'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { tabBar } from '@/host/tab-bar'
import type { KickOutType, MessagingClient } from '@/messaging/client/types'
import { messaging } from '@/messaging/current-client'
import { useUserStore } from '@/stores/user'
import { bindTIMEvent } from './events'
import { tabBarSettings } from '../routes'

const log: string[] = []
/**
 * Read at the moment of each entry: the back end must be told while the token is still there, and
 * the login page must open after it is gone.
 */
const token = () => (globalData.loginUserInfo?.userAuth ? 'signed in' : 'signed out')
let kickOut: (event: { data: { type: KickOutType } }) => void

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  tabBar.setUp(tabBarSettings)
  log.length = 0
  globalData.loginUserInfo = { userAuth: 'token', userId: 'u1', isVisit: 0 }
  storage.set('loginUser', globalData.loginUserInfo)
  useUserStore().setUser({ id: 'u1', userSig: 'old', isVisit: 0 })
  vi.spyOn(notices, 'toast').mockImplementation(text => void log.push(text))
  vi.spyOn(pages, 'relaunch').mockImplementation(async url => void log.push(`open ${url}, ${token()}`))
  // The request is rejected, so the steps logged after it show that signing out goes on without an
  // answer.
  vi.spyOn(commonApi, 'logout').mockImplementation(() => {
    log.push(`logout, ${token()}`)
    return Promise.reject(lostNetwork())
  })
  vi.spyOn(commonApi, 'syncUserInfoAggregate').mockImplementation(async () => {
    useUserStore().setUser({ userSig: 'new' })
    return undefined
  })
  vi.spyOn(chatApi, 'saveErrorMsg').mockResolvedValue({ code: 200, message: '', data: null })
  messaging.client = {
    on: (name: string, listener: typeof kickOut) => name === 'kickedOut' && (kickOut = listener),
    off() {},
    logout: async () => {},
    login: async (_id: string, userSig: string) => {
      if (userSig !== 'new' || globalData.networkType === 'none') throw { code: 20002, message: '' }
      // Ends the wait in `loginTIMAndWaitReady`, which looks at `isReady` once the login resolves.
      // This client keeps no ready listener that could do it.
      messaging.isReady = true
    },
  } as unknown as MessagingClient
  bindTIMEvent()
})
afterEach(() => {
  vi.useRealTimers()
  globalData.networkType = ''
})

it.each([
  ['multipleDevices', ['多设备登录被移出。', 'open pages/common/login, signed out']],
  ['removedByServer', ['logout, signed in', 'REST API kick 接口移出被移出。', 'open pages/common/login, signed out']],
  ['other', ['被移出。']],
] as [KickOutType, string[]][])('signs out after a kick-out of kind "%s"', async (type, steps) => {
  kickOut({ data: { type } })
  // Just long enough for `LOGIN_PAGE_AFTER`. For "other" no page is opened, yet the account is
  // forgotten like the rest.
  await vi.advanceTimersByTimeAsync(500)
  expect(log).toEqual(steps)
  expect([storage.get('loginUser'), useUserStore().user.id, globalData.loginStatus]).toEqual([null, '', -1])
})

it('renews an expired signature and stays signed in', async () => {
  kickOut({ data: { type: 'signatureExpired' } })
  await vi.advanceTimersByTimeAsync(500)
  expect(log).toEqual(['聊天服务正在恢复连接', '聊天服务已恢复'])
  expect(token()).toBe('signed in')
})

it('signs nobody out while the network loses the renewal', async () => {
  // Three rounds, 5 seconds apart: the first loses its sync, the second has both of its logins
  // refused with 20004, the third succeeds at about 10 seconds. The toast about restoring stands
  // before the loop and so appears once.
  vi.mocked(commonApi.syncUserInfoAggregate).mockRejectedValueOnce(lostNetwork())
  vi.spyOn(messaging.client!, 'login').mockRejectedValueOnce({ code: 20004 }).mockRejectedValueOnce({ code: 20004 })
  kickOut({ data: { type: 'signatureExpired' } })
  await vi.advanceTimersByTimeAsync(20_000)
  expect(log).toEqual(['聊天服务正在恢复连接', '聊天服务已恢复'])
})

it('signs out when the signature can’t be renewed, the back end first', async () => {
  // Makes the fake client refuse even the new signature with 20002, which ends the session instead
  // of starting another round.
  globalData.networkType = 'none'
  kickOut({ data: { type: 'signatureExpired' } })
  await vi.advanceTimersByTimeAsync(500)
  expect(log).toEqual(['聊天服务正在恢复连接', 'logout, signed in', 'open pages/common/login, signed out'])
})

// Has to stay the last test: `isHandedOver` in `./events` is never set back, and a later renewal
// would stop right after its first toast.
it('leaves a lost renewal to the window that has the app now, and goes on at home when somebody else has signed in there', async () => {
  const renew = vi.mocked(commonApi.syncUserInfoAggregate).mockReset().mockRejectedValue(lostNetwork())
  kickOut({ data: { type: 'signatureExpired' } })
  await vi.advanceTimersByTimeAsync(500)
  vi.spyOn(notices, 'modal').mockResolvedValue(true)
  vi.spyOn(app, 'canRestart').mockResolvedValue(true)
  const restart = vi.spyOn(app, 'restart').mockReturnValue()
  storage.set('loginUser', { userAuth: 'other', userId: 'u2', isVisit: 0 })
  kickOut({ data: { type: 'multipleInstances' } })
  await vi.advanceTimersByTimeAsync(20_000)
  expect(restart.mock.calls).toEqual([[{ keepsPages: false }]])
  // The second round was due after 5 seconds, but the handover came first.
  expect(renew).toHaveBeenCalledOnce()
})
