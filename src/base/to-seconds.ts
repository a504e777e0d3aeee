import dayjs from 'dayjs'

/** Whole seconds of a time in seconds, in ms or as a date-time text; 0 when there is none. */
export function toSeconds(time: unknown): number {
  const value = Number(time)
  if (!time || (Number.isNaN(value) && typeof time !== 'string')) return 0
  if (Number.isNaN(value)) return dayjs(time as string).unix() || 0
  return Math.floor(value > 1e11 ? value / 1000 : value)
}
