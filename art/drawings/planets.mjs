/** Planets, each a small world with what stands on it, so that their outlines differ. */
import { ornament } from './ornaments.mjs'
import { beginPortrait, clipped, ellipse, fill, light, line, mix, round, shade, solid } from './portrait/shapes.mjs'
import { sparkle, svg } from './svg.mjs'
import { readTable } from './table.mjs'

const [X, Y, R] = [96, 112, 50]
const globe = round(X, Y, R, R)

/** What the ground is like, kept within the globe. */
const grounds = {
  hills: c =>
    fill('M40 116C60 96 76 124 96 110S136 100 152 118V170H40Z', shade(c, 0.16)) +
    fill('M40 134C62 122 84 144 108 130S140 126 152 136V170H40Z', shade(c, 0.3)),
  sea: c =>
    [104, 120, 136]
      .map(y =>
        line(`M40 ${y}C52 ${y - 8} 62 ${y + 8} 74 ${y}S98 ${y + 8} 110 ${y}S134 ${y + 8} 150 ${y}`, light(c, 0.5), 4),
      )
      .join(''),
  lawn: c =>
    fill('M40 60H152V92C130 108 110 92 92 102C72 112 56 96 40 104Z', light(c, 0.34)) +
    [
      [70, 126],
      [104, 136],
      [122, 118],
    ]
      .map(([x, y]) => ellipse(x, y, 6, 4, shade(c, 0.2)))
      .join(''),
  craters: c =>
    [
      [74, 118, 12],
      [112, 130, 9],
      [118, 98, 7],
      [88, 146, 6],
    ]
      .map(
        ([x, y, r]) =>
          ellipse(x, y, r, r * 0.72, shade(c, 0.2)) + ellipse(x + 1, y + 1.5, r * 0.8, r * 0.52, shade(c, 0.1)),
      )
      .join(''),
  bands: c =>
    [92, 112, 132]
      .map((y, i) =>
        fill(
          `M40 ${y}C70 ${y + 12} 120 ${y + 12} 152 ${y}V${y + 10}C120 ${y + 22} 70 ${y + 22} 40 ${y + 10}Z`,
          i % 2 ? light(c, 0.4) : shade(c, 0.14),
        ),
      )
      .join(''),
  checks: c =>
    Array.from({ length: 30 }, (_, i) =>
      ((i % 6) + Math.floor(i / 6)) % 2
        ? ''
        : `<path d="M${42 + (i % 6) * 18} ${58 + Math.floor(i / 6) * 20}h18v20h-18z" fill="${shade(c, 0.2)}"/>`,
    ).join(''),
  fog: c =>
    [98, 114, 130, 144]
      .map((y, i) => line(`M${i % 2 ? 60 : 44} ${y}H${i % 2 ? 146 : 118}`, light(c, 0.55), 6, 'opacity=".8"'))
      .join(''),
}

const ringHalf = (c, isFront) =>
  line(
    isFront ? 'M26 128C34 150 146 122 166 90' : 'M26 128C18 110 60 88 96 80M166 90C170 74 148 70 130 72',
    isFront ? c : mix(c, '#FFFFFF', 0.3),
    7,
  )

function planet({ colour, ground, ring, things }) {
  beginPortrait()
  const standing = things.split(' ').map(text => {
    const [place, size, ...colours] = text.split(':')
    const [kind, angle] = place.split('@')
    const a = (Number(angle) * Math.PI) / 180
    const away = R + Number(size) * 0.42
    return ornament(kind, (X + Math.sin(a) * away).toFixed(1), (Y - Math.cos(a) * away).toFixed(1), Number(size), {
      turn: Number(angle),
      colours,
    })
  })
  const drawing = svg(
    192,
    192,
    `${ring ? ringHalf(ring, false) : ''}${standing.join('')}${solid(globe, colour, grounds[ground](colour), { by: 8 })}${clipped(globe, ellipse(78, 84, 20, 12, '#FFFFFF', 'opacity=".3" transform="rotate(-35 78 84)"'))}${ring ? ringHalf(ring, true) : ''}<path d="${sparkle(162, 152, 8)}${sparkle(40, 152, 5)}" fill="#FFD45C"/>`,
  )
  // Close up, since it mostly shows as a small icon.
  return drawing.replace('viewBox="0 0 192 192"', 'viewBox="17 6 158 158"')
}

export const content = Object.fromEntries(
  readTable('planets').map(row => [`planets/${row.name}.png`, () => planet(row)]),
)
