import { timeout } from '@/base/timing'
import { isDamage, isFull, isLost } from '@/host/database'

const LONGEST_PAUSE = 10

/**
 * For storing what is delivered only once. On a full phone, or when its file has just turned out to be damaged or gone,
 * the work is tried again until it is stored. Other failures would come again too, and are passed on.
 */
export async function untilStored<Result>(work: () => Promise<Result>): Promise<Result> {
  for (let pause = 1; ; pause = Math.min(pause * 2, LONGEST_PAUSE)) {
    try {
      return await work()
    } catch (error) {
      if (!isFull(error) && !isDamage(error) && !isLost(error)) throw error
    }
    await timeout(pause)
  }
}
