import type { BondLevel } from '@/api/records/bond'

/** Qualities of bond cards from the commonest on. A bond of the first may have one star, of the next two, and so on. */
export const bondQualities: readonly string[] = ['N', 'R', 'SR', 'SSR', 'SP', 'UR']

/** One that nobody knows counts as the commonest. */
export const mostStars = (quality: string) => Math.max(0, bondQualities.indexOf(quality)) + 1

/** The last grade below every star. */
export const TOP_GRADE = 10

interface Worth {
  bondQuality: string
  /** Stars. */
  drillLevel: number
  bondValue: number
}

/**
 * Where a bond stands: its grade, the worth at which that began and the next one begins, and the stars that it may have
 * by now. A new star is never taken by itself: a member lifts the bond to it.
 */
export function bondStage(levels: BondLevel[], { bondQuality, drillLevel, bondValue }: Worth) {
  const grades = levels.filter(({ starLevel }) => starLevel === drillLevel)
  const next = grades.find(({ bondTotal, grade }) => grade > 1 && bondTotal > bondValue)
  const reached = next ? grades[grades.indexOf(next) - 1] : grades.at(-1)
  const { grade = 1, bondTotal: currentLevelBondValue = 0 } = reached ?? {}
  const mayRise = grade >= TOP_GRADE && drillLevel < mostStars(bondQuality)
  return {
    grade,
    currentLevelBondValue,
    nextBondValue: next?.bondTotal ?? currentLevelBondValue,
    hasDrillLevel: mayRise ? drillLevel + 1 : drillLevel,
    isFull: grade >= TOP_GRADE && !mayRise,
  }
}
