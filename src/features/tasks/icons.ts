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

/** Of the first task of each day, the second and so on: task 203 is the third of the second day. */
const iconsOfDays = [
  [25, 11, 26, 15, 26, 23, 14],
  [32, 34, 12, 36, 21, 33, 32],
  [31, 14, 31, 22, 33, 12, 21],
  [23, 36, 26, 16, 15, 32],
  [33, 21, 13, 23, 11],
  [36, 13, 23, 22],
  [16, 33, 21, 36],
]
export const sevenDayIcons: Record<number, number> = Object.fromEntries(
  iconsOfDays.flatMap((icons, day) => icons.map((icon, task) => [100 * (day + 1) + task + 1, icon])),
)
