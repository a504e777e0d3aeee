import { throttle } from '@/base/timing'

let isRunning = false

/**
 * A tap that asks the back end for something; until that is done others have no effect. When it fails the user has been
 * told, and everything stays as it was.
 */
export const attempt = (act: () => unknown) =>
  throttle(async () => {
    if (isRunning) return
    isRunning = true
    try {
      await act()
    } catch (error) {
      console.warn('A tap had no effect', error)
    } finally {
      isRunning = false
    }
  })
