import { scriptApi } from '@/api'
import { isAnswer } from '@/api/request-once'
import { session } from '@/api/session'
import { network } from '@/host/app'
import type { StoryPlace } from './story'

/**
 * Notes how far the player has come, one place at a time: the newest is the last that the back end hears of, once the
 * network is back if need be.
 */
export function tellPlaces(storyId: string) {
  const userId = session.userId()
  let next: StoryPlace | undefined
  let telling: Promise<void> | undefined
  let stopWaiting = () => {}

  async function tell() {
    stopWaiting()
    while (next && session.userId() === userId) {
      const place = next
      next = undefined
      const { position: stepNum, answerPositions } = place
      const isHeard = await scriptApi.startStoryPlay({ storyId, stepNum, answerPositions }).then(() => true, isAnswer)
      if (isHeard) continue
      next ??= place
      stopWaiting = network.onChange(({ isConnected }) => isConnected && again())
      break
    }
    telling = undefined
  }
  const again = () => (telling ??= tell())

  return (place: StoryPlace) => {
    next = place
    return again()
  }
}
