import { expect, it } from 'vitest'
import { place, type Placement } from './placement'

const bubble = { width: 100, height: 50 }
const anchorAt = (top: number, height = 40) => ({ top, bottom: top + height, width: 60, height })
const WINDOW = 800

it.each<[Placement, number, object]>([
  ['top', 600, { side: 'top', bubble: { bottom: 48, left: -20 }, arrow: { left: 44 } }],
  ['top-start', 600, { side: 'top', bubble: { bottom: 48, left: 0 }, arrow: { left: 8 } }],
  ['top-end', 600, { side: 'top', bubble: { bottom: 48, right: 0 }, arrow: { right: 8 } }],
  ['top-end', 50, { side: 'bottom', bubble: { top: 48, right: 0 }, arrow: { right: 8 } }],
  ['top', 300, { side: 'bottom', bubble: { top: 48, left: -20 }, arrow: { left: 44 } }],
  ['bottom', 600, { side: 'bottom', bubble: { top: 48, left: -20 }, arrow: { left: 44 } }],
  ['bottom', 690, { side: 'top', bubble: { bottom: 48, left: -20 }, arrow: { left: 44 } }],
  ['left', 5, { side: 'left', bubble: { right: 68, top: -5 }, arrow: { top: 19 } }],
  ['right-end', 5, { side: 'right', bubble: { left: 68, bottom: 0 }, arrow: { bottom: 8 } }],
])('%s of an anchor at %i', (placement, top, placed) =>
  expect(place(placement, anchorAt(top), bubble, WINDOW)).toEqual(placed),
)

it('stays in the part of the window that shows its anchor', () => {
  const area = { top: 80, bottom: 400 }
  expect(place('top', anchorAt(350), bubble, WINDOW, area).side).toBe('top')
  expect(place('bottom', anchorAt(350), bubble, WINDOW, area).side).toBe('top')
  expect(place('top', anchorAt(60, 360), bubble, WINDOW, area).bubble).toEqual({ top: 155 })
})

it('lies in the middle of the window over an anchor that fills it', () => {
  expect(place('top', anchorAt(-100, 1000), bubble, WINDOW)).toEqual({ side: 'bottom', bubble: { top: 475 } })
  expect(place('top', anchorAt(100, 690), bubble, WINDOW).bubble).toEqual({ top: 275 })
})
