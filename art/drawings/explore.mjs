/** The ways out of the explore tab: who waits behind each of them. Their words stand beside them, on the left. */
import { mascot, mascotDefs, poses } from './mascot.mjs'
import { airs, figure } from './moments.mjs'
import { ground, groundDefs } from './portrait/grounds.mjs'
import { beginPortrait, shade } from './portrait/shapes.mjs'
import { emoji, linear, svg } from './svg.mjs'

const guide = (pose, x, y, size) =>
  `<g transform="translate(${x} ${y}) scale(${size / 400})">${mascot(poses[pose])}</g>`

/** Width, height, world, colour, what is in the air, and who stands there. */
const entries = {
  mj: [
    336,
    336,
    'wonderland',
    '#7468C8',
    'stars',
    () => emoji('🌙', 250, 22, 58) + figure('dormouse/sleepy@196:226', 0, 342),
  ],
  ranklist: [
    336,
    160,
    'olympus',
    '#D98A30',
    'notes',
    () => figure('apollo/laugh@232:148', 0, 166) + emoji('🏆', 262, 78, 66, 'transform="rotate(8 295 111)"'),
  ],
  kuolie: [160, 160, 'folk-tales', '#F0705C', 'hearts', () => guide('hello', 74, 76, 82)],
  hotgroup: [
    160,
    160,
    'journey-to-the-west',
    '#3F9C8A',
    '',
    () => figure('zhu-bajie/laugh@82:84', 0, 164) + figure('shi-xiangyun/laugh@122:82', 1, 166),
  ],
}

function entry([width, height, planet, colour, air, who], isDark) {
  beginPortrait()
  const tone = isDark ? shade(colour, 0.28) : colour
  const scale = Math.max(width / 900, height / 900)
  return svg(
    width,
    height,
    `<g transform="translate(${width * 0.62} ${-height * 0.1}) scale(${scale * 1.3})">${ground({ planet, ground: tone })}</g>` +
      (air && `<g transform="scale(${height / 720})">${airs[air](width)}</g>`) +
      `<rect width="${width}" height="${height}" fill="url(#calm)"/>` +
      who(),
    groundDefs(tone) +
      mascotDefs +
      linear('calm', 25, [shade(tone, 0.12), 1], [shade(tone, 0.1), 0.7, 0.45], [tone, 0, 0.9]),
  )
}

export const pictures = Object.fromEntries(
  Object.entries(entries).flatMap(([name, drawing]) => [
    [`kuolie/entry_${name}.webp`, () => entry(drawing, false)],
    [`kuolie/entry_${name}_dark.webp`, () => entry(drawing, true)],
  ]),
)
