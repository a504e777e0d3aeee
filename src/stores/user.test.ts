import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { session } from '@/api/session'
import { tabBarSettings } from '@/core/routes'
import { tabBar } from '@/host/tab-bar'
import { useRedDotStore } from './red-dots'
import { useUserStore } from './user'
import { useUserMarks } from './user-marks'
import { useUserRoleListStore } from './user-role-list'

beforeEach(() => {
  setActivePinia(createPinia())
  localStorage.clear()
  tabBar.setUp(tabBarSettings)
})

describe('red dots', () => {
  it.each([
    [{ friendChatUnread: 3, kuolieChatUnread: 2, starReply: 1, msgSystem: 1 }, { ofChats: 7 }],
    [
      { expandDeclarationUnread: 1, wantMasterUnread: 2 },
      { ofPartnerSquare: 3, ofChats: 0 },
    ],
    [{ everyTask: 2, followerUnreadCount: 120, advanceTask: 1 }, { ofMine: 122 }],
    [{ decorateRedList: [2, 3] }, { ofMine: 1 }],
    [
      { bagRedList: [2], followCircleCount: 4 },
      { ofMine: 0, ofChats: 0 },
    ],
  ])('%j make %j', (counters, sums) => {
    const redDots = useRedDotStore()
    redDots.$patch(counters)
    expect(redDots).toMatchObject(sums)
  })
})

describe('sign-out', () => {
  it('leaves nothing of the account, fields that only the back end knows included', () => {
    const store = useUserStore()
    store.setUser({ id: 'u1', phone: '138' } as object)
    store.setUserRole({ id: 'r1' })
    store.setFriend({ sids: ['R2R-r1-r2'] })
    useRedDotStore().$patch({ starReply: 2, bagRedList: [2] })
    expect([session.userId(), session.roleId()]).toEqual(['u1', 'r1'])
    store.resetAll()
    expect([session.userId(), session.roleId()]).toEqual(['', ''])
    expect(store.user).not.toHaveProperty('phone')
    expect(store.friend.sids).toEqual([])
    expect(useRedDotStore()).toMatchObject({ starReply: 0, bagRedList: [] })
  })

  it('leaves none of what the store holds, save what the operators tell everybody', () => {
    const store = useUserStore()
    function state() {
      const { instructInfo, instructInfoLoaded, paymentSwitch, postType, ...own } = store.$state
      return JSON.parse(JSON.stringify(own))
    }
    const fresh = state()
    function fill(target: Record<string, any>) {
      for (const [key, value] of Object.entries(target)) {
        if (Array.isArray(value)) value.push('theirs')
        else if (value && typeof value === 'object') fill(value)
        else target[key] = 'theirs'
      }
    }
    fill(store.$state)
    store.resetAll()
    expect(state()).toEqual(fresh)
  })

  it('keeps a late answer for the last account out of the next one', async () => {
    const answers: ((ids: string[]) => void)[] = []
    vi.spyOn(userApi, 'queryUserRoleIds').mockImplementation(
      () => new Promise(resolve => answers.push(data => resolve({ code: 200, message: '', data }))),
    )
    const roles = useUserRoleListStore()
    const [old, sameOld] = [roles.loadUserRoleIds(), roles.loadUserRoleIds()]
    await expect.poll(() => answers).toHaveLength(1)
    roles.resetUserRoleIds()
    const next = roles.loadUserRoleIds()
    await expect.poll(() => answers).toHaveLength(2)
    answers[1]!(['new'])
    answers[0]!(['old'])
    expect(await Promise.all([old, sameOld, next])).toEqual([['old'], ['old'], ['new']])
    expect(roles.userRoleIds).toEqual(['new'])
  })
})

it('keeps the marks of two accounts apart', () => {
  const store = useUserStore()
  const marks = useUserMarks()
  store.setUser({ id: 'u1' })
  marks.setUserStartGuideMark(true)
  marks.pushPrivateMessageMark('n1')
  store.setUser({ id: 'u2' })
  expect([marks.getUserStartGuideMark(), marks.getPrivateMessageMark()]).toEqual([false, []])
  store.setUser({ id: 'u1' })
  expect([marks.getUserStartGuideMark(), marks.getPrivateMessageMark()]).toEqual([true, ['n1']])
})
