/** What tells a card's quality: the metal and the enamel of its border, what is set into it, and the foil on its ground. */
import { ball, ellipse, fill, GOLD, light, line, mix, shade, solid } from './portrait/shapes.mjs'
import { around, repeat } from './card-parts.mjs'
import { linear, sparkle, svg } from './svg.mjs'

export const [WIDTH, HEIGHT] = [570, 760]

/** Light, middle and dark of the metal, the enamel in it, and how dear it looks, from 0 on. */
export const qualities = {
  N: { metal: ['#F4F6FA', '#C3CAD6', '#8C95A6'], enamel: '#AEB7C6', worth: 0 },
  R: { metal: ['#FFE3C8', '#D89A6C', '#94583A'], enamel: '#3FA67C', worth: 1 },
  SR: { metal: ['#FFFFFF', '#B9CCE8', '#6F86B0'], enamel: '#2F7BE0', worth: 2 },
  SSR: { metal: ['#FFF3C2', '#EFC25A', '#A66A24'], enamel: '#7A45D6', worth: 3 },
  SP: { metal: ['#FFF0E4', '#F7B49A', '#B85C5C'], enamel: '#E83F86', worth: 4 },
  UR: { metal: ['#FFFBD8', '#FFC93C', '#B56A10'], enamel: '#B3202E', worth: 5 },
}

export const frameDefs = ({ metal: [pale, middle, deep] }) =>
  linear('metal', 52, pale, middle, deep, pale, middle, deep, pale, middle) +
  linear('gilt', 60, '#FFF8D0', '#FFD45C', '#D98A20', '#FFE48A') +
  linear(
    'rainbow',
    35,
    ['#FF9AD5', 0.9],
    ['#FFE58A', 0.9],
    ['#8AF5D0', 0.9],
    ['#8AB8FF', 0.9],
    ['#D59AFF', 0.9],
    ['#FFB08A', 0.9],
    ['#FFF08A', 0.9],
    ['#8AE0FF', 0.9],
  )

const rim = (inset, width, paint) =>
  `<rect x="${inset}" y="${inset}" width="${WIDTH - 2 * inset}" height="${HEIGHT - 2 * inset}" rx="${Math.max(12, 46 - inset)}" fill="none" stroke="${paint}" stroke-width="${width}"/>`

const inCorners = drawing =>
  [
    [1, 1],
    [-1, 1],
    [1, -1],
    [-1, -1],
  ]
    .map(
      ([x, y]) =>
        `<g transform="translate(${x > 0 ? 0 : WIDTH} ${y > 0 ? 0 : HEIGHT}) scale(${x} ${y})">${drawing}</g>`,
    )
    .join('')

/** A scroll in a corner, as large as the card is dear. */
function scroll({ metal: [, , deep], enamel, worth }) {
  const plate =
    'M8 46C8 20 20 8 46 8H150C126 16 112 24 100 40C92 52 78 56 64 52C62 60 60 62 52 64C56 78 52 92 40 100C24 112 16 126 8 150Z'
  const curls = 'M64 52C74 74 100 76 108 62C114 50 100 42 94 50M52 64C74 74 76 100 62 108C50 114 42 100 50 94'
  const sprays = 'M108 62C134 62 150 40 188 30C170 24 150 24 132 28M62 108C62 134 40 150 30 188C24 170 24 150 28 132'
  const size = [0, 0.56, 0.68, 0.78, 0.86, 0.96][worth]
  return `<g transform="scale(${size})">${worth > 2 ? line(sprays, deep, 11) + line(sprays, 'url(#metal)', 7) : ''}${worth > 1 ? line(curls, deep, 11) + line(curls, 'url(#metal)', 7) : ''}${fill(plate, deep, 'transform="translate(2 3)"')}${fill(plate, 'url(#metal)')}${line('M18 104C24 84 34 78 46 70C52 58 58 52 70 46C78 34 84 24 104 18', deep, 3, 'opacity=".7"')}${worth > 1 ? `${ball(38, 38, 15, enamel)}` : ''}</g>`
}

/** What crowns the upper edge. */
function crest({ metal: [pale, , deep], enamel, worth }) {
  if (worth < 3) return ''
  const wing =
    'M16 16C60 -16 120 -10 164 14C136 14 128 20 140 26C116 24 104 30 112 38C88 32 70 36 60 44C42 46 26 38 16 30Z'
  const wings = [1, -1].map(
    side =>
      `<g transform="scale(${side} 1)">${fill(wing, deep, 'transform="translate(1 4)"')}${fill(wing, 'url(#metal)')}${line('M36 22C70 6 100 6 126 12M40 32C62 22 80 22 100 26', deep, 3, 'opacity=".6"')}</g>`,
  )
  const gem = solid(
    'M-20 4L0 -10L20 4L14 34L0 48L-14 34Z',
    enamel,
    fill('M-20 4L0 -10V14Z', light(enamel, 0.6)) + fill('M-12 12L0 16V44Z', light(enamel, 0.25)),
    { by: 4 },
  )
  const setting =
    line('M-20 4L0 -10L20 4L14 34L0 48L-14 34Z', deep, 13) + line('M-20 4L0 -10L20 4L14 34L0 48L-14 34Z', pale, 7)
  const crown = worth > 4 ? solid('M-46 2L-54 -8L-30 -6L0 -14L30 -6L54 -8L46 2L38 24H-38Z', GOLD, '', { by: 4 }) : ''
  return `<g transform="translate(${WIDTH / 2} 12) scale(${worth === 3 ? 0.8 : 1})">${worth > 3 ? wings.join('') : ''}${crown}${setting}${gem}</g>`
}

