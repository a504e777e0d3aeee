interface Place {
  /** In rpx, on a wall of 690 by 280. */
  left: number
  top: number
  size: number
  glow?: boolean
}

const SMALL = 116
const row = (lefts: number[], top: number, size = SMALL): Place[] => lefts.map(left => ({ left, top, size }))

/** The places of each wall, in the order of their numbers. */
export const badgeWalls = {
  row: row([39, 163, 287, 411, 535], 82),
  'honeycomb-a': [
    { left: 61, top: 8, size: 144, glow: true },
    ...row([215, 355], 22),
    { left: 481, top: 8, size: 144, glow: true },
    { left: 5, top: 142, size: SMALL },
    { left: 139, top: 136, size: 128 },
    { left: 285, top: 142, size: SMALL },
    { left: 419, top: 136, size: 128 },
    { left: 565, top: 142, size: SMALL },
  ],
  'honeycomb-b': [
    { left: 75, top: 22, size: SMALL },
    { left: 263, top: 8, size: 160, glow: true },
    { left: 495, top: 22, size: SMALL },
    ...row([5, 145, 425, 565], 142),
  ],
} satisfies Record<string, Place[]> as Record<'row' | 'honeycomb-a' | 'honeycomb-b', Place[]>

export type BadgeWallType = keyof typeof badgeWalls

/** What the badges hang on: it goes on for 30 above and below the places, and 20 at their sides. */
export const wallPicture = (type: BadgeWallType, theme: string) =>
  `/static/badge/wall-${type}${type === 'row' && theme === 'dark' ? '-dark' : ''}.webp`
