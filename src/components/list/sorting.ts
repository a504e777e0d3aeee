/** In px: so near to an edge the list scrolls under a held row. */
const EDGE = 100
/** In px a step, at the edge itself. */
const FASTEST = 10

/** Where a row lands that is held so far from its place, all rows being of one height. */
export const targetOf = (from: number, offset: number, rowHeight: number, count: number) =>
  rowHeight ? Math.min(count - 1, Math.max(0, from + Math.round(offset / rowHeight))) : from

export function moved<Item>(list: readonly Item[], from: number, to: number) {
  const rest = list.filter((_, index) => index !== from)
  return [...rest.slice(0, to), list[from]!, ...rest.slice(to)]
}

/** How far the content moves down in a step while a row is held there; negative towards the end of the list. */
export function edgeSpeed(y: number, { top, bottom }: { top: number; bottom: number }) {
  const speed = (distance: number) => (distance > 0 && distance < EDGE ? FASTEST * (1 - distance / EDGE) : 0)
  return speed(y - top) || -speed(bottom - y) || 0
}