export function border(quality) {
  const { metal, enamel, worth } = quality
  const [pale, , deep] = metal
  const band = [7, 9, 11, 13, 14, 16][worth]
  const inner = 8 + band + 8
  return [
    worth > 0 ? rim(inner + 1, 5, shade(enamel, 0.5)) + rim(inner, 3, 'url(#metal)') : '',
    rim(band + 5, 13, shade(enamel, 0.25)),
    worth > 0 ? rim(band + 5, 5, light(enamel, 0.3)) : '',
    rim(band / 2 + 1, band + 2, deep),
    rim(band / 2, band, 'url(#metal)'),
    rim(2, 2.5, pale),
    worth > 0 ? inCorners(scroll(quality)) : '',
    crest(quality),
  ].join('')
}

/** Foil around the middle: rays, then rings, then a rainbow over all, and glitter. */
export function foil({ worth, metal: [pale] }, stars, x, y) {
  const rich = worth + stars * 0.8
  if (rich < 1) return ''
  const count = 12 + Math.round(rich) * 4
  const rays = around(
    count,
    1,
    (_, __, i) =>
      `<path transform="translate(${x} ${y}) rotate(${((360 / count) * i).toFixed(1)})" d="M0 -60L${i % 2 ? -16 : -28} -560H${i % 2 ? 16 : 28}Z"/>`,
  )
  const rings =
    rich < 3
      ? ''
      : [212, 236]
          .map(
            (r, i) =>
              `<circle cx="${x}" cy="${y}" r="${r}" fill="none" stroke="${pale}" stroke-width="${i ? 2.5 : 6}" opacity=".8" ${i ? '' : 'stroke-dasharray="2 13" stroke-linecap="round"'}/>`,
          )
          .join('')
  const beads = rich < 5 ? '' : around(12, 236, (dx, dy) => fill(sparkle(x + dx, y + dy, 15), pale))
  const glitter = repeat(Math.round(rich * 7), i => {
    const [gx, gy] = [30 + ((i * 197 + 61) % 510), 30 + ((i * 331 + 97) % 700)]
    return fill(sparkle(gx, gy, 5 + ((i * 7) % 11)), i % 3 ? '#FFFFFF' : pale, `opacity="${0.55 + (i % 4) * 0.15}"`)
  })
  return `<g fill="${rich > 2.5 ? 'url(#rainbow)' : pale}" opacity="${Math.min(0.5, 0.16 + rich * 0.06).toFixed(2)}" style="mix-blend-mode:${rich > 2.5 ? 'soft-light' : 'screen'}">${rays}</g>${rich > 4 ? `<rect width="${WIDTH}" height="${HEIGHT}" fill="url(#rainbow)" opacity="${Math.min(0.3, rich * 0.05).toFixed(2)}" style="mix-blend-mode:soft-light"/>` : ''}${rings}${beads}${glitter}`
}

const cloudlet = (x, y, size, side = 1) =>
  `<g transform="translate(${x} ${y}) scale(${size * side} ${size})">${fill('M-96 40C-130 40 -126 -4 -92 -2C-90 -44 -30 -52 -18 -14C4 -40 52 -26 44 6C70 0 84 30 62 40Z', '#8A4A08', 'transform="translate(0 5)"')}${fill('M-96 40C-130 40 -126 -4 -92 -2C-90 -44 -30 -52 -18 -14C4 -40 52 -26 44 6C70 0 84 30 62 40Z', 'url(#gilt)')}${line('M-70 22C-72 -2 -44 -4 -42 12C-42 22 -56 20 -54 12M4 24C2 2 28 2 28 16', '#B56A10', 5)}</g>`

const drop = (x, length, colour) =>
  line(`M${x} 0V${length}`, '#FFE9A6', 3) +
  repeat(Math.floor(length / 22), i => ball(x, 18 + i * 22, 5, '#FFF3C2')) +
  solid(
    `M${x - 14} ${length}H${x + 14}C${x + 28} ${length + 12} ${x + 28} ${length + 26} ${x + 14} ${length + 38}H${x - 14}C${x - 28} ${length + 26} ${x - 28} ${length + 12} ${x - 14} ${length}Z`,
    colour,
    line(`M${x} ${length}V${length + 38}`, light(colour, 0.5), 5),
    { by: 4 },
  ) +
  line(`M${x - 14} ${length}H${x + 14}M${x - 14} ${length + 38}H${x + 14}M${x} ${length + 42}V${length + 62}`, GOLD, 5)

