import { computed, onUnmounted, ref } from 'vue'

const SHOWN = 3000
/** In px: who scrolls back so far wants to see more of this tab. */
const BACK = 80
const SWIPE = 24

/** In set-up: who has come to the end of a tab is offered the next one, and gets it by pulling on. */
export function usePullOn(tabs: string[], active: { value: number }, isAtEnd: () => boolean) {
  const isOffered = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined
  let offeredAt = 0
  let touches = 0
  let offeredIn = 0
  let from = 0

  function hide() {
    clearTimeout(timer)
    isOffered.value = false
  }
  onUnmounted(hide)

  return {
    next: computed(() => (isOffered.value ? tabs[active.value + 1] : undefined)),
    hide,
    onScroll({ top, beyond }: { top: number; beyond: number }) {
      if (isOffered.value) return void (top < offeredAt - BACK && hide())
      if (beyond > 1 || !top || active.value >= tabs.length - 1 || !isAtEnd()) return
      isOffered.value = true
      offeredAt = top
      offeredIn = touches
      timer = setTimeout(hide, SHOWN)
    },
    onTouchStart({ touches: fingers }: TouchEvent) {
      touches++
      from = fingers[0]!.clientY
    },
    /** The touch that came to the end never goes on. */
    onTouchEnd({ changedTouches }: TouchEvent) {
      if (!isOffered.value || touches <= offeredIn || from - changedTouches[0]!.clientY < SWIPE) return
      hide()
      active.value++
    },
  }
}
