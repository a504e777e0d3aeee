import { ref } from 'vue'

/** How often an answer was lost so far to something that then goes on by itself. */
const delays = ref(0)
export const noteDelay = () => void delays.value++

/**
 * For what shows that something is on its way: the answered function tells whether it still has to. What goes on by itself
 * keeps nobody, however long it takes.
 */
export function beginWait() {
  const before = delays.value
  return () => delays.value === before
}
