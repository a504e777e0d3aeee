/**
 * When the finger did what is being handled now, on the clock of `performance.now()`: a busy phone hears of it late, and
 * of the second of two quick taps perhaps much later.
 */
export const tapTime = () => globalThis.event?.timeStamp ?? performance.now()

let touches = 0
let isHeld = false
let lastTap = -Infinity
const notes = {
  pointerdown() {
    touches++
    isHeld = true
  },
  pointerup() {
    isHeld = false
    lastTap = performance.now()
  },
  /** The browser takes the finger for itself: it scrolls, and has tapped nothing. */
  pointercancel: () => void (isHeld = false),
  /** Going back by a key or a swipe is as good as a tap. */
  popstate: () => void (lastTap = performance.now()),
}
for (const [type, note] of Object.entries(notes)) {
  globalThis.addEventListener?.(type, note, { capture: true, passive: true })
}

/** Grows with each finger that comes down: what has the same number belongs to the same tap. */
export const touchNumber = () => touches
/** In ms; 0 as long as a finger holds something. */
export const sinceTap = () => (isHeld ? 0 : performance.now() - lastTap)
