import { ref } from 'vue'

/** How often the back end's answer was lost to something that the app then repeats by itself, such as a gift. */
const delays = ref(0)
export const noteDelay = () => void delays.value++

/**
 * For buttons and dialogs that show "on its way". The returned function is true until an answer is lost: from then on
 * the app repeats the request in the background, and the user is free to go on.
 */
export function beginWait() {
  const before = delays.value
  return () => delays.value === before
}
