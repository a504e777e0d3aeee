import { computed, shallowRef } from 'vue'
import { isOutOfReach } from '@/api/failures'
import { isAskingAgain } from '@/api/until-answered'
import { beginWait } from '@/base/delays'
import { createThrottle } from '@/base/timing'
import { isToasting, toast } from '@/host/notices'

/** A fault of the app's own; whatever else an action fails with, the user has been told of. */
export const isFault = (error: unknown) =>
  [TypeError, ReferenceError, RangeError, SyntaxError].some(kind => error instanceof kind)

/** The server client tells of a lost network only now and then; after a tap the user is told each time. */
const tellOfLostNetwork = (failure: unknown) => isOutOfReach(failure) && !isToasting() && toast('网络波动...')

/**
 * In set-up: what a tap asks the back end for. `act` runs it unless it is running already, and answers whether it was
 * done. When the network or the back end refuses, the user has been told and everything stays as it was; what follows a
 * success therefore stands inside, after its `await`.
 */
export function useAction() {
  const running = shallowRef<() => boolean>()
  const once = createThrottle()

  async function run(work: () => unknown) {
    running.value = beginWait()
    try {
      await work()
      return true
    } catch (error) {
      if (isFault(error)) reportError(error)
      else tellOfLostNetwork(error)
      return false
    } finally {
      running.value = undefined
    }
  }

  return {
    isBusy: computed(() => Boolean(running.value?.())),
    /** The second of two quick taps was not meant, even when the first was answered in between. */
    async act(work: () => unknown) {
      let done: Promise<boolean> | undefined
      if (!running.value) once(() => (done = run(work)))
      else if (isAskingAgain()) toast('网络波动...') // it may take minutes, and the button would seem dead
      return done ?? false
    },
  }
}
