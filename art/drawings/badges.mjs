/** Badges are enamel pins. Each chain has an outline of its own; its three steps are cast in nobler metals and get more rim. */
import { INK, light, mix, shade } from './portrait/shapes.mjs'
import { linear, radial, sparkle, svg } from './svg.mjs'
import { readTable } from './table.mjs'

/** Light and dark side of each metal, and the line that parts its rims. */
const metals = [
  { pale: '#F0BE94', deep: '#A9653C' },
  { pale: '#E9EFF9', deep: '#7C8FB2' },
  { pale: '#FFF0A8', deep: '#E2922A' },
]

const circle = (x, y, r) => `M${x - r} ${y}A${r} ${r} 0 1 1 ${x + r} ${y}A${r} ${r} 0 1 1 ${x - r} ${y}Z`
const petals = (count, reach, r) =>
  Array.from({ length: count }, (_, i) => {
    const a = ((360 / count) * i * Math.PI) / 180
    return circle(+(Math.sin(a) * reach).toFixed(1), +(-Math.cos(a) * reach).toFixed(1), r)
  }).join('')
const dots = (colour, ...places) =>
  places.map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${colour}"/>`).join('')
const stroke = (d, colour, width, more = '') =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`
const filled = (d, colour, more = '') => `<path d="${d}" fill="${colour}" ${more}/>`

/**
 * Within 80 units around 0, 0: the outline, and what is laid into the enamel. `c` is the enamel's colour, `a` the accent,
 * `m` the metal of the step. Flat ones are lowered, so that they stand on a shelf like the others.
 */
const pins = {
  nib: {
    outline: 'M0 84C-14 54 -56 26 -54 -16C-53 -40 -34 -52 -32 -78H32C34 -52 53 -40 54 -16C56 26 14 54 0 84Z',
    inlay: (c, a, m) => filled('M-60 -84H60V-46H-60Z', a) + stroke('M0 80V8', m, 9) + dots(m, [0, -2, 14]),
  },
  planet: {
    lowered: 14,
    outline: `${circle(0, 0, 64)}M-84 40C-96 18 -40 -20 8 -38C54 -54 90 -54 86 -34C82 -8 30 22 -8 36C-46 50 -76 54 -84 40Z`,
    inlay: (c, a) =>
      filled(circle(-18, 24, 26), shade(c, 0.16)) +
      filled(circle(24, -26, 13), shade(c, 0.16)) +
      stroke('M-76 38C-82 22 -34 -12 10 -29C48 -43 80 -45 77 -32C72 -12 28 13 -10 27C-44 40 -70 47 -76 38Z', a, 14),
  },
  shield: {
    outline: 'M0 -80C22 -64 44 -58 70 -58C74 6 50 58 0 82C-50 58 -74 6 -70 -58C-44 -58 -22 -64 0 -80Z',
    inlay: (c, a) =>
      filled('M0 -90V90H-90V-90Z', light(c, 0.26)) +
      filled('M0 -38L12 -10L42 -8L19 11L27 40L0 24L-27 40L-19 11L-42 -8L-12 -10Z', a),
  },
  fan: {
    lowered: 12,
    outline: 'M-88 6C-66 -74 66 -74 88 6L22 46C18 74 -18 74 -22 46Z',
    inlay: (c, a, m) =>
      stroke('M0 62L-62 -22M0 62L-34 -46M0 62V-54M0 62L34 -46M0 62L62 -22', shade(c, 0.2), 6) +
      filled('M-30 40C-20 24 20 24 30 40L22 50C18 80 -18 80 -22 50Z', a) +
      dots(m, [0, 52, 8]),
  },
  bubble: {
    outline:
      'M-44 -70H44C72 -70 84 -52 84 -26V2C84 28 70 44 44 44H10L-30 80C-36 84 -40 82 -40 74V44H-44C-72 44 -84 28 -84 2V-26C-84 -52 -72 -70 -44 -70Z',
    inlay: (c, a) => dots(a, [-34, -24, 11], [34, -24, 11]) + stroke('M-26 4C-12 22 12 22 26 4', a, 12),
  },
  parcel: {
    outline:
      'M-66 -28H-26C-62 -40 -50 -82 -20 -72C-8 -68 -2 -56 0 -46C2 -56 8 -68 20 -72C50 -82 62 -40 26 -28H66C74 -28 76 -24 76 -16V-2H66V62C66 74 62 78 50 78H-50C-62 78 -66 74 -66 62V-2H-76V-16C-76 -24 -74 -28 -66 -28Z',
    inlay: (c, a) =>
      filled('M-90 -2H90V10H-90Z', shade(c, 0.2)) +
      filled('M-15 -30H15V90H-15Z', a) +
      filled('M-90 -90H90V-30H-90Z', a),
  },
  heart: {
    outline: 'M0 80C-84 28 -92 -20 -74 -48C-54 -78 -16 -72 0 -42C16 -72 54 -78 74 -48C92 -20 84 28 0 80Z',
    inlay: (c, a) =>
      filled('M0 44C-40 18 -44 -4 -36 -18C-26 -32 -8 -28 0 -14C8 -28 26 -32 36 -18C44 -4 40 18 0 44Z', a),
  },
  mask: {
    outline: 'M-78 -56C-34 -74 34 -74 78 -56C86 14 48 66 0 80C-48 66 -86 14 -78 -56Z',
    inlay: (c, a) =>
      filled('M0 -90V90H90V-90Z', a) +
      filled(
        'M-56 -18C-46 -38 -24 -36 -14 -16C-26 -8 -44 -8 -56 -18ZM56 -18C46 -38 24 -36 14 -16C26 -8 44 -8 56 -18Z',
        INK,
      ) +
      filled('M-32 18C-12 28 12 28 32 18C28 48 -28 48 -32 18Z', INK),
  },
  owl: {
    outline:
      'M-68 -82C-46 -80 -34 -70 -22 -64C-8 -68 8 -68 22 -64C34 -70 46 -80 68 -82C76 -50 76 -20 76 8C76 54 44 80 0 80C-44 80 -76 54 -76 8C-76 -20 -76 -50 -68 -82Z',
    inlay: (c, a) =>
      filled('M0 96C-50 96 -50 20 0 20C50 20 50 96 0 96Z', light(c, 0.34)) +
      dots('#FFF8E2', [-32, -16, 33], [32, -16, 33]) +
      dots(INK, [-28, -14, 17], [28, -14, 17]) +
      dots('#fff', [-34, -21, 6], [22, -21, 6]) +
      filled('M-12 8H12L0 28Z', a),
  },
  flower: {
    outline: petals(5, 46, 36) + circle(0, 0, 30),
    inlay: (c, a) =>
      Array.from({ length: 5 }, (_, i) =>
        stroke('M0 -26V-56', shade(c, 0.14), 8, `transform="rotate(${i * 72})"`),
      ).join('') + dots(a, [0, 0, 26]),
  },
  knot: {
    outline:
      'M0 -82C14 -82 20 -72 18 -62L36 -44C46 -54 66 -52 70 -38C74 -26 66 -18 56 -16C74 -2 70 8 58 18L18 54C14 58 14 62 14 66V84H-14V66C-14 62 -14 58 -18 54L-58 18C-70 8 -74 -2 -56 -16C-66 -18 -74 -26 -70 -38C-66 -52 -46 -54 -36 -44L-18 -62C-20 -72 -14 -82 0 -82Z',
    inlay: (c, a) =>
      stroke('M0 -40L42 2L0 44L-42 2ZM-21 -19L21 23M21 -19L-21 23', a, 11) + filled('M-20 62H20V96H-20Z', a),
  },
  gourd: {
    outline:
      'M-10 -82H12C12 -70 14 -64 20 -60C46 -50 50 -18 28 0C70 12 78 80 0 80C-78 80 -70 12 -28 0C-50 -18 -46 -50 -18 -60C-12 -64 -10 -72 -10 -82Z',
    inlay: (c, a) =>
      filled('M-40 -90H40V-60H-40Z', shade(c, 0.34)) +
      stroke('M-46 4C-20 14 20 14 46 4', a, 13) +
      stroke('M6 12C12 24 10 36 18 44M6 12C0 26 -2 30 -8 38', a, 7),
  },
  bulb: {
    outline:
      'M0 -82C42 -82 66 -52 64 -20C62 10 34 22 30 44V62C30 76 20 82 0 82C-20 82 -30 76 -30 62V44C-34 22 -62 10 -64 -20C-66 -52 -42 -82 0 -82Z',
    inlay: (c, a, m) =>
      filled('M-60 40H60V96H-60Z', m) +
      stroke('M-30 56H30M-30 70H30', INK, 5, 'opacity=".35"') +
      stroke('M-14 40V10L-26 -10M14 40V10L26 -10M-14 10H14', a, 9),
  },
  gem: {
    outline: 'M-48 -62H48L84 -18L0 80L-84 -18Z',
    inlay: c =>
      filled('M-48 -62L-34 -18L0 -62ZM0 -62L34 -18L48 -62Z', light(c, 0.7)) +
      filled('M-34 -18H34L0 80Z', light(c, 0.36)) +
      filled('M34 -18H90L0 84Z', shade(c, 0.16)) +
      stroke('M-84 -18H84', '#fff', 4, 'opacity=".7"'),
  },
}

function badge({ colour, accent, pin }, step) {
  const { outline, inlay, lowered = 0 } = pins[pin]
  const { pale, deep } = metals[step]
  const ring = (width, paint) =>
    `<path d="${outline}" fill="${paint}" stroke="${paint}" stroke-width="${width}" stroke-linejoin="round"/>`
  // From the outside in: the nobler steps have a second rim, and enamel between the two.
  const widths = step ? [50, 34, 18] : [22]
  const rims = widths.map((width, i) => ring(width, i % 2 ? shade(colour, [0, 0.3, 0.42][step]) : 'url(#metal)'))
  // Gold has a scalloped edge: beads along the outline, which look out from under the rim.
  const beads = (width, paint) =>
    step === 2
      ? `<path d="${outline}" fill="none" stroke="${paint}" stroke-width="${width}" stroke-linecap="round" stroke-dasharray="0 36"/>`
      : ''
  const sparks = `<path d="${sparkle(200, 42, 26)}${sparkle(38, 190, 16)}" fill="#FFF8E2" stroke="#FFB92E" stroke-width="4" stroke-linejoin="round"/>`
  return svg(
    240,
    240,
    `<g filter="url(#cast)"><g transform="translate(120 ${120 + lowered}) scale(${[1.12, 0.97, 0.87][step]})"><g transform="translate(0 6)">${beads(74, shade(deep, 0.4))}${ring(widths[0], shade(deep, 0.4))}</g>${beads(74, 'url(#metal)')}${rims.join('')}<clipPath id="face"><path d="${outline}"/></clipPath><g clip-path="url(#face)"><rect x="-100" y="-100" width="200" height="200" fill="url(#enamel)"/>${inlay(colour, accent, pale)}<path d="M-100 -100H100V-60C40 -60 -40 -20 -60 60H-100Z" fill="#fff" opacity=".2"/></g></g></g>${step === 2 ? sparks : ''}`,
    linear('metal', 55, pale, mix(pale, deep, 0.45), deep, mix(pale, deep, 0.3), deep) +
      radial('enamel', [light(colour, 0.34), 1], [colour, 1], [shade(colour, 0.2), 1]) +
      '<filter id="cast" filterUnits="userSpaceOnUse" x="0" y="0" width="240" height="240"><feGaussianBlur in="SourceAlpha" stdDeviation="3"/><feSpecularLighting surfaceScale="4" specularConstant=".7" specularExponent="42" lighting-color="#FFF8E2"><feDistantLight azimuth="230" elevation="42"/></feSpecularLighting><feComposite in2="SourceAlpha" operator="in" result="rim"/><feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="rim"/></feMerge></filter>',
  )
}

export const content = Object.fromEntries(
  readTable('badges').flatMap(row =>
    metals.map((_, step) => [`badges/${row.key}-${step + 1}.png`, () => badge(row, step)]),
  ),
)
