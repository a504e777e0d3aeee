export interface Month {
  year: number
  /** From 1. */
  month: number
  /** Columns before its first day; the week begins with Sunday. */
  blanks: number
  days: number
}

/** All months from the first time's on, up to today. */
export function monthsSince(first: Date, today: Date): Month[] {
  const count = 12 * (today.getFullYear() - first.getFullYear()) + today.getMonth() - first.getMonth() + 1
  return Array.from({ length: Math.max(1, count) }, (_, index) => {
    const begin = new Date(first.getFullYear(), first.getMonth() + index, 1)
    const [year, month] = [begin.getFullYear(), begin.getMonth()]
    const isCurrent = year === today.getFullYear() && month === today.getMonth()
    const days = isCurrent ? today.getDate() : new Date(year, month + 1, 0).getDate()
    return { year, month: month + 1, blanks: begin.getDay(), days }
  })
}

/** A day's name, the same however it was reached. */
export const dayText = (year: number, month: number, day: number) => `${year}-${month}-${day}`
export const dayOf = (date: Date) => dayText(date.getFullYear(), date.getMonth() + 1, date.getDate())
