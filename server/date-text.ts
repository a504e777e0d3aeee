import { HOUR } from '@/base/durations'
import { text } from './arguments'

/** Ahead of universal time. */
const CHINA = 8 * HOUR

/** "2024-05-01 08:30:00", the time in China. */
export const dateText = (time: number) => new Date(time + CHINA).toISOString().slice(0, 19).replace('T', ' ')

/** "2024-05-01": the day in China, on which daily things count. */
export const today = () => dateText(Date.now()).slice(0, 10)

/** In China: 0 to 23. */
export const hourOfDay = () => Number(dateText(Date.now()).slice(11, 13))

/** When the day, the week or the month of a time has begun in China. */
export function startOf(unit: 'day' | 'week' | 'month', time = Date.now()) {
  const start = new Date(time + CHINA)
  start.setUTCHours(0, 0, 0, 0)
  if (unit === 'week') start.setUTCDate(start.getUTCDate() - ((start.getUTCDay() + 6) % 7))
  if (unit === 'month') start.setUTCDate(1)
  return start.getTime() - CHINA
}

/** The time that such a text means, whether its numbers have leading zeros or not; 0 for any other text. */
export function timeOf(value: unknown) {
  const [, ...numbers] = /^(\d{4})-(\d\d?)-(\d\d?) (\d\d?):(\d\d):(\d\d)$/.exec(text(value)) ?? []
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0] = numbers.map(Number)
  return year ? Date.UTC(year, month - 1, day, hour, minute, second) - CHINA : 0
}
