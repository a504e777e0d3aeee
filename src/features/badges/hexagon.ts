type Point = [x: number, y: number]

/** Its corners in a square of 100, the point at the top. */
const CORNERS: Point[] = [
  [50, 0],
  [94, 25],
  [94, 75],
  [50, 100],
  [6, 75],
  [6, 25],
]
/** So far from each corner its curve begins. */
const CURVE = 7

function towards([x, y]: Point, [toX, toY]: Point) {
  const part = CURVE / Math.hypot(toX - x, toY - y)
  return `${(x + (toX - x) * part).toFixed(1)} ${(y + (toY - y) * part).toFixed(1)}`
}

/** A hexagon with round corners, as the path of an SVG of 100 by 100. */
export const HEXAGON = `M${CORNERS.map((corner, index) => {
  const [before, after] = [CORNERS.at(index - 1)!, CORNERS[(index + 1) % CORNERS.length]!]
  return `${towards(corner, before)}Q${corner.join(' ')} ${towards(corner, after)}`
}).join('L')}Z`
