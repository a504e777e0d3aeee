import { scriptApi } from '@/api'

/** Notes how far the player has come, one place at a time: the newest is the last that the back end hears of. */
export function tellPlaces(storyId: string) {
  let next: number | undefined
  let telling: Promise<void> | undefined

  async function tell() {
    while (next !== undefined) {
      const stepNum = next
      next = undefined
      await scriptApi.startStoryPlay({ storyId, stepNum }).catch(() => {}) // the next one counts
    }
    telling = undefined
  }

  return (stepNum: number) => {
    next = stepNum
    return (telling ??= tell())
  }
}
