/** Frames around an avatar: a ring, and ornaments placed around it by their angle. */
import { ornament } from './ornaments.mjs'
import { beginPortrait, ellipse, light, shade } from './portrait/shapes.mjs'
import { linear, svg } from './svg.mjs'
import { readTable } from './table.mjs'

/** A frame is 1.8 times as wide as the avatar in its middle, so a ring of 216 units has a radius of 60. */
const MIDDLE = 108
const AVATAR = 60

const circle = (r, colour, width, more = '') =>
  `<circle cx="${MIDDLE}" cy="${MIDDLE}" r="${r}" fill="none" stroke="${colour}" stroke-width="${width}" ${more}/>`

const around = (count, r, draw) =>
  Array.from({ length: count }, (_, i) => {
    const a = (i / count) * 2 * Math.PI
    const [x, y] = [MIDDLE + Math.sin(a) * r, MIDDLE - Math.cos(a) * r].map(v => v.toFixed(1))
    return draw(x, y, (i * 360) / count, i)
  }).join('')

const rings = {
  band: (pale, deep) => circle(66.5, 'url(#band)', 13) + circle(73.5, deep, 2) + circle(AVATAR, light(pale, 0.6), 1.8),
  double: (pale, deep) => circle(63, 'url(#band)', 7) + circle(71, deep, 3) + circle(AVATAR, light(pale, 0.6), 1.6),
  rope: (pale, deep) =>
    circle(65, shade(deep, 0.1), 11) + circle(64.6, pale, 9) + circle(64.6, deep, 9, 'stroke-dasharray="3 6"'),
  pearls: (pale, deep) =>
    circle(64, 'url(#band)', 7) +
    around(32, 70, (x, y) => ellipse(x, y, 5.2, 5.2, shade(deep, 0.1)) + ellipse(x - 0.5, y - 0.7, 4.2, 4.2, pale)) +
    circle(AVATAR, deep, 1.4),
  lace: (pale, deep) =>
    around(
      26,
      70,
      (x, y) => ellipse(x, y, 8.8, 8.8, deep) + ellipse(x, y, 7.2, 7.2, pale) + ellipse(x, y, 2.4, 2.4, deep),
    ) +
    circle(64, 'url(#band)', 8) +
    circle(AVATAR, light(pale, 0.6), 1.6),
  leaves: (pale, deep) =>
    circle(64, deep, 4) +
    around(
      30,
      67,
      (x, y, turn, i) =>
        `<ellipse cx="${x}" cy="${y}" rx="3.6" ry="9" transform="rotate(${turn + (i % 2 ? 62 : 118)} ${x} ${y})" fill="${i % 3 ? pale : deep}"/>`,
    ),
  spikes: (pale, deep) =>
    around(
      36,
      73,
      (x, y, turn) => `<path transform="translate(${x} ${y}) rotate(${turn})" d="M-5 5L0 -9L5 5Z" fill="${deep}"/>`,
    ) +
    circle(65, 'url(#band)', 11) +
    circle(AVATAR, light(pale, 0.6), 1.6),
  gear: (pale, deep) =>
    around(
      18,
      73,
      (x, y, turn) =>
        `<rect x="-5" y="-5" width="10" height="10" rx="2" transform="translate(${x} ${y}) rotate(${turn})" fill="${deep}"/>`,
    ) +
    circle(65, 'url(#band)', 11) +
    circle(65, shade(deep, 0.2), 1.6, 'stroke-dasharray="2 8"'),
  neon: (pale, deep) =>
    circle(66, deep, 14, 'opacity=".35"') +
    circle(65, deep, 8) +
    circle(65, light(pale, 0.4), 3) +
    circle(73, pale, 1.6, 'stroke-dasharray="26 14"'),
  wood: (pale, deep) =>
    circle(65, deep, 12) +
    circle(64.4, pale, 9) +
    circle(66, shade(deep, 0.1), 1.5, 'stroke-dasharray="30 9"') +
    circle(62, shade(deep, 0.1), 1.2, 'stroke-dasharray="18 14"'),
}

/** "flower@215:40:#F28ABF" is a flower at 215 degrees clockwise from the top, 40 units large; "!" turns it upside down. */
function placed(text) {
  const [place, size, ...colours] = text.split(':')
  const [kind, angle] = place.split('@')
  const [degrees, away = 68] = angle.split('+').map(Number)
  const a = (degrees * Math.PI) / 180
  const upright = [
    'wing',
    'cloud',
    'lantern',
    'bow',
    'cat',
    'rabbit',
    'bear',
    'frog',
    'chick',
    'crown',
    'pumpkin',
    'cup',
    'cake',
    'ghost',
    'ship',
    'book',
    'mask',
    'gift',
    'fish',
    'tree',
    'planet',
    'bubble',
    'drum',
    'panda',
  ].includes(kind)
  const turn = upright || Math.abs(degrees - 180) < 40 ? 0 : degrees > 180 ? degrees - 360 : degrees
  return ornament(
    kind,
    (MIDDLE + Math.sin(a) * away).toFixed(1),
    (MIDDLE - Math.cos(a) * away).toFixed(1),
    Number(size),
    {
      turn,
      colours,
      isMirrored: kind === 'wing' && degrees > 180,
    },
  )
}

function frame({ ring, pale, deep, ornaments: things }) {
  beginPortrait()
  return svg(
    216,
    216,
    rings[ring](pale, deep) + things.split(' ').map(placed).join(''),
    linear('band', 45, pale, deep, pale),
  )
}

export const content = Object.fromEntries(readTable('frames').map(row => [`frames/${row.key}.png`, () => frame(row)]))
