import { scriptApi } from '@/api'
import type { StoryPlace } from './story'

/** Notes how far the player has come, one place at a time: the newest is the last that the back end hears of. */
export function tellPlaces(storyId: string) {
  let next: StoryPlace | undefined
  let telling: Promise<void> | undefined

  async function tell() {
    while (next) {
      const { position: stepNum, answerPositions } = next
      next = undefined
      await scriptApi.startStoryPlay({ storyId, stepNum, answerPositions }).catch(() => {}) // the next one counts
    }
    telling = undefined
  }

  return (place: StoryPlace) => {
    next = place
    return (telling ??= tell())
  }
}
