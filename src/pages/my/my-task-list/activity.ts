/** How much of the activity bar is filled, from 0 to 1, with boxes that open at these scores. */
export function filledShare(thresholds: number[], score: number) {
  const reached = thresholds.filter(threshold => threshold <= score).length
  if (!thresholds.length || !score) return 0
  if (reached === thresholds.length) return 1
  const [lower = 0, upper = 0] = [thresholds[reached - 1], thresholds[reached]]
  // Each marker stands in the middle of its part of the bar, which ends at the one that it has reached.
  return reached ? (reached - 0.5 + (score - lower) / (upper - lower)) / thresholds.length : 0.05
}
