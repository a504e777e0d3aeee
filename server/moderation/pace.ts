import { Refusal } from '../handler'
import type { World } from '../world'

/** What reaches others through the back end counts like the messages of its account: so many at once, and no more. */
export function keepPace({ messaging }: Pick<World, 'messaging'>, userId: string) {
  try {
    messaging.checkPace(userId)
  } catch {
    throw new Refusal('操作太频繁，请稍后再试')
  }
}
