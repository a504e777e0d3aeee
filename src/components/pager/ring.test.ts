/*
 * Checks the arithmetic of the card ring with plain numbers, then the same ring through a mounted
 * carousel. The tables call the functions directly; the swipe cases send pointer events to the
 * component and read which index it emits as `input`.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, expect, it } from 'vitest'
import { inRing, offsetOf, placeInRing } from './ring'
import ThreeDCarousel from './three-d-carousel.vue'

enableAutoUnmount(afterEach)

it.each([
  [5, 3, true, 2],
  [-1, 3, true, 2],
  [5, 3, false, 2],
  [-1, 3, false, 0],
  [1, 0, true, 0],
])('finds place %i among %i cards, as a ring: %s', (index, count, loop, place) => {
  expect(inRing(index, { count, loop })).toBe(place)
})

// With four cards the opposite one is 2 steps away on both sides. Only an offset beyond count / 2
// is turned round, so it stays 2, while card 3 becomes 3 - 4 = -1.
it.each([
  ['three cards', 3, 0, [0, 1, -1]],
  ['four, of which one stands opposite', 4, 0, [0, 1, 2, -1]],
  ['two, seen from the first', 2, 0, [0, 1]],
  ['two, seen from the second', 2, 1, [-1, 0]],
])('goes the shorter way round %s', (_, count, current, offsets) => {
  expect(Array.from({ length: count }, (_, index) => offsetOf(index, current, { count, loop: true }))).toEqual(offsets)
})

const ring = { count: 9, loop: true, step: 540, rotateY: 35, scaleStep: 0.12, zStep: 80 }
// At -3 the depth stops at 2.2: z is -2.2 * 80 = -176, and the scale of 0.736 is raised to 0.75.
// The shift, the turn and the zIndex still use all 3 steps.
it.each([
  [0, 'translate3d(0, 0, 0) rotateY(0deg) scale(1)', 1, 1000],
  [1, 'translate3d(540, 0, -80) rotateY(-35deg) scale(0.88)', 0.6, 900],
  [-3, 'translate3d(-1620, 0, -176) rotateY(105deg) scale(0.75)', 0, 700],
])('turns a card away that stands %d steps aside', (position, transform, opacity, zIndex) => {
  const place = placeInRing(position, ring, length => String(length + 0))
  expect(place).toEqual({ transform, opacity, zIndex })
})

const swipe = async (dx: number, dy = 0, props: object = {}) => {
  const view = mount(ThreeDCarousel, { props: { items: [{ id: 1 }, { id: 2 }, { id: 3 }], ...props } })
  const at = (clientX: number, clientY: number) => ({ pointerId: 1, button: 0, clientX, clientY })
  Object.assign(view.element, { setPointerCapture: () => {} })
  await view.trigger('pointerdown', at(200, 200))
  // 13 px aside, so a dy of 14 makes this first move steeper than it is wide.
  await view.trigger('pointermove', at(200 + Math.sign(dx) * 13, 200 + dy))
  await view.trigger('pointermove', at(200 + dx, 200 + dy))
  await view.trigger('pointerup', at(200 + dx, 200 + dy))
  return view.emitted('input')?.flat()
}
// 59 and 60 px lie on either side of the shortest way that switches.
it.each([
  ['to the left: the next one', [-60], [1]],
  ['to the right: the last one', [60], [2]],
  ['to the right, where the ring is open', [60, 0, { loop: false }], [0]],
  ['not far enough', [59], undefined],
  ['upwards', [60, 14], undefined],
  ['while the card is written on', [60, 0, { swipeEnabled: false }], undefined],
] as const)('a swipe %s', async (_, [dx, dy, props], chosen) => expect(await swipe(dx, dy, props)).toEqual(chosen))
