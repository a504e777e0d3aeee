/** The seconds in "12:34:56"; any other text gives 0. */
export function secondsIn(time: string) {
  const parts = time.split(':').map(part => parseInt(part) || 0)
  return parts.length === 3 ? parts[0]! * 3600 + parts[1]! * 60 + parts[2]! : 0
}

/** "12:34:56"; there may be more hours than a day has. */
export const clockText = (seconds: number) =>
  [seconds / 3600, (seconds / 60) % 60, seconds % 60].map(part => String(Math.floor(part)).padStart(2, '0')).join(':')
