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
