import { expect, it } from 'vitest'
import { monthsSince } from './months'

const read = (first: string, today: string) =>
  monthsSince(new Date(`${first}T12:00`), new Date(`${today}T12:00`)).map(
    ({ year, month, blanks, days }) => `${year}-${month} ${blanks}+${days}`,
  )

it.each([
  ['the current month up to today', '2026-12-01', '2026-12-23', ['2026-12 2+23']],
  ['months across a year', '2025-11-30', '2026-02-03', ['2025-11 6+30', '2025-12 1+31', '2026-1 4+31', '2026-2 0+3']],
  ['a leap day', '2028-02-10', '2028-03-01', ['2028-2 2+29', '2028-3 3+1']],
  ['no leap day in 2100', '2100-02-10', '2100-03-01', ['2100-2 1+28', '2100-3 1+1']],
  ['one month when the clock went back', '2027-01-10', '2026-12-23', ['2027-1 5+31']],
])('has %s', (_, first, today, expected) => expect(read(first, today)).toEqual(expected))
