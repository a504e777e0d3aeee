/*
 * Checks the measured width of a character, the estimated width of a text and the cutting of a
 * text to two lines, with the drawing replaced by a mock.
 */
import { expect, it, vi } from 'vitest'
import { useTextMeasureStore } from '@/stores/text-measure'
import { baseCharWidth, firstLines, widestLine } from './estimated-width'

/**
 * `vi.mock` is moved above the imports, so its factory can use this mock only if it is hoisted
 * too.
 */
const drawnWidth = vi.hoisted(() => vi.fn())
vi.mock('@/host/drawing', () => ({ drawnWidth }))

it('measures a character until it is drawn, and then no more', () => {
  // 0 and NaN are not stored, so the third call measures again; the fourth takes 15 from the
  // store.
  drawnWidth.mockReturnValueOnce(0).mockReturnValueOnce(NaN).mockReturnValue(15)
  baseCharWidth()
  baseCharWidth()
  expect(useTextMeasureStore().charWidths).toEqual({})
  expect([baseCharWidth(), baseCharWidth()]).toEqual([15, 15])
  expect(drawnWidth).toHaveBeenCalledTimes(3)
})

// Widths are in full-width characters. The emoji counts as one, although it is two units long in
// the string.
it.each([
  ['', 0],
  ['一二三\n四', 3],
  ['ab 12，', 0.53 * 2 + 0.25 + 0.6 * 2 + 1],
  ['😀', 1],
])('estimates %j by its widest line', (text, width) => expect(widestLine(text)).toBeCloseTo(width))

const row = (count: number) => '字'.repeat(count)
it.each([
  ['that fits', row(22), row(22)],
  ['that leaves no room for the tail', row(23), row(22)],
  ['of more lines', `甲\n乙 \n丙`, '甲\n乙'],
  ['that ends where its lines do', '甲\n乙', '甲\n乙'],
  ['with an emoji at its end', `${row(22)}😀`, row(22)],
])('cuts a text %s after two lines', (_, text, shown) => expect(firstLines(text, 2, 15)).toBe(shown))
