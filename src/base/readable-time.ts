import dayjs from 'dayjs'
import { shallowRef, watch } from 'vue'
import { DAY, HOUR, MINUTE } from './durations'

const day = shallowRef('')

/** To be called now and then: after midnight it lets texts on the screen say "yesterday" in place of "today". */
export const noteDay = () => void (day.value = new Date().toDateString())

/** In set-up, for what counts by the day: a page may stay open over midnight. */
export const onNewDay = (fn: () => void) => watch(day, (_, before) => before && fn())

/** The short local text of a time in ms or of a date-time text: "昨天 14:05", "03-07 14:05", "2024-03-07 14:05". */
export function readableTime(time: number | string | undefined | null) {
  if (!time) return ''
  const then = dayjs(Number(time) || time)
  if (!then.isValid()) return ''
  void day.value // whoever shows the text shows it anew on another day
  const today = dayjs().startOf('day')
  const clock = then.format('HH:mm')
  if (!then.isBefore(today)) return `今天 ${clock}`
  if (!then.isBefore(today.subtract(1, 'day'))) return `昨天 ${clock}`
  if (!then.isBefore(today.subtract(2, 'day'))) return `前天 ${clock}`
  return then.format(then.year() === today.year() ? 'MM-DD HH:mm' : 'YYYY-MM-DD HH:mm')
}

/** The same for a time in seconds. */
export const displayTime = (seconds: number | undefined | null) => readableTime(seconds && seconds * 1000)

/** Where there is little room: "昨天 14:05", "3-7", "2024-03". */
export function shortTime(time: string) {
  const text = readableTime(time)
  const then = dayjs(time)
  return /^\d/.test(text) ? then.format(dayjs().diff(then, 'month') < 6 ? 'M-D' : 'YYYY-MM') : text
}

/** How long ago it was, as far as a week: "刚刚", "5分钟前", "3小时前", "6天前", then "03-07". */
export function timeAgo(time: string) {
  const then = dayjs(time)
  if (!time || !then.isValid()) return ''
  void day.value
  const age = Date.now() - then.valueOf()
  if (age < MINUTE) return '刚刚'
  if (age < HOUR) return `${Math.floor(age / MINUTE)}分钟前`
  if (age < DAY) return `${Math.floor(age / HOUR)}小时前`
  return age < 7 * DAY ? `${Math.floor(age / DAY)}天前` : then.format('MM-DD')
}
