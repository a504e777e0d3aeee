import { onScopeDispose, ref } from 'vue'
import { charactersOf } from '@/messages/emoji'

/** The parts of a letter that is being read, in the order in which they appear. */
export const Part = { NAME: 0, WORDS: 1, GIFT: 2, SIGNATURE: 3, DATE: 4 } as const

/** All in ms. */
const NAME_TAKES = 1500
const CHARACTER_TAKES = 50
/** From the last character on. */
const after: [part: number, delay: number][] = [
  [Part.GIFT, 400],
  [Part.SIGNATURE, 1900],
  [Part.DATE, 2500],
]

/** Writes a letter anew before its reader's eyes. */
export function useUnfolding() {
  /** The last part that shows. */
  const part = ref<number>(Part.DATE)
  const words = ref('')
  const isUnfolding = ref(false)
  /** The reader didn't want to wait: nothing moves any more. */
  const isHurried = ref(false)
  let whole = ''
  let timers: ReturnType<typeof setTimeout>[] = []
  const at = (delay: number, act: () => void) => void timers.push(setTimeout(act, delay))

  function stop() {
    timers.forEach(clearTimeout)
    timers = []
  }

  function end() {
    part.value = Part.DATE
    isUnfolding.value = false
  }

  /** Shows the rest at once. */
  function hurry() {
    stop()
    isHurried.value = true
    words.value = whole
    end()
  }

  function write(rest: string[]) {
    const [next, ...others] = rest
    if (next !== undefined) {
      words.value += next
      return at(CHARACTER_TAKES, () => write(others))
    }
    for (const [next, delay] of after) at(delay, () => (next === Part.DATE ? end() : (part.value = next)))
  }

  function begin(text: string) {
    stop()
    whole = text
    words.value = ''
    part.value = Part.NAME
    isUnfolding.value = true
    isHurried.value = false
    at(NAME_TAKES, () => {
      part.value = Part.WORDS
      write(charactersOf(text))
    })
  }

  onScopeDispose(stop)
  return { part, words, isUnfolding, isHurried, begin, hurry }
}
