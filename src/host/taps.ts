/**
 * When the finger did what is being handled now, on the clock of `performance.now()`: a busy phone hears of it late, and
 * of the second of two quick taps perhaps much later.
 */
export const tapTime = () => globalThis.event?.timeStamp ?? performance.now()

let touches = 0
let lastTap = -Infinity
let tapBefore = -Infinity
function noteTouch() {
  touches++
  tapBefore = lastTap
  lastTap = performance.now()
}
globalThis.addEventListener?.('pointerdown', noteTouch, { capture: true, passive: true })
// The browser takes the finger for itself: it scrolls, and has tapped nothing.
globalThis.addEventListener?.('pointercancel', () => (lastTap = tapBefore), { capture: true, passive: true })

/** Grows with each finger that comes down: what has the same number belongs to the same tap. */
export const touchNumber = () => touches
/** In ms. */
export const sinceTap = () => performance.now() - lastTap
