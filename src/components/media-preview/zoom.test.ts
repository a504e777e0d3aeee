import { expect, it } from 'vitest'
import { zoomed, type View } from './zoom'

const area = { width: 400, height: 800 }
const whole: View = { zoom: 1, left: 0, top: 0 }

/** The spot of a square picture, in shares of its side, that lies under a point of the area. */
function under({ zoom, left, top }: View, { x, y }: { x: number; y: number }) {
  const side = 400 * zoom
  const margin = (length: number) => Math.max(0, (length - side) / 2)
  return [(x + left - margin(400)) / side, (y + top - margin(800)) / side]
}

it.each([
  ['nearer', whole, 2, { x: 100, y: 300 }, { x: 100, y: 300 }],
  ['much nearer, moving along', whole, 3, { x: 100, y: 300 }, { x: 180, y: 420 }],
  ['away again', { zoom: 3, left: 200, top: 150 }, 2.2, { x: 300, y: 500 }, { x: 250, y: 480 }],
])('what lies between the fingers stays there: %s', (_, view, zoom, from, to) => {
  const next = zoomed(view, zoom, area, 1, from, to)
  under(next, to).forEach((share, axis) => expect(share).toBeCloseTo(under(view, from)[axis]!))
})

it('keeps within its bounds', () => {
  expect([0.1, 9].map(zoom => zoomed(whole, zoom, area, 1, { x: 0, y: 0 }).zoom)).toEqual([0.5, 4])
})