/** What the stars of a bond add to its ground, each to those before: petals, lanterns, clouds, a second wreath, stars, a lattice. */
export function splendour(stars, x, y) {
  const petals = (count, r, size, opacity) =>
    `<g opacity="${opacity}">${repeat(count, i => `<g transform="translate(${x} ${y}) rotate(${(360 / count) * i}) translate(0 ${-r}) scale(${size})">${fill('M0 40C-44 16 -40 -34 0 -62C40 -34 44 16 0 40Z', 'url(#gilt)')}${line('M0 28C-24 10 -24 -18 0 -40C24 -18 24 10 0 28Z', '#FFFBE6', 5)}</g>`)}</g>`
  const lattice = repeat(11, i =>
    line(`M${-200 + i * 70} 0L${560 + i * 70} 760M${-200 + i * 70} 760L${560 + i * 70} 0`, '#FFD45C', 2.5),
  )
  return [
    stars > 5 ? `<g opacity=".55">${lattice}</g>` : '',
    stars > 4
      ? repeat(40, i => ellipse(24 + ((i * 173) % 522), 24 + ((i * 97) % 560), 1.6 + (i % 3), 1.6 + (i % 3), '#FFF8E2'))
      : '',
    stars > 3 ? petals(20, 232, 0.6, 0.75) : '',
    stars > 0 ? petals(16, 196, 0.82, 0.95) : '',
    stars > 1 ? drop(220, 70, '#E5404A') + drop(350, 44, '#E5404A') : '',
    stars > 4 ? drop(405, 96, '#F5843C') : '',
    stars > 2 ? cloudlet(120, 640, 0.9) + cloudlet(470, 330, 0.62, -1) : '',
    stars > 3 ? cloudlet(330, 650, 0.7, -1) + cloudlet(92, 330, 0.6) : '',
  ].join('')
}

/** Head and shoulders of whoever is yet to come. */
const people = [
  'M-6 -36C-4 -42 6 -42 6 -35C20 -30 22 -16 19 -4C17 8 12 14 10 18C32 24 44 38 46 60H-46C-44 38 -32 24 -10 18C-12 14 -17 8 -19 -4C-22 -16 -20 -30 -6 -36Z',
  'M0 -30C24 -30 28 -8 24 12C22 22 18 24 14 24C34 28 44 40 46 60H-46C-44 40 -34 28 -14 24C-18 24 -22 22 -24 12C-28 -8 -24 -30 0 -30Z',
]

export const nobody = () =>
  svg(
    192,
    192,
    `<clipPath id="head"><circle cx="96" cy="96" r="96"/></clipPath><g clip-path="url(#head)"><rect width="192" height="192" fill="url(#dusk)"/><circle cx="96" cy="80" r="76" fill="#fff" opacity=".22"/><path transform="translate(96 100) scale(1.86)" d="${people[0]}" fill="url(#shape)"/></g><path d="${sparkle(148, 50, 13)}${sparkle(44, 74, 8)}" fill="#FFF3C2"/>`,
    linear('dusk', 70, '#D9CCF8', '#A893E0') + linear('shape', 90, '#7B64BE', '#5A4596'),
  )

/** Where a face is laid upon the card; until then a shape stands in for it. */
export function seat(x, y, { metal: [pale, , deep], enamel, worth }, isSecond) {
  const ground = isSecond ? mix(enamel, '#F28A5C', 0.3) : mix(enamel, '#5B8FE0', 0.3)
  const petals =
    worth < 2
      ? ''
      : around([0, 0, 8, 12, 14, 16][worth], 60, (dx, dy) =>
          ball(x + dx, y + dy, worth > 3 ? 9 : 7, worth > 2 ? pale : light(enamel, 0.5)),
        )
  return `<clipPath id="seat${isSecond ? 2 : 1}-${x}"><circle cx="${x}" cy="${y}" r="47"/></clipPath>${ellipse(x, y + 7, 68, 68, '#2A1740', 'opacity=".3"')}${petals}${ellipse(x, y, 60, 60, deep)}${ellipse(x, y, 58, 58, 'url(#metal)')}${ellipse(x, y, 50, 50, deep)}${ellipse(x, y, 47, 47, light(ground, 0.5))}<g clip-path="url(#seat${isSecond ? 2 : 1}-${x})"><path transform="translate(${x} ${y})" d="${people[isSecond ? 1 : 0]}" fill="${shade(ground, 0.3)}" opacity=".85"/></g>`
}
