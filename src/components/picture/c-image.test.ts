/*
 * Follows the class of a picture from waiting to fading when it loads late, and checks that a
 * second mount of the same address is plain from the start, before its own load event.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import CImage from './c-image.vue'

const LATE = 100

it('shows no half-loaded picture, fades it in once, and has it at once when a list draws it again', async () => {
  // Only the `performance` clock is faked, so that the test decides how late a load seems.
  vi.useFakeTimers({ toFake: ['performance'] })
  const draw = () => mount(CImage, { props: { src: '/static/common/lock.png' } })
  const classes = (picture: ReturnType<typeof draw>) =>
    picture.classes().filter(name => /waiting|plain|fading/.test(name))
  const late = draw()
  expect(classes(late)).toEqual(['c-image--waiting'])
  vi.advanceTimersByTime(LATE)
  await late.trigger('load')
  expect(classes(late)).toEqual(['c-image--fading'])

  const again = draw()
  expect(classes(again)).toEqual(['c-image--plain'])
  vi.advanceTimersByTime(LATE)
  await again.trigger('load')
  expect(classes(again)).toEqual(['c-image--plain'])
  vi.useRealTimers()
})
