import dayjs from 'dayjs'
import { serviceTime } from '@/base/service-clock'

/** What is said of a day. */
interface Said {
  content: string
  /** Ends the text, and stands out. */
  highlight?: string
}

export interface Moment extends Said {
  day: string
  month: string
  year: string
}

const momentOf = (date: dayjs.Dayjs, said: Said): Moment => ({
  day: date.format('DD'),
  month: date.format('M'),
  year: date.format('YYYY'),
  ...said,
})

/** The day on which two were tied, and today. */
export const momentsSince = (tiedAt: string, first: Said, now: Said) => [
  momentOf(dayjs(tiedAt), first),
  momentOf(dayjs.unix(serviceTime()), now),
]
