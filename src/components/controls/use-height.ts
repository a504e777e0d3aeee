import { ref, watch } from 'vue'
import { observeSize } from '@/host/layout'

/** In set-up: how high an element is, in px, as soon as it is there. */
export function useHeight(find: () => Element | null | undefined) {
  const height = ref(0)
  watch(
    find,
    (element, _, onCleanup) => {
      if (element) onCleanup(observeSize(element, size => (height.value = size.height)))
    },
    { flush: 'post' },
  )
  return height
}
