interface Size {
  width: number
  height: number
}

const centred = (outer: Size, { width, height }: Size) => ({
  left: (outer.width - width) / 2,
  top: (outer.height - height) / 2,
  width,
  height,
})

/** The cropper puts a frame aside that is wider than its picture, be it by the last digit of a fraction. */
const SLACK = 1.0001

/** The largest frame of the wanted ratio that leaves a margin, and the picture just large enough to fill it. */
export function coveringFrame(area: Size, picture: Size, wanted: Size, margin: number) {
  const scale = Math.min((area.width - 2 * margin) / wanted.width, (area.height - 2 * margin) / wanted.height)
  const frame = { width: wanted.width * scale, height: wanted.height * scale }
  const zoom = SLACK * Math.max(frame.width / picture.width, frame.height / picture.height)
  const filling = { width: picture.width * zoom, height: picture.height * zoom }
  return { frame: centred(area, frame), canvas: centred(area, filling) }
}
