import { timeout } from '@/base/timing'
import { isAnswer } from './request-once'

/** In seconds, between the tries. */
const PAUSES = [1, 3, 6]

/**
 * For a state that the user has set, which does no harm when it is told again. As long as an answer is lost nobody knows
 * whether the back end has taken it, and to show the old state may be wrong: so it is told until there is an answer.
 */
export async function untilAnswered<Result>(tell: () => Promise<Result>): Promise<Result> {
  for (const pause of PAUSES) {
    try {
      return await tell()
    } catch (failure) {
      if (isAnswer(failure)) throw failure
    }
    await timeout(pause)
  }
  return tell()
}
