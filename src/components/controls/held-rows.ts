import { onMounted, onUnmounted, type Ref } from 'vue'
import { observeSize } from '@/host/layout'

/** How far below the top of its page an edge of the element lies, in px, also while the page slides. */
function placeOf(element: HTMLElement, edge: 'top' | 'bottom') {
  let place = edge === 'top' ? 0 : element.offsetHeight
  for (let part: Element | null = element; part instanceof HTMLElement; part = part.offsetParent)
    place += part.offsetTop
  return place
}

/** A list that stands at its top stays there. */
function scrollOn(area: HTMLElement, by: number) {
  if (area.scrollTop > 0) area.scrollTop += by
}

interface Options {
  /** The edge from which the area counts its scroll place. */
  edge?: 'top' | 'bottom'
  move?: (by: number) => void
}

/**
 * In set-up of what scrolls: its rows stay where they are read when the room around it changes, such as by a bar that comes
 * above it, or by the keyboard.
 */
export function useHeldRows(
  area: Readonly<Ref<HTMLElement | null>>,
  { edge = 'top', move = by => scrollOn(area.value!, by) }: Options = {},
) {
  let place: number | undefined
  function hold({ height }: { height: number }) {
    const before = place
    place = height ? placeOf(area.value!, edge) : undefined // hidden
    if (before !== undefined && place !== undefined && place !== before) move(place - before)
  }

  let letGo = () => {}
  onMounted(() => (letGo = observeSize(area.value!, hold)))
  onUnmounted(() => letGo())
}
