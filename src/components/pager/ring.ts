export interface Ring {
  count: number
  /** Its ends meet. */
  loop: boolean
  /** In rpx, from the middle of a card to that of its neighbour. */
  step: number
  /** For each step away from the middle: degrees, a part of the size, rpx. */
  rotateY: number
  scaleStep: number
  zStep: number
}

/** Beyond so many steps from the middle a card can't be seen. */
const FARTHEST = 2.2
const SMALLEST = 0.75

/** The index of a card, when the given one may lie beyond the ends. */
export function inRing(index: number, { count, loop }: Pick<Ring, 'count' | 'loop'>) {
  if (!count) return 0
  return loop ? ((index % count) + count) % count : Math.min(count - 1, Math.max(0, index))
}

/** How many steps a card stands right of the middle, on the shorter way round. */
export function offsetOf(index: number, current: number, { count, loop }: Pick<Ring, 'count' | 'loop'>) {
  const offset = index - current
  if (loop && offset > count / 2) return offset - count
  if (loop && offset < -count / 2) return offset + count
  return offset
}

/** How a card stands that many steps away from the middle; `rpx` makes a length of a number. */
export function placeInRing(position: number, ring: Ring, rpx: (length: number) => string) {
  const distance = Math.abs(position)
  const depth = Math.min(FARTHEST, distance)
  const shift = `translate3d(${rpx(position * ring.step)}, 0, ${rpx(-depth * ring.zStep)})`
  const scale = Math.max(SMALLEST, 1 - depth * ring.scaleStep)
  return {
    transform: `${shift} rotateY(${-position * ring.rotateY}deg) scale(${scale})`,
    zIndex: 1000 - Math.round(distance * 100),
    opacity: distance > FARTHEST ? 0 : distance < 0.01 ? 1 : 0.6,
  }
}
