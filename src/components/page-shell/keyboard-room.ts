import { computed, inject } from 'vue'
import { keyboardHeight } from '@/host/keyboard'
import { PAGE } from '@/host/page-stack'

/** In set-up of a dialog with a field: how much the keyboard covers of a page that doesn't make room for it itself. */
export function useKeyboardRoom() {
  const isPanned = inject(PAGE, null)?.route.keyboard === 'pan'
  return computed(() => (isPanned ? keyboardHeight.value : 0))
}
