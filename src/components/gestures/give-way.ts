import type { Directive } from 'vue'
import { frameSize, observeContent } from '@/host/layout'

type Box = Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>

/** In px: so far beside it a finger still hits a button. */
const REACH = 16
/** Wider or higher targets, such as rows and pictures, leave room for a finger elsewhere. */
const MOST_WIDTH = 0.5
const MOST_HEIGHT = 100 // px
/** In shares of the frame's height: it stays where a thumb finds it. */
const HIGHEST_PLACE = 0.3
/** In ms: by then a row that was swiped has opened. */
const SETTLED = 250

/** How far a box has to rise to lie on none of the others; 0 when there is no such place below the ceiling. */
export function riseOf(own: Box, others: Box[], ceiling: number) {
  const height = own.bottom - own.top
  let { top } = own
  const beneath = others.filter(({ left, right }) => left < own.right && right > own.left)
  for (const other of beneath.sort((a, b) => b.bottom - a.bottom)) {
    if (other.top < top + height && other.bottom > top) top = other.top - height
  }
  return top < ceiling ? 0 : own.top - top
}

interface Floating extends HTMLElement {
  giveWay?: () => void
  endGivingWay?: () => void
}

/**
 * For what floats over a page: it moves up from what could be tapped beneath it, each time the page rests. Whoever moves
 * it gives its place as the value.
 */
export const vGiveWay: Directive<Floating, number | undefined> = {
  mounted(element) {
    const page = element.closest<HTMLElement>('.app-page')
    if (!page) return
    let rise = 0
    let timer: ReturnType<typeof setTimeout> | undefined

    function place() {
      const { width, height } = frameSize()
      const targets = [...page!.querySelectorAll('button, a, [role=button]')]
        .filter(target => !element.contains(target) && !target.matches('[inert]'))
        .map(target => target.getBoundingClientRect())
        .filter(box => box.width && box.width < width * MOST_WIDTH && box.height < MOST_HEIGHT)
      const { left, right, top, bottom } = element.getBoundingClientRect()
      const own = { left: left - REACH, right: right + REACH, top: top + rise, bottom: bottom + rise }
      rise = riseOf(own, targets, height * HIGHEST_PLACE)
      element.style.translate = rise ? `0 ${-rise}px` : ''
    }
    const settle = () => {
      clearTimeout(timer)
      timer = setTimeout(place, SETTLED)
    }

    const moves = ['scroll', 'pointerup']
    for (const name of moves) page.addEventListener(name, settle, { capture: true, passive: true })
    element.addEventListener('transitionend', place)
    const endObserving = observeContent(page, settle)
    settle()
    element.giveWay = place
    element.endGivingWay = () => {
      clearTimeout(timer)
      endObserving()
      for (const name of moves) page.removeEventListener(name, settle, { capture: true })
    }
  },
  updated: (element, { value, oldValue }) => void (value !== oldValue && element.giveWay?.()),
  unmounted: element => element.endGivingWay?.(),
}
