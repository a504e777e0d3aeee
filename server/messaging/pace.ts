import { MessagingError, messagingCodes } from '@/messaging/client/types'
import type { MessagingSettings } from './settings'

export type Pace = ReturnType<typeof createPace>

/** Counts what an account sends, and refuses what comes too fast. */
export function createPace({ sendLimit: { count, within } }: MessagingSettings) {
  const recentSends = new Map<string, number[]>()
  return (userID: string) => {
    const now = Date.now()
    const recent = (recentSends.get(userID) ?? []).filter(time => time > now - within)
    if (recent.length >= count) {
      throw new MessagingError(messagingCodes.TOO_MANY_SENDS, `More than ${count} messages in ${within} ms`)
    }
    recentSends.set(userID, [...recent, now])
  }
}
