/*
 * Checks how a messaging login is shared, retried and ended, against a fake client whose logins
 * stay open until a test settles them. A test calls `ensureTIMReady` or `switchIMUser`, lets the
 * fake clock run with `pass`, and then answers the entries of `logins` by hand. The state inside
 * `./connection` outlives a test, so `logoutTIM` resets it before the next one.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { chatApi, commonApi } from '@/api'
import { events } from '@/host/events'
import type { MessagingClient } from '@/messaging/client/types'
import { messaging } from '@/messaging/current-client'
import { useUserStore } from '@/stores/user'
import { ensureTIMReady, logoutTIM, reLoginTIM } from './connection'
import { switchIMUser } from './user'

interface Login {
  user: string
  accept: () => void
  refuse: () => void
}

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/** A service that lets nobody in before the test says so. */
let logins: Login[]
let ready: () => void
const client = {
  login: (user: string) =>
    new Promise((resolve, reject) =>
      logins.push({ user, accept: () => resolve({}), refuse: () => reject({ code: 20002, message: 'refused' }) }),
    ),
  logout: async () => {
    // Refusing a login that is already settled has no effect, so the whole list can be refused
    // unchecked.
    logins.forEach(login => login.refuse())
  },
  on: (_name: string, listener: () => void) => void (ready = listener),
  off: () => void (ready = () => {}),
} as unknown as MessagingClient

const sync = vi.spyOn(commonApi, 'syncUserInfoAggregate')
const report = vi.spyOn(chatApi, 'saveErrorMsg')

beforeEach(async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  logins = []
  ready = () => {}
  messaging.client = client
  // Needs the client in place, as it calls its `logout`. `logins` is empty by now, so nothing from
  // the last test is refused.
  await logoutTIM()
  sync.mockReset().mockResolvedValue(undefined)
  report.mockReset().mockRejectedValue(new Error('offline'))
  useUserStore().setUser({ id: 'a', userSig: 'sig', isVisit: 0 })
  events.off('SWITCH_TIM_USER')
  events.on('SWITCH_TIM_USER', reLoginTIM)
})
afterEach(() => void vi.useRealTimers())

describe('waiting for the messaging service', () => {
  it('shares one login among all who ask', async () => {
    const waiting = [ensureTIMReady(), ensureTIMReady()]
    await pass(0)
    expect(logins.map(login => login.user)).toEqual(['a'])
    // The login itself was never accepted: the ready event alone ends the wait.
    ready()
    await Promise.all(waiting)
    expect(messaging.isReconnecting).toBe(false)
  })

  it('reads the account again after a failure, once, and then gives up', async () => {
    const failed = ensureTIMReady().catch(error => error)
    await pass(0)
    // `reconnect` answers this refusal with one sync and a second login. That one gets no answer,
    // so it runs out after 10,000 ms, and no third follows.
    logins[0]!.refuse()
    await pass(0)
    expect([sync.mock.calls.length, logins.length]).toEqual([1, 2])
    await pass(10_000)
    expect(await failed).toMatchObject({ code: 3001, message: '等待 IM SDK ready 超时' })
  })

  it('lets no visitor in', async () => {
    useUserStore().setUser({ isVisit: 1 })
    await expect(ensureTIMReady()).rejects.toMatchObject({ code: 3001, message: '当前用户缺少有效的 IM 登录信息' })
    expect(logins).toEqual([])
  })
})

describe('switching the account', () => {
  it('ends a reconnection of the last one, which then logs nobody in', async () => {
    const old = ensureTIMReady().catch(error => error.code)
    await pass(0)
    const switched = switchIMUser({ id: 'b', userSig: 'sig' })
    await pass(0)
    // The code of the refusal that `logout` caused. `turn` has moved on by then, so `reconnect`
    // passes the error on without a sync and `loginTIM` reports nothing.
    expect(await old).toBe(20002)
    logins.at(-1)!.accept()
    expect(await switched).toBe('done')
    expect(logins.map(login => login.user)).toEqual(['a', 'b'])
    expect([sync.mock.calls.length, report.mock.calls.length]).toEqual([0, 0])
    expect(messaging.userID).toBe('b')
  })

  it('answers each caller for its own account', async () => {
    const first = switchIMUser({ id: 'b', userSig: 'sig' })
    await pass(0)
    const second = switchIMUser({ id: 'c', userSig: 'sig' })
    await pass(0)
    // The switch to c has refused the login of b, so the last entry belongs to c.
    logins.at(-1)!.accept()
    expect(await Promise.all([first, second])).toEqual(['fail', 'done'])
  })
})
