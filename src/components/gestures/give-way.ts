import type { Directive } from 'vue'
import { frameSize, observeContent, wordsOn } from '@/host/layout'

type Box = Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>

/** In px: so far beside it a finger still hits a button. */
const REACH = 16
/** Wider or higher targets, such as rows and pictures, leave room for a finger elsewhere. */
const MOST_WIDTH = 0.5
const MOST_HEIGHT = 100 // px
/** The highest place that it may move to, in shares of the frame's height: a thumb has to reach it. */
const HIGHEST_PLACE = 0.3
/** In ms: by then a row that was swiped has opened. */
const SETTLED = 250

/** How far a box has to rise to lie on none of the others; undefined when there is no such place below the ceiling. */
export function riseOf(own: Box, others: Box[], ceiling: number) {
  const height = own.bottom - own.top
  let { top } = own
  const beneath = others.filter(({ left, right }) => left < own.right && right > own.left)
  for (const other of beneath.sort((a, b) => b.bottom - a.bottom)) {
    if (other.top < top + height && other.bottom > top) top = other.top - height
  }
  return top < ceiling ? undefined : own.top - top
}

interface Floating extends HTMLElement {
  giveWay?: () => void
  endGivingWay?: () => void
}

/**
 * For what floats over a page: it moves up from what could be tapped beneath it, with `.words` also from what is read
 * there, each time the page rests. Where it finds no room it has the class `small`. The value changes whenever
 * something else moves it, so that it looks anew.
 */
export const vGiveWay: Directive<Floating, number | undefined, 'words'> = {
  mounted(element, { modifiers }) {
    const page = element.closest<HTMLElement>('.app-page')
    if (!page) return
    let timer: ReturnType<typeof setTimeout> | undefined

    function place() {
      const { width, height } = frameSize()
      const targets = [...page!.querySelectorAll('button, a, [role=button]')]
        .filter(target => !element.contains(target) && !target.matches('[inert]'))
        .map(target => target.getBoundingClientRect())
        .filter(box => box.width && box.width < width * MOST_WIDTH && box.height < MOST_HEIGHT)
        .map(({ left, right, top, bottom }) => ({ left: left - REACH, right: right + REACH, top, bottom }))
      const all = modifiers.words ? [...targets, ...wordsOn(page!, { except: element })] : targets
      const riseFrom = (others: Box[]) => riseOf(element.getBoundingClientRect(), others, height * HIGHEST_PLACE)

      element.style.translate = ''
      element.classList.remove('small')
      let rise = riseFrom(all)
      if (rise === undefined) {
        element.classList.add('small')
        rise = riseFrom(all) ?? riseFrom(targets)
      }
      element.style.translate = rise ? `0 ${-rise}px` : ''
      element.style.visibility = ''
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
    element.style.visibility = 'hidden' // until `place` has found its place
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
