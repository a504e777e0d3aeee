/*
 * Tries pictures from 50 to 449 wide. The frame comes out 342 wide and about 250 high, so the
 * width decides the zoom each time, and the strict comparison holds only through SLACK.
 */
import { expect, it } from 'vitest'
import { coveringFrame } from './covering-frame'

it('has a picture that fills the frame whatever its size, and both in the middle', () => {
  const area = { width: 390, height: 655 }
  for (let width = 50; width < 450; width++) {
    const { frame, canvas } = coveringFrame(area, { width, height: 333 }, { width: 375, height: 274 }, 24)
    const isFilled = canvas.width > frame.width && canvas.height > frame.height
    const isCentred = Math.abs(canvas.left + canvas.width / 2 - frame.left - frame.width / 2) < 0.01
    expect({ width, isFilled, isCentred }).toEqual({ width, isFilled: true, isCentred: true })
  }
})
