import { expect, it } from 'vitest'
import { toSeconds } from './to-seconds'

it.each([
  [1_741_327_449, 1_741_327_449],
  ['1741327449', 1_741_327_449],
  [1_741_327_449_900, 1_741_327_449],
  ['2025-03-07T14:04:09+08:00', 1_741_327_449],
  ['2026-03-05 15:00:00', new Date(2026, 2, 5, 15).getTime() / 1000],
  ['soon', 0],
  [null, 0],
])('reads %j as seconds', (time, seconds) => expect(toSeconds(time)).toBe(seconds))
