import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { commonApi } from '@/api'
import { lostNetwork } from '@/api/failures'
import { ekuCommon } from '@/base/eku-common'
import { globalData } from '@/base/global-data'
import { handOver } from '@/host/hand-overs'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { tabBar } from '@/host/tab-bar'
import type { MessagingClient } from '@/messaging/client/types'
import { messaging } from '@/messaging/current-client'
import { useCommonConfigsStore } from '@/stores/common-configs'
import { useUserStore } from '@/stores/user'
import { tabBarSettings } from './routes'
import { askForLogin, relaunchOnLogin, signOut } from './sign-out'

const log: string[] = []
const end = vi.spyOn(commonApi, 'logout')

beforeEach(() => {
  setActivePinia(createPinia())
  tabBar.setUp(tabBarSettings)
  log.length = 0
  globalData.loginUserInfo = { userAuth: 'token', userId: 'u1', isVisit: 0 }
  storage.set('loginUser', globalData.loginUserInfo)
  handOver.leave('publish-postType', 2)
  useUserStore().setUser({ id: 'u1', userSig: 'sig', isVisit: 0 })
  vi.spyOn(pages, 'relaunch').mockImplementation(async url => void log.push(`open ${url}`))
  messaging.client = {
    on() {},
    off() {},
    logout: async () => void log.push('leave the messages'),
    login: async () => {
      messaging.isReady = true
      log.push('enter the messages')
    },
  } as unknown as MessagingClient
})

it('ends the session with its token, and leaves nothing of the account', async () => {
  end.mockImplementation(async () => {
    log.push(`end the session of ${ekuCommon.getUserAuth64()}`)
    return { code: 200, message: '', data: undefined }
  })
  useCommonConfigsStore().setConfig({ adolescentStatus: 1 })
  await signOut()
  expect(log).toEqual(['leave the messages', 'end the session of token', 'open pages/common/login'])
  expect([storage.get('loginUser'), ekuCommon.getUserAuth64(), useUserStore().user.id]).toEqual([null, undefined, ''])
  expect(handOver.read('publish-postType')).toBeUndefined()
  expect(useCommonConfigsStore().configs.adolescentStatus).toBe(0)
})

it('goes on receiving messages when the session could not be ended', async () => {
  end.mockRejectedValue(lostNetwork())
  await expect(signOut()).rejects.toEqual(lostNetwork())
  await expect.poll(() => log).toEqual(['leave the messages', 'enter the messages'])
  expect([ekuCommon.getUserAuth64(), useUserStore().user.id]).toEqual(['token', 'u1'])
})

it('opens one login page, whatever the pages that close are refused meanwhile', async () => {
  end.mockResolvedValue({ code: 200, message: '', data: undefined })
  const open = vi.spyOn(pages, 'open').mockResolvedValue(undefined as never)
  vi.spyOn(pages, 'relaunch').mockImplementation(async () => {
    await Promise.resolve()
    void askForLogin()
  })
  await signOut()
  expect(open).not.toHaveBeenCalled()
  await askForLogin()
  expect(open).toHaveBeenCalledOnce()
})

it('leaves alone whoever is logging in when it shows that the last login has ended elsewhere, too', async () => {
  const page = (id: number, route: string) => ({ id, route, query: {} })
  vi.spyOn(pages, 'stack').mockReturnValue([page(1, 'pages/chat/chat-home'), page(2, 'pages/common/login')])
  const closeOthers = vi.spyOn(pages, 'closeOthers').mockResolvedValue()
  await relaunchOnLogin()
  expect(closeOthers).toHaveBeenCalledOnce()
  expect(log).toEqual([])
})
