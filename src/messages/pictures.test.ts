import { expect, it } from 'vitest'
import { emojiBox, pictureBox, pictureOf } from './pictures'

it.each([
  [300, 600, 77.5, 155],
  [600, 300, 155, 77.5],
  [5000, 100, 155, 48],
  [10, 10, 48, 48],
  [0, 0, 120, 120],
  [NaN, 5, 120, 120],
])('a picture of %i by %i stands in a box of %f by %f', (width, height, ...box) =>
  expect(Object.values(pictureBox({ width, height }))).toEqual(box),
)

it.each([
  [600, 300, 120, 60],
  [60, 40, 60, 40],
  [0, 40, 120, 120],
])('an emoji of %i by %i in one of %i by %i', (width, height, ...box) =>
  expect(Object.values(emojiBox({ width, height }))).toEqual(box),
)

it('finds the sizes of a picture, however many there are', () => {
  const size = (type: number, sizeType: number, width: number) => ({
    type,
    sizeType,
    width,
    height: width,
    imageUrl: `${sizeType}.jpg`,
  })
  const all = { imageInfoArray: [size(0, 1, 900), size(2, 2, 300), size(1, 3, 90)] }
  expect(pictureOf(all)).toEqual({ original: '1.jpg', bubble: '2.jpg', small: '3.jpg', width: 300, height: 300 })
  expect(pictureOf({ imageInfoArray: [size(0, 1, 900)] })).toMatchObject({
    bubble: '1.jpg',
    small: '1.jpg',
    width: 900,
  })
  expect(pictureOf({})).toMatchObject({ original: '', width: 0 })
})
