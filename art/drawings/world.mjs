/** The seeded world: portraits of its characters, its planets, and what the characters wear. */
import { palette as p } from './palette.mjs'
import { portrait, readLook } from './portrait/index.mjs'
import { inMood } from './portrait/moods.mjs'
import { emoji, linear, radial, softShadow, sparkle, svg } from './svg.mjs'
import { readTable } from './table.mjs'

/**
 * Rows are keyed by their name, which later becomes the file name of the picture.
 */
const planets = Object.fromEntries(readTable('planets').map(planet => [planet.name, planet]))

function planet({ light, deep, charm }) {
  const body = `<circle cx="96" cy="96" r="62" fill="url(#ball)" filter="url(#shade)"/>`
  // Both halves join the same two points, and the sweep flag picks the arc: 1 passes above the
  // middle, 0 below it.
  const ring = half =>
    `<path d="M14 122A86 26 -18 0 ${half} 178 70" fill="none" stroke="url(#ring)" stroke-width="9" stroke-linecap="round"/>`
  const stars = `<path d="${sparkle(34, 40, 11)}${sparkle(164, 148, 8)}" fill="${p.glow}"/>`
  const defs =
    radial('ball', ['#FFFFFF', 1, 0], [light, 1, 0.45], [deep, 1, 1]) +
    linear('ring', 0, [deep, 0.35], ['#FFFFFF', 1], [deep, 0.6]) +
    softShadow('shade', 6, 8, deep, 0.4)
  // The order is that of painting: the upper arc lies under the ball, the lower one over ball and
  // charm, so the ring seems to run round the planet.
  return svg(192, 192, ring(1) + body + emoji(charm, 58, 56, 76) + ring(0) + stars, defs)
}

/** A frame is 1.8 times as wide as the avatar in its middle, so the ring of 216 units has a radius of 60. */
function frame({ colours: [light, deep], charms }) {
  const ring = (radius, width, colour) =>
    `<circle cx="108" cy="108" r="${radius}" fill="none" stroke="${colour}" stroke-width="${width}"/>`
  const around = charms.map(([charm, angle, size]) => {
    const radians = (angle * Math.PI) / 180
    // Angles run clockwise from the right, since y grows downwards. For 215 degrees and size 40, x
    // is 108 - 54.9 - 20 = 33.1 and y is 108 - 38.4 - 20 = 49.6, which is up on the left.
    const [x, y] = [Math.cos, Math.sin].map(turn => 108 + turn(radians) * 67 - size / 2)
    return emoji(charm, x, y, size)
  })
  // The band covers the radii from 59.5 to 68.5, so the thin lines sit on its edges. The charms
  // come last and lie over the rings.
  return svg(
    216,
    216,
    ring(64, 9, 'url(#band)') + ring(69, 1.5, deep) + ring(59.5, 1.5, '#FFFFFF') + around.join(''),
    linear('band', 45, light, deep, light),
  )
}

const frames = {
  'peach-blossom': {
    colours: ['#FFD9EA', '#F28ABF'],
    charms: [
      ['🌸', 215, 40],
      ['🌸', 245, 26],
      ['🌸', 40, 32],
    ],
  },
  'auspicious-cloud': {
    colours: ['#FFE9B8', '#F0A93B'],
    charms: [
      ['☁️', 150, 40],
      ['☁️', 30, 46],
      ['✨', 290, 28],
    ],
  },
  'night-sky': {
    colours: ['#C3AEFF', '#5A4AA8'],
    charms: [
      ['🌙', 225, 38],
      ['⭐', 20, 26],
      ['✨', 50, 30],
    ],
  },
  'bamboo-shade': {
    colours: ['#CDF0E2', '#3FA37C'],
    charms: [
      ['🎋', 205, 46],
      ['🍃', 35, 36],
      ['🍃', 70, 24],
    ],
  },
}

/**
 * Gives functions rather than pictures, so nothing is drawn until an entry is called.
 */
const each = (folder, records, draw) =>
  Object.fromEntries(Object.entries(records).map(([name, record]) => [`${folder}/${name}.png`, () => draw(record)]))

/** Each character as it is mostly seen, and in two other moods. */
const portraits = readTable('portraits').map(readLook)

/**
 * The usual portrait has no number and the moods count on from 2, so the first mood of a look ends
 * in "-2.webp".
 */
export const content = {
  ...Object.fromEntries(
    portraits.flatMap(look => [
      [`portraits/${look.name}.webp`, () => portrait(look)],
      ...look.moods.map((mood, i) => [`portraits/${look.name}-${i + 2}.webp`, () => portrait(inMood(look, mood, i))]),
    ]),
  ),
  ...each('planets', planets, planet),
  ...each('frames', frames, frame),
}
