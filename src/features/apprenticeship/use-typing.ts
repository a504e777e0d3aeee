import { onUnmounted, ref } from 'vue'

const EACH = 100 // ms

/** In set-up: words that come one character after the other. */
export function useTyping() {
  const typed = ref('')
  let timer: ReturnType<typeof setTimeout> | undefined

  /** At once, in place of what is being typed. */
  function show(words: string) {
    clearTimeout(timer)
    typed.value = words
  }

  function type(words: string, delay: number) {
    show('')
    const characters = [...words]
    const next = () => {
      typed.value += characters.shift() ?? ''
      if (characters.length) timer = setTimeout(next, EACH)
    }
    timer = setTimeout(next, delay)
  }

  onUnmounted(() => clearTimeout(timer))
  return { typed, show, type }
}
