/** In px: a finger that goes farther drags. */
const STEADY = 10
/** In ms: a finger that stays longer holds. */
const SHORT = 500

/** Tells a tap from a drag and from a long hold, for what hears the touches of a whole area itself. */
export function createTapDetector() {
  let start: { time: number; x: number; y: number } | undefined
  const placeOf = ({ touches, changedTouches }: TouchEvent) => {
    const { clientX: x, clientY: y } = touches[0] ?? changedTouches[0]!
    return { x, y }
  }

  function move(event: TouchEvent) {
    if (!start) return
    const { x, y } = placeOf(event)
    if (Math.max(Math.abs(x - start.x), Math.abs(y - start.y)) > STEADY) start = undefined
  }

  return {
    start: (event: TouchEvent) => void (start = { time: Date.now(), ...placeOf(event) }),
    move,
    /** Answers whether it was a tap. */
    end(event: TouchEvent) {
      move(event)
      const isTap = start !== undefined && Date.now() - start.time < SHORT
      start = undefined
      return isTap
    },
    cancel: () => void (start = undefined),
  }
}
