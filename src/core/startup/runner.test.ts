import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { lostNetwork } from '@/api/failures'
import { MINUTE } from '@/base/durations'
import { globalData } from '@/base/global-data'
import { network } from '@/host/app'
import { events } from '@/host/events'
import { createStartup } from './runner'

const offline = lostNetwork()
let attempts: number[]
let outcome: () => Promise<void>
let probe: () => Promise<string>
const led = vi.fn()

beforeEach(() => {
  vi.useFakeTimers({ now: 0 })
  vi.spyOn(Math, 'random').mockReturnValue(1)
  vi.spyOn(network, 'type').mockImplementation(() => probe())
  attempts = []
  outcome = () => Promise.reject(offline)
  probe = async () => 'wifi'
  globalData.isOnLoadApp = false
  led.mockClear()
  events.off('STARTUP_NO_NETWORK_DONE')
  events.on('STARTUP_NO_NETWORK_DONE', led)
})
afterEach(() => void vi.useRealTimers())

const start = () =>
  createStartup(async () => {
    attempts.push(Date.now())
    await outcome()
    globalData.isOnLoadApp = true
  })
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

describe('start-up', () => {
  it('tries again after growing pauses, and every 30 s from then on', async () => {
    await expect(start().run()).rejects.toBe(offline)
    await pass(90_000)
    expect(attempts).toEqual([0, 2000, 7000, 22_000, 52_000, 82_000])
  })

  it('spreads its retries, the steady ones excepted', async () => {
    vi.spyOn(Math, 'random').mockReturnValue(0)
    await start()
      .run()
      .catch(() => {})
    await pass(MINUTE)
    expect(attempts).toEqual([0, 1600, 5600, 17_600, 47_600])
  })

  it('waits without attempts while the phone has no network, and goes on at once when it comes back', async () => {
    probe = async () => 'none'
    const startup = start()
    await startup.run().catch(() => {})
    await pass(20_000)
    expect(attempts).toEqual([0])
    outcome = async () => {}
    await startup.recover('network-reconnected')
    await pass(MINUTE)
    expect(attempts).toEqual([0, 20_000])
    expect(led).toHaveBeenCalledOnce()
  })

  it('counts a phone that never tells its network as online', async () => {
    probe = () => new Promise(() => {})
    await start()
      .run()
      .catch(() => {})
    await pass(3000)
    expect(attempts).toEqual([0, 3000])
  })

  it.each([1003, 1006, 1007])('does not repeat what the back end has refused with %i', async code => {
    outcome = () => Promise.reject({ code })
    await start()
      .run()
      .catch(() => {})
    await pass(90_000)
    expect(attempts).toEqual([0])
  })

  it('makes one attempt for all who ask at once; only its own caller tells the entry page', async () => {
    outcome = () => new Promise(done => setTimeout(done, 500))
    const startup = start()
    void startup.recover('app-show')
    void startup.recover('manual')
    await pass(500)
    expect(attempts).toEqual([0])
    expect(led).toHaveBeenCalledOnce()
    await startup.recover('manual')
    expect([attempts.length, led.mock.calls.length]).toEqual([1, 2])
  })

  it('begins the pauses anew after a tap', async () => {
    const startup = start()
    await startup.run().catch(() => {})
    await pass(10_000)
    await startup.recover('manual')
    await pass(2000)
    expect(attempts).toEqual([0, 2000, 7000, 10_000, 12_000])
  })
})
