import type { BondLevel } from '@/api/records/bond'

/** Qualities of bond cards from the commonest on. A bond of the first may have one star, of the next two, and so on. */
export const bondQualities: readonly string[] = ['N', 'R', 'SR', 'SSR', 'SP', 'UR']

/** An unknown quality counts as the commonest. */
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
 * Where a bond stands: its grade, the bond values at which this grade and the next one begin, and the stars that it may
 * have by now. It never gets a star by itself: a member has to raise it.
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
