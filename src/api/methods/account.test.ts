import { beforeEach, expect, test, vi } from 'vitest'
import { globalData } from '@/base/global-data'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { request } from '../http-client'
import { connectSession, session } from '../session'
import { loginStatus, syncUserInfo, syncUserInfoAggregate } from './account'

vi.mock('../http-client', () => ({ request: vi.fn() }))

/** What the back end answers, by path. */
let answers: Record<string, unknown>
let planetId = ''
const stores = { setUser: vi.fn(), setUserRole: vi.fn(), setPlanet: vi.fn() }
const relaunch = vi.spyOn(pages, 'relaunch').mockResolvedValue()

const user = { id: 'u1', userSig: 'sig', isVisit: 0, phone: '138', userRole: { id: 'r1' }, planet: { id: 'p1' } }

beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  planetId = ''
  connectSession({ ...session, planetId: () => planetId, ...stores })
  Object.assign(globalData, { loginStatus: 0, isNewUser: false, loginUserInfo: { userAuth: 'token' } })
  answers = { '/v1/user/infoAggregate': { userInfo: user, isNew: false }, '/v1/userPlanet/choose': { id: 'p1' } }
  vi.mocked(request).mockImplementation(async (_verb, path) => {
    if (!(path in answers)) throw { code: 1001 }
    return { code: 200, message: '', data: answers[path] }
  })
})

test('the sync fills the stores, chooses a planet once and keeps only the messaging credentials', async () => {
  expect((await syncUserInfoAggregate())?.code).toBe(200)
  expect(stores.setUser).toHaveBeenCalledWith(user)
  expect(stores.setUserRole).toHaveBeenCalledWith(user.userRole)
  expect(stores.setPlanet).toHaveBeenCalledWith({ id: 'p1' })
  expect(globalData.loginStatus).toBe(2)
  expect(storage.get('loginTimInfo')).toEqual({ id: 'u1', userSig: 'sig', isVisit: 0 })

  planetId = 'p2'
  await syncUserInfoAggregate()
  expect(stores.setPlanet).toHaveBeenCalledOnce()
})

test('a reply without a user is no success: state and credentials stay', async () => {
  const kept = { id: 'u0', userSig: 's', isVisit: 0 }
  storage.set('loginTimInfo', kept)
  answers['/v1/user/infoAggregate'] = { isNew: false }
  await expect(syncUserInfoAggregate()).rejects.toMatchObject({ message: 'no data' })
  expect(globalData.loginStatus).toBe(0)
  expect(storage.get('loginTimInfo')).toEqual(kept)
})

test('an answer that comes after the sign-out changes nothing', async () => {
  const sync = syncUserInfoAggregate()
  globalData.loginUserInfo = null
  await expect(sync).rejects.toMatchObject({ code: 1003 })
  expect(stores.setUser).not.toHaveBeenCalled()
  expect(storage.get('loginTimInfo')).toBe('')
})

test('an answer that comes after that to a later question changes nothing', async () => {
  let answerLate = () => {}
  const late = { code: 200, message: '', data: { userInfo: { ...user, userRole: { id: 'r0' } } } }
  vi.mocked(request).mockImplementationOnce(() => new Promise(resolve => (answerLate = () => resolve(late))))
  const older = syncUserInfoAggregate()
  await syncUserInfoAggregate()
  answerLate()
  expect(await older).toBe(late)
  expect(stores.setUserRole.mock.calls).toEqual([[user.userRole]])
})

test('a new account without a role goes to the onboarding', async () => {
  answers['/v1/user/infoAggregate'] = { userInfo: { ...user, userRole: null }, isNew: true }
  expect(await syncUserInfoAggregate()).toBeUndefined()
  expect(relaunch).toHaveBeenCalledOnce()
  expect(globalData.isNewUser).toBe(true)
  expect(stores.setPlanet).not.toHaveBeenCalled()
})

test.each([
  [{ age: 17 }, { authStatus: 0, isAdult: false }],
  [
    { age: 30, isAdult: false },
    { authStatus: 0, isAdult: false },
  ],
  [{ realNameAuth: { authStatus: 1, age: 18 } }, { authStatus: 1, isAdult: true }],
  [{ authStatus: 1 }, { authStatus: 1, isAdult: null }],
  [{ realName: '' }, undefined],
])('the real-name state %j', async (realNameAuthInfo, merged) => {
  answers['/v1/user/infoAggregate'] = { userInfo: user, realNameAuthInfo }
  await syncUserInfoAggregate()
  expect(stores.setUser.mock.calls.slice(1)).toEqual(merged ? [[merged]] : [])
})

test('the sync from single reads goes on without the real-name state', async () => {
  Object.assign(answers, { '/v1/user/info': user, '/v1/userBaseInfo/queryIsNew': 1 })
  expect((await syncUserInfo())?.data).toEqual(user)
  expect(globalData.isNewUser).toBe(true)
})

test('callers of the login state share one request, and a failure is not kept', async () => {
  await expect(Promise.allSettled([loginStatus(), loginStatus()])).resolves.toMatchObject([
    { reason: { code: 1001 } },
    { reason: { code: 1001 } },
  ])
  answers['/v1/login/loginStatus'] = 2
  expect(await Promise.all([loginStatus(), loginStatus()])).toEqual([2, 2])
  expect(request).toHaveBeenCalledTimes(2)
})
