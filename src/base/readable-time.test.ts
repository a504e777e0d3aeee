import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { computed } from 'vue'
import { noteDay, readableTime, shortTime } from './readable-time'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 2, 5, 15, 0) }))
afterEach(() => void vi.useRealTimers())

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

it.each([
  ['2026-03-04 08:05:00', '昨天 08:05'],
  ['2025-12-31 09:00:00', '12-31'],
  ['2025-09-04 09:00:00', '2025-09'],
  ['', ''],
])('tells %j as "%s" where there is little room', (time, text) => expect(shortTime(time)).toBe(text))

it('says "yesterday" on the screen once the day has ended', () => {
  const text = computed(() => readableTime('2026-03-05 08:05:00'))
  expect(text.value).toBe('今天 08:05')
  vi.setSystemTime(new Date(2026, 2, 6, 0, 1))
  noteDay()
  expect(text.value).toBe('昨天 08:05')
})
