const MARKERS = 5
/** Half the way from one marker to the next: the bar ends at the marker that it has reached. */
const OFFSET = 0.1

/** How much of the activity bar is filled, from 0 to 1, with boxes that open at these scores. */
export function filledShare(thresholds: number[], score: number) {
  const reached = thresholds.filter(threshold => threshold <= score).length
  if (!thresholds.length || !score) return 0
  if (reached === thresholds.length) return 1
  const [lower = 0, upper = 0] = [thresholds[reached - 1], thresholds[reached]]
  const place = reached ? (reached + (score - lower) / (upper - lower)) / MARKERS : 0.15
  return Math.min(1, Math.max(0, place - OFFSET))
}
