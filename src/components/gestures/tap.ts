const STEADY = 10
const LONGEST = 500

/** Tells a tap from a drag and from a long hold. Feed it the touch events of an area. */
export function createTapDetector() {
  let began: { x: number; y: number; at: number } | null = null

  return {
    start({ touches, timeStamp }: TouchEvent) {
      const { clientX: x, clientY: y } = touches[0]!
      began = touches.length === 1 ? { x, y, at: timeStamp } : null
    },

    move({ touches }: TouchEvent) {
      const { clientX, clientY } = touches[0]!
      if (began && Math.max(Math.abs(clientX - began.x), Math.abs(clientY - began.y)) > STEADY) began = null
    },

    /** True for a tap. */
    end({ timeStamp }: TouchEvent) {
      const isTap = began !== null && timeStamp - began.at < LONGEST
      began = null
      return isTap
    },

    cancel: () => void (began = null),
  }
}
