import { useUserStore } from '@/stores/user'

/** The drawn icons are numbered like the tasks of the first three days. */
export const taskIcon = (number: number | undefined) =>
  number ? `/static/newbee/${useUserStore().theme.name === 'dark' ? 'dark/' : ''}icon_newbietask_${number}.png` : ''

export const dailyIcons: Record<number, number> = {
  11: 12,
  12: 16,
  13: 15,
  20: 31,
  21: 26,
  22: 16,
  23: 13,
  25: 23,
  26: 22,
  27: 36,
  28: 24,
  29: 16,
  30: 32,
  31: 26,
  32: 16,
  33: 35,
  35: 23,
  36: 26,
  38: 31,
  39: 32,
  40: 34,
  41: 15,
}

export const sevenDayIcons: Record<number, number> = {
  ...{ 101: 25, 102: 11, 103: 26, 104: 15, 105: 26, 106: 23, 107: 14 },
  ...{ 201: 32, 202: 34, 203: 12, 204: 36, 205: 21, 206: 33, 207: 32 },
  ...{ 301: 31, 302: 14, 303: 31, 304: 22, 305: 33, 306: 12, 307: 21 },
  ...{ 401: 23, 402: 36, 403: 26, 404: 16, 405: 15, 406: 32 },
  ...{ 501: 33, 502: 21, 503: 13, 504: 23, 505: 11 },
  ...{ 601: 36, 602: 13, 603: 23, 604: 22 },
  ...{ 701: 16, 702: 33, 703: 21, 704: 36 },
}
