import type { BondLevel } from '@/api/records/bond'
import { TOP_GRADE } from '@/base/bond-value'

/** What each grade of a bond takes, by the stars that it has. */
const steps = [10, 20, 30, 50, 100, 200, 400]

/** The first grade below a star begins where the last one below the star before it did. */
export const bondLevels: BondLevel[] = steps.flatMap((bondIncrement, starLevel) => {
  const beginning = steps.slice(0, starLevel).reduce((sum, step) => sum + step * (TOP_GRADE - 1), 0)
  return Array.from({ length: TOP_GRADE }, (_, index) => ({
    starLevel,
    grade: index + 1,
    bondIncrement,
    bondTotal: beginning + index * bondIncrement,
  }))
})
