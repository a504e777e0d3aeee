/** Where a row of panels stands. Lengths are in px. */
export interface Row {
  index: number
  count: number
  /** Of one panel. */
  width: number
}

const DECIDES = 5
const STEEPNESS = 1.5
const RESISTANCE = 0.3
/** px per ms: so fast a finger means the next panel, however short its way. */
const FLICK = 0.4
const SHORTEST_FLICK = 12

/** Undefined until the finger has made up its mind. */
export function directionOf(dx: number, dy: number) {
  const [across, along] = [Math.abs(dx), Math.abs(dy)]
  if (Math.max(across, along) <= DECIDES) return undefined
  if (across > STEEPNESS * along) return 'horizontal'
  return along > STEEPNESS * across ? 'vertical' : undefined
}

/** How far the row follows a finger that has gone `dx`: it resists at its ends. */
export function followed(dx: number, { index, count, width }: Row) {
  const isAtEnd = dx > 0 ? index === 0 : index === count - 1
  return isAtEnd ? Math.sign(dx) * RESISTANCE * Math.min(Math.abs(dx), width) : dx
}

/** The panel that a release leads to. The speed is that of the finger in px per ms. */
export function releasedOn(offset: number, speed: number, { index, count }: Row, threshold: number) {
  const isFlick = Math.abs(speed) > FLICK && Math.abs(offset) > SHORTEST_FLICK && speed * offset > 0
  if (!isFlick && Math.abs(offset) <= threshold) return index
  const target = index - Math.sign(offset)
  return target < 0 || target >= count ? index : target
}
