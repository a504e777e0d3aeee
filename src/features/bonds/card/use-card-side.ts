import { onUnmounted, ref, watch } from 'vue'

const FLIP_AFTER = 2000 // ms

/** Which side of a card shows, 1 being the back: that which its page asks for, and once the other one if it flips. */
export function useCardSide(wanted: () => number, flips: boolean) {
  const side = ref(wanted())
  watch(wanted, next => (side.value = next))
  if (flips) {
    const flip = setTimeout(() => (side.value = side.value ? 0 : 1), FLIP_AFTER)
    onUnmounted(() => clearTimeout(flip))
  }
  return side
}
