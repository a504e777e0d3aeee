import { computed, onBeforeUnmount, ref, watch } from 'vue'
import { keyboard } from '@/host/keyboard'
import { toPx } from '@/host/layout'
import { storage } from '@/host/storage'

const HEIGHT_KEY = 'keyboardHeight'
const FIRST_HEIGHT = 560 // rpx, before any keyboard has shown its height
/** A field with focus whose keyboard has not come by then has none: a computer, or one of keys. */
const KEYBOARD_DELAY = 400

/**
 * The room under the input row, for the keyboard or a panel in its place. Both are as high as the keyboard was last, so
 * nothing moves when one follows the other. The page itself must keep its height: `keyboard: 'pan'` in its route.
 */
export function useFoot({ isPanelOpen, isFocused }: { isPanelOpen: () => boolean; isFocused: () => boolean }) {
  const keyboardHeight = ref(0)
  const panelHeight = ref<number>(storage.get(HEIGHT_KEY) || 0)
  /** The panel is closed, the keyboard on its way. */
  const isHeld = ref(false)
  /** The keyboard moves by itself. */
  const isAnimated = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  const height = computed(() => {
    // Measured when it is needed: a page that opens has no time for it.
    if (isPanelOpen() || isHeld.value) return panelHeight.value || toPx(FIRST_HEIGHT)
    return keyboardHeight.value
  })

  function release() {
    clearTimeout(timer)
    isHeld.value = false
  }

  const endListening = keyboard.onHeight(({ height }) => {
    // Another field's keyboard is not the composer's concern.
    if (height && !isFocused()) return
    isAnimated.value = false
    keyboardHeight.value = height
    if (!height) return
    release()
    panelHeight.value = height
    storage.set(HEIGHT_KEY, height)
  })

  watch(isPanelOpen, isOpen => {
    isAnimated.value = true
    release()
    if (isOpen || !isFocused() || keyboardHeight.value) return
    isHeld.value = true
    timer = setTimeout(release, KEYBOARD_DELAY)
  })

  onBeforeUnmount(() => {
    release()
    endListening()
  })

  return { height, isAnimated }
}
