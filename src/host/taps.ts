/**
 * When the finger did what is being handled now, on the clock of `performance.now()`: a busy phone hears of it late, and
 * of the second of two quick taps perhaps much later.
 */
export const tapTime = () => globalThis.event?.timeStamp ?? performance.now()

let touches = 0
let lastTouch = -Infinity
function noteTouch() {
  touches++
  lastTouch = performance.now()
}
globalThis.addEventListener?.('pointerdown', noteTouch, { capture: true, passive: true })

/** Grows with each finger that comes down: what has the same number belongs to the same tap. */
export const touchNumber = () => touches
/** In ms. */
export const sinceTouch = () => performance.now() - lastTouch
