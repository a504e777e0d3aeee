import { timeout } from '@/base/timing'
import { isAnswer } from './request-once'
import { session } from './session'

/** In seconds, between the tries. */
const PAUSES = [1, 3, 6]

/**
 * For what does no harm when it is told again, such as a state that the user has set. As long as an answer is lost nobody
 * knows whether the back end has taken it, and to show the old state may be wrong: so it is told until there is an answer,
 * or somebody else is signed in.
 */
export async function untilAnswered<Result>(tell: () => Promise<Result>): Promise<Result> {
  const userId = session.userId()
  for (const pause of PAUSES) {
    try {
      return await tell()
    } catch (failure) {
      if (isAnswer(failure)) throw failure
      await timeout(pause)
      if (session.userId() !== userId) throw failure
    }
  }
  return tell()
}
