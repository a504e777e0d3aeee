import { onUnmounted, readonly, ref, shallowRef, watch } from 'vue'
import { tapTime } from '@/host/taps'
import { closeOnBack } from './close-on-back'

/** In ms. The second of two quick taps on what opened the dialog falls beside it. */
const SETTLED = 300

/**
 * A dialog that answers its caller. Every answer comes: re-opening and leaving the page settle the earlier caller as
 * dismissed (undefined), and back closes the dialog before it leaves the page. `shown` may be a model of the dialog:
 * whoever sets it to false dismisses it.
 */
export function usePromiseDialog<Options, Answer>(shown = ref(false)) {
  const options = shallowRef<Options>()
  let settle: ((answer?: Answer) => void) | undefined
  let openedAt = 0

  function close(answer?: Answer) {
    shown.value = false
    settle?.(answer)
    settle = undefined
  }

  function open(next: Options): Promise<Answer | undefined> {
    close()
    options.value = next
    shown.value = true
    openedAt = performance.now()
    return new Promise(resolve => (settle = resolve))
  }

  /** For taps beside the dialog. */
  const dismiss = () => void (tapTime() - openedAt > SETTLED && close())

  watch(shown, isShown => isShown || close())
  closeOnBack(() => shown.value, close)
  onUnmounted(() => close())

  return { shown: readonly(shown), options, open, close, dismiss }
}
