import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createDebounce, createThrottle, timeoutOrReject, timeoutOrResolve } from './timing'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

describe('timers', () => {
  const log: string[] = []
  const say = (word: string) => () => void log.push(word)
  beforeEach(() => void (log.length = 0))

  it('drops what a throttle window covers, but not what another window takes', () => {
    const [tap, other] = [createThrottle(), createThrottle()]
    tap(say('first'))
    vi.advanceTimersByTime(100)
    tap(say('dropped'))
    other(say('other'))
    vi.advanceTimersByTime(400)
    tap(say('later'), 500, false)
    expect(log).toEqual(['first', 'other'])
    vi.advanceTimersByTime(500)
    expect(log).toEqual(['first', 'other', 'later'])
  })

  it('takes the tap after a throttle window also from a phone too busy for its timers', () => {
    vi.useRealTimers()
    const tap = createThrottle()
    tap(say('first'), 10)
    for (const end = performance.now() + 10; performance.now() < end;);
    tap(say('second'), 10)
    expect(log).toEqual(['first', 'second'])
  })

  it('drops the second of two quick taps though a busy phone hears of it late, and takes the next', () => {
    const tap = createThrottle()
    for (const [tappedAt, heardAt] of [
      [1000, 1000],
      [1100, 1700],
      [1600, 2300],
    ] as const) {
      vi.advanceTimersByTime(heardAt - performance.now())
      vi.stubGlobal('event', { timeStamp: tappedAt })
      tap(say(`tapped at ${tappedAt}`))
    }
    vi.unstubAllGlobals()
    expect(log).toEqual(['tapped at 1000', 'tapped at 1600'])
  })

  it('lets the last debounced call win, and runs a waiting one on flush', () => {
    const search = createDebounce()
    search(say('replaced'), 300)
    vi.advanceTimersByTime(100)
    search(say('last'), 2000)
    vi.advanceTimersByTime(1999)
    expect(log).toEqual([])
    vi.advanceTimersByTime(1)
    expect(log).toEqual(['last'])
    search(say('read mark'), 5000)
    search.flush()
    vi.advanceTimersByTime(5000)
    expect(log).toEqual(['last', 'read mark'])
  })

  it('runs an immediate debounced call once until the calls have paused', () => {
    const search = createDebounce()
    search(say('one'), 500, true)
    vi.advanceTimersByTime(100)
    search(say('two'), 500, true)
    vi.advanceTimersByTime(600)
    search(say('three'), 500, true)
    expect(log).toEqual(['one', 'three'])
  })

  it('ends an endless wait with the given result', async () => {
    const never = () => new Promise<string>(() => {})
    const rejected = expect(timeoutOrReject({ fn: never })).rejects.toEqual({ err: 'TIMEOUT ERROR' })
    const resolved = timeoutOrResolve({ fn: never, timeout: 1000, defaultResult: 'unknown' })
    await vi.advanceTimersByTimeAsync(5000)
    await rejected
    expect(await resolved).toBe('unknown')
    await expect(timeoutOrResolve({ fn: () => Promise.reject('broken') })).rejects.toBe('broken')
  })
})
