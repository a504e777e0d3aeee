import { MINUTE } from '@/base/durations'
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

const MOST_IN_A_MINUTE = 3

/** What opens over its receiver's pages comes seldom. Takes when these two had the last ones. */
export function keepFromPressing(last: { createdAt: number }[]) {
  const recent = last.filter(({ createdAt }) => createdAt > Date.now() - MINUTE)
  if (recent.length >= MOST_IN_A_MINUTE) throw new Refusal('操作太频繁，请稍后再试')
}
