/** Creatures and things that the pictures on cards are put together from, mostly within 100 units around 0, 0. */
import {
  at,
  ball,
  ellipse,
  fill,
  flower,
  GOLD,
  INK,
  light,
  line,
  pair,
  round,
  shade,
  solid,
} from './portrait/shapes.mjs'

export const soft = { by: 9 }
export const repeat = (count, draw) => Array.from({ length: count }, (_, i) => draw(i, i / (count - 1 || 1))).join('')
export const around = (count, r, draw, from = 0) =>
  repeat(count, i => {
    const a = (from + (360 * i) / count) * (Math.PI / 180)
    return draw(+(Math.sin(a) * r).toFixed(1), +(-Math.cos(a) * r).toFixed(1), i)
  })

/** A cord that is seen to be twisted. */
export const cord = (path, colour = '#E23650', width = 13) =>
  line(path, shade(colour, 0.55), width + 5) +
  line(path, colour, width) +
  line(path, light(colour, 0.45), width * 0.3, `stroke-dasharray="${width * 0.6} ${width * 0.9}"`)

export const tassel = (x, y, colour, size = 1) =>
  at(
    x,
    y,
    ball(0, 0, 12, GOLD) +
      solid('M-11 10H11L19 78C8 86 -8 86 -19 78Z', colour, line('M-5 20L-9 80M5 20L8 80', shade(colour, 0.3), 3), {
        by: 4,
      }),
    { size },
  )

export const sparrow = (back, belly) =>
  solid('M56 6L132 -44L136 -8L74 40Z', shade(back, 0.3), '', { by: 5 }) +
  solid(
    'M-76 -22C-76 -76 -34 -98 4 -88C62 -74 92 -26 82 22C72 66 30 86 -10 82C-62 76 -88 30 -76 -22Z',
    back,
    fill('M-90 -8C-50 -30 -8 -10 6 30C12 60 -10 90 -40 96L-110 60Z', belly),
    soft,
  ) +
  solid(
    'M2 -18C46 -34 92 -8 96 34C62 62 18 46 2 -18Z',
    shade(back, 0.2),
    line('M30 8C50 20 70 28 88 30M24 -2C48 2 70 10 92 16', light(back, 0.4), 5),
    { by: 5 },
  ) +
  solid('M-70 -44L-108 -24L-70 -16Z', '#F6A63C', '', { by: 3 }) +
  ellipse(-36, -44, 13, 15, INK) +
  ellipse(-41, -50, 5, 6, '#fff') +
  ellipse(-48, -14, 15, 9, '#F58C98', 'opacity=".7"')

export const cottage = (wall, roof, door) =>
  solid('M-78 -30H78V110H-78Z', wall, fill('M-90 84H90V120H-90Z', shade(wall, 0.16)), soft) +
  solid('M34 -122H62V-50H34Z', '#B9675A', '', { by: 5 }) +
  solid(
    'M-98 -18L-66 -108H66L98 -18Z',
    roof,
    repeat(4, i => line(`M-110 ${-94 + i * 24}H110`, shade(roof, 0.2), 5)),
    soft,
  ) +
  solid('M-64 110V34C-64 10 -20 10 -20 34V110Z', door, '', { by: 5 }) +
  ball(-30, 70, 5, GOLD) +
  solid('M4 16H58V66H4Z', '#FFE38A', line('M31 12V70M0 41H62', '#fff', 7), { by: 4, depth: 0.12 }) +
  fill('M-4 66H66V78H-4Z', shade(door, 0.1)) +
  repeat(4, i => flower(6 + i * 17, 64, 13, ['#F2668C', '#FFD45C'][i % 2]))

export const blade = hilt =>
  solid(
    'M0 -208L19 -172V70H-19V-172Z',
    '#DFE9F6',
    fill('M0 -210V80H30V-210Z', '#8FA5C8') + line('M-1 -190V66', '#fff', 5),
    { by: 4 },
  ) +
  solid('M-62 62C-40 50 -20 60 0 60S40 50 62 62C62 90 40 92 22 84H-22C-40 92 -62 90 -62 62Z', GOLD, '', { by: 6 }) +
  ball(0, 74, 13, hilt) +
  solid('M-12 84H12V136H-12Z', shade(hilt, 0.2), line('M-14 94L14 104M-14 110L14 120M-14 126L14 136', GOLD, 5), {
    by: 4,
  }) +
  ball(0, 146, 17, hilt)

/** A mandarin duck; the drake has the brighter dress. */
export const duck = ({ ruff, crest, breast, sail, body }) =>
  solid('M36 70C90 60 120 30 146 -10C156 40 140 92 96 104Z', shade(body, 0.2), '', { by: 5 }) +
  solid(
    'M-74 34C-84 0 -50 -14 -10 0C40 10 84 10 116 18C124 70 80 104 14 104C-46 104 -70 76 -74 34Z',
    body,
    fill('M-100 76C-40 84 50 92 130 56V120H-100Z', '#FFF3DC'),
    soft,
  ) +
  solid(
    'M-76 40C-92 -4 -60 -30 -26 -14C0 16 -14 78 -42 92C-64 82 -74 64 -76 40Z',
    breast,
    line('M-24 -8C-8 24 -20 66 -40 88M-42 -14C-28 20 -36 62 -54 82', '#fff', 6),
    { by: 6 },
  ) +
  solid(
    'M-4 46C-10 4 22 -56 86 -84C108 -40 92 26 44 58C26 66 4 62 -4 46Z',
    sail,
    line('M18 44C22 10 46 -34 74 -58M40 48C60 26 78 -8 82 -36', light(sail, 0.6), 6),
    soft,
  ) +
  solid(
    'M-92 -22C-88 8 -40 16 -8 -14C4 -40 -14 -60 -30 -62Z',
    ruff,
    line('M-70 -14C-56 -4 -36 -6 -22 -20M-58 -24C-46 -16 -34 -20 -26 -32', light(ruff, 0.5), 5),
    { by: 5 },
  ) +
  solid(round(-62, -58, 48, 46), '#FFF8EC', '', { by: 7 }) +
  solid(
    'M-112 -62C-116 -106 -64 -128 -28 -106C0 -92 24 -70 22 -34C8 -44 -8 -48 -18 -44C-28 -74 -64 -86 -112 -62Z',
    crest,
    line('M-84 -92C-50 -104 -20 -86 2 -62', light(crest, 0.4), 6),
    soft,
  ) +
  solid('M-106 -58L-146 -42C-142 -30 -120 -28 -100 -36Z', '#E8483C', '', { by: 3 }) +
  ellipse(-74, -56, 11, 13, INK) +
  ellipse(-78, -61, 4.5, 5, '#fff') +
  ellipse(-62, -36, 10, 6, '#F58C98', 'opacity=".7"')

/** Twice joy, as it stands on doors at weddings. */
export const joy = (colour, width) =>
  pair((_, side) =>
    line(
      'M10 -64H78M44 -84V-40M18 -40H70M22 -26H66V-6H22ZM32 -4L36 10M56 -4L52 10M4 12H84M20 28H68V60H20Z',
      colour,
      width,
      `transform="scale(${side} 1)"`,
    ),
  )

export const blossoms = (places, colour) =>
  places.map(([x, y, r], i) => flower(x, y, r, i % 3 ? colour : light(colour, 0.5), { turn: i * 37 })).join('')
