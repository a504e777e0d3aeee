import { keyboard } from '@/host/keyboard'
import { prefersLessMotion } from '@/host/layout'
import { motion, topPage } from '@/host/page-stack'

const SLIDE = { duration: 300, easing: 'cubic-bezier(0.2, 0.7, 0.2, 1)' }
const FADE = { duration: 200, easing: 'ease-out' }

/** Where the page beneath stands while another one covers it: it moves along, more slowly. */
const RECEDED = 'translateX(-30%)'
const OUTSIDE = 'translateX(100%)'
const SHADOW = '0 0 40px rgb(0 0 0 / 16%)'

const pageBeneath = (element: Element) => element.previousElementSibling as HTMLElement | null

/** A covered page is hidden; while it moves it shows. */
const moveBeneath = (element: Element, from: string, to: string) =>
  pageBeneath(element)?.animate(
    [
      { transform: from, visibility: 'visible' },
      { transform: to, visibility: 'visible' },
    ],
    SLIDE,
  )

const settle = (animation: Animation, done: () => void) => void animation.finished.then(done, done)

/** The second of two quick taps was not meant for what comes in under the finger, nor for what goes beneath it. */
function ignoreTap(event: Event) {
  if (!(event as UIEvent).detail) return // no finger
  event.preventDefault()
  event.stopPropagation()
}

/** `click` is the tap itself; `mousedown` would put the focus into a field. */
const TAPS = ['mousedown', 'click']

export function pageEnters(element: Element, done: () => void) {
  const { animation } = motion.value
  if (animation === 'none' || prefersLessMotion()) return done()
  const frame = element.parentElement!
  if (!element.matches(':focus-within')) keyboard.hide() // it belongs to the page beneath
  if (animation === 'fade') return settle(element.animate({ opacity: [0, 1] }, FADE), done)
  moveBeneath(element, 'none', RECEDED)
  const ignore = (event: Event) => ignoreTap(event) // another page may come in meanwhile
  TAPS.forEach(tap => frame.addEventListener(tap, ignore, true))
  settle(element.animate({ transform: [OUTSIDE, 'none'], boxShadow: [SHADOW, SHADOW] }, SLIDE), () => {
    TAPS.forEach(tap => frame.removeEventListener(tap, ignore, true))
    done()
  })
}

export function pageLeaves(leaving: Element, done: () => void) {
  const element = leaving as HTMLElement
  const { kind, animation } = motion.value
  // It is closed already, and only still visible.
  element.inert = true
  // Of several pages that close together only the uppermost slides out.
  const isBuried = kind === 'close' && element.nextElementSibling
  if (isBuried || animation === 'none' || prefersLessMotion()) return done()
  // The page that replaces it fades in over it, so this one must not fade out.
  const isReplaced = kind === 'swap' && topPage.value?.route.tab === undefined
  if (animation === 'fade') return settle(element.animate({ opacity: [1, isReplaced ? 1 : 0] }, FADE), done)
  // After a swipe both pages go on from where the finger left them.
  const { transform } = element.style
  moveBeneath(element, pageBeneath(element)?.style.transform || RECEDED, 'none')
  settle(element.animate({ transform: [transform || 'none', OUTSIDE], boxShadow: [SHADOW, SHADOW] }, SLIDE), done)
}
