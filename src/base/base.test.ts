/*
 * Pins the edge cases of the small helpers for message extras, ids, times and timers. The clock is
 * faked for each test, so day names are reckoned from a fixed afternoon and waits pass only when a
 * test advances them.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { genR2RSid, randomId } from './ids'
import { readExtra, writeExtra } from './read-extra'
import { readableTime } from './readable-time'
import { createDebounce, createThrottle, timeoutOrReject, timeoutOrResolve } from './timing'
import { toSeconds } from './to-seconds'

// Months count from 0, so this is 5 March 2026, 15:00 in local time; the day names expected below
// are reckoned from it.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 2, 5, 15, 0) }))
afterEach(() => void vi.useRealTimers())

describe('extra', () => {
  const card = { name: "It's 100% & \"quoted\"", emoji: '😀', broken: '\ud83d' }
  it.each([
    ['plain JSON', JSON.stringify(card), card],
    ['encoded JSON', encodeURIComponent(JSON.stringify(card)), card],
    ['what the writer makes', writeExtra(card), card],
    ['plain JSON holding an encoded text', '{"url":"a%20b%27"}', { url: 'a%20b%27' }],
    ['old rows with single quotes', "{'type':'que'}", { type: 'que' }],
    ['old rows, encoded', '%7B%27type%27%3A%27que%27%7D', { type: 'que' }],
    ['a broken escape', '%E0%A4%A', {}],
    ['a list', '[1]', {}],
    ['nothing', undefined, {}],
  ])('reads %s', (_, text, record) => expect(readExtra(text)).toEqual(record))
})

it('gives two roles one conversation id, whoever asks, and leaves the list as it was', () => {
  const roles = ['b7', 'a9']
  expect(genR2RSid(roles)).toBe('R2R-a9-b7')
  expect(roles).toEqual(['b7', 'a9'])
  // Ids are ordered as text, so 10 comes before 9.
  expect(genR2RSid([9, 10])).toBe('R2R-10-9')
})

// The default is 32 characters including the `u`. Length 0 asks for the form of a version 4 UUID
// in capitals.
it.each([
  [[], /^u[0-9A-Za-z]{31}$/],
  [[16, false], /^[0-9A-Za-z]{16}$/],
  [[0, false], /^[0-9A-F]{8}-[0-9A-F]{4}-4[0-9A-F]{3}-[89AB][0-9A-F]{3}-[0-9A-F]{12}$/],
] as const)('makes an id from %j', (args, form) => expect(randomId(...(args as [number?, boolean?]))).toMatch(form))

// A number too large for seconds is read as milliseconds and its fraction dropped. Text without an
// offset counts as local time, and what can't be read gives 0.
it.each([
  [1_741_327_449, 1_741_327_449],
  ['1741327449', 1_741_327_449],
  [1_741_327_449_900, 1_741_327_449],
  ['2025-03-07T14:04:09+08:00', 1_741_327_449],
  ['2026-03-05 15:00:00', new Date(2026, 2, 5, 15).getTime() / 1000],
  ['soon', 0],
  [null, 0],
])('reads %j as seconds', (time, seconds) => expect(toSeconds(time)).toBe(seconds))

// Calendar days count, not spans of 24 hours: 23:59:59 on 4 March is only about 15 hours back, yet
// it is yesterday. The year appears only when it differs.
it.each([
  ['2026-03-06 08:05:00', '今天 08:05'],
  [new Date(2026, 2, 5).getTime(), '今天 00:00'],
  ['2026-03-04 23:59:59', '昨天 23:59'],
  ['2026-03-03 00:00:00', '前天 00:00'],
  ['2026-03-02 23:59:00', '03-02 23:59'],
  ['2025-12-31 09:00:00', '2025-12-31 09:00'],
  ['', ''],
  ['soon', ''],
])('tells %j as "%s"', (time, text) => expect(readableTime(time)).toBe(text))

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
    // With `false` the callback waits for the end of its window: called at 500 ms, it runs at 1000
    // ms.
    tap(say('later'), 500, false)
    expect(log).toEqual(['first', 'other'])
    vi.advanceTimersByTime(500)
    expect(log).toEqual(['first', 'other', 'later'])
  })

  it('lets the last debounced call win, and runs a waiting one on flush', () => {
    const search = createDebounce()
    search(say('replaced'), 300)
    vi.advanceTimersByTime(100)
    // The new delay counts from this call, so it is due at 2100 ms, and the first callback never
    // runs.
    search(say('last'), 2000)
    vi.advanceTimersByTime(1999)
    expect(log).toEqual([])
    vi.advanceTimersByTime(1)
    expect(log).toEqual(['last'])
    search(say('read mark'), 5000)
    search.flush()
    // Passing the original delay shows that the flushed callback does not run a second time.
    vi.advanceTimersByTime(5000)
    expect(log).toEqual(['last', 'read mark'])
  })

  it('runs an immediate debounced call once until the calls have paused', () => {
    const search = createDebounce()
    search(say('one'), 500, true)
    vi.advanceTimersByTime(100)
    // This call is dropped but restarts the pause; the third comes 600 ms after it and so runs at
    // once.
    search(say('two'), 500, true)
    vi.advanceTimersByTime(600)
    search(say('three'), 500, true)
    expect(log).toEqual(['one', 'three'])
  })

  it('ends an endless wait with the given result', async () => {
    const never = () => new Promise<string>(() => {})
    // The expectation is attached before the clock moves, so the rejection never goes unhandled.
    const rejected = expect(timeoutOrReject({ fn: never })).rejects.toEqual({ err: 'TIMEOUT ERROR' })
    const resolved = timeoutOrResolve({ fn: never, timeout: 1000, defaultResult: 'unknown' })
    await vi.advanceTimersByTimeAsync(5000)
    await rejected
    expect(await resolved).toBe('unknown')
    // The default result stands in for a timeout only; a failure of the function itself passes
    // through.
    await expect(timeoutOrResolve({ fn: () => Promise.reject('broken') })).rejects.toBe('broken')
  })
})
