interface Point {
  x: number
  y: number
}

interface Area {
  width: number
  height: number
}

/** A picture as wide as the area at zoom 1, and how far it is scrolled. */
export interface View {
  zoom: number
  left: number
  top: number
}

export const SMALLEST = 0.5
export const LARGEST = 4

/** The picture stands in the middle while it is smaller than the area. */
const margin = (area: number, length: number) => Math.max(0, (area - length) / 2)

export const distance = (one: Point, other: Point) => Math.hypot(one.x - other.x, one.y - other.y)
export const middle = (one: Point, other: Point) => ({ x: (one.x + other.x) / 2, y: (one.y + other.y) / 2 })

/**
 * Zooms so that what lay under `from` comes to lie under `to`: points in the area. `ratio` is the picture's height by
 * its width.
 */
export function zoomed(view: View, zoom: number, area: Area, ratio: number, from: Point, to = from): View {
  const next = Math.min(LARGEST, Math.max(SMALLEST, zoom))
  const scrolled = (position: number, length: number, area: number, from: number, to: number) => {
    const share = (position + from - margin(area, length * view.zoom)) / (length * view.zoom)
    return margin(area, length * next) + share * length * next - to
  }
  return {
    zoom: next,
    left: scrolled(view.left, area.width, area.width, from.x, to.x),
    top: scrolled(view.top, area.width * ratio, area.height, from.y, to.y),
  }
}
