/** Small ornaments for frames, bubbles, badges and cards: each within 100 units around 0, 0, its upper side outwards. */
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
  mix,
  pair,
  round,
  shade,
  solid,
} from './portrait/shapes.mjs'

const star = (r, inner = 0.46, points = 5) =>
  `M${Array.from({ length: points * 2 }, (_, i) => {
    const [a, radius] = [(Math.PI * i) / points - Math.PI / 2, i % 2 ? r * inner : r]
    return `${(Math.cos(a) * radius).toFixed(1)} ${(Math.sin(a) * radius).toFixed(1)}`
  }).join('L')}Z`

const soft = { by: 7 }
const HEART = 'M0 42C-46 8 -52 -20 -36 -38C-20 -54 -4 -42 0 -26C4 -42 20 -54 36 -38C52 -20 46 8 0 42Z'

export const ornaments = {
  flower: c => flower(3, 4, 50, shade(c)) + flower(0, 0, 50, c),
  daisy: c => flower(3, 4, 50, shade(c), { petals: 9 }) + flower(0, 0, 50, c, { petals: 9, heart: GOLD }),
  leaf: c => solid('M0 46C-36 20 -34 -26 0 -50C34 -26 36 20 0 46Z', c, line('M0 40V-30', shade(c, 0.34), 5), soft),
  sprig: c =>
    line('M0 50C-4 20 4 -10 0 -44', shade(c, 0.3), 7) +
    [
      [-18, 18, -50],
      [18, 4, 50],
      [-18, -14, -44],
      [18, -26, 44],
      [0, -40, 0],
    ]
      .map(([x, y, turn]) => at(x, y, solid('M0 18C-16 8 -14 -12 0 -24C14 -12 16 8 0 18Z', c, '', { by: 4 }), { turn }))
      .join(''),
  bamboo: c =>
    line('M0 50V-50', shade(c), 17) +
    line('M-3 50V-50', c, 11) +
    line('M-9 14H9M-9 -20H9', shade(c, 0.5), 5) +
    [
      [14, -6, 64],
      [-14, -34, -60],
      [16, -42, 40],
    ]
      .map(([x, y, turn]) => at(x, y, fill('M0 10C-12 0 -10 -30 0 -44C10 -30 12 0 0 10Z', light(c, 0.16)), { turn }))
      .join(''),
  cloud: c =>
    solid(
      'M-34 28C-58 28 -58 -4 -34 -6C-32 -38 12 -42 20 -16C42 -24 58 0 46 16C44 26 36 28 28 28Z',
      c,
      line('M-24 8C-22 -10 0 -12 4 4C4 14 -8 14 -8 6', shade(c, 0.3), 5),
      soft,
    ),
  star: c => solid(star(48), c, '', soft) + ellipse(-12, -10, 7, 5, '#fff', 'opacity=".8"'),
  spark: c => fill('M0 -50Q8 -8 50 0Q8 8 0 50Q-8 8 -50 0Q-8 -8 0 -50Z', c),
  moon: c =>
    solid(
      'M14 -46A1 1 0 0 0 14 -46C-20 -48 -46 -24 -46 4C-46 32 -20 50 10 46C26 44 38 34 44 22C20 32 -10 22 -12 -6C-12 -24 0 -38 14 -46Z'.replace(
        'A1 1 0 0 0 14 -46',
        '',
      ),
      c,
      '',
      soft,
    ),
  sun: c =>
    Array.from(
      { length: 10 },
      (_, i) => `<path transform="rotate(${i * 36})" d="M-9 -30L0 -52L9 -30Z" fill="${shade(c, 0.12)}"/>`,
    ).join('') + ball(0, 0, 30, c),
  heart: c =>
    solid(HEART, c, '', soft) + ellipse(-18, -22, 9, 6, '#fff', 'opacity=".8" transform="rotate(-30 -18 -22)"'),
  bow: c =>
    pair(
      m =>
        solid(
          m('M4 -4C20 -36 50 -34 50 -20V20C50 34 20 36 4 4Z'),
          c,
          line(m('M14 0L34 -8M14 2L34 12'), shade(c, 0.3), 4),
          soft,
        ) + solid(m('M4 6L26 48L8 40L0 20Z'), shade(c, 0.08), '', { by: 4 }),
    ) + ball(0, 0, 13, c),
  crown: (c = GOLD, jewel = '#E5484D') =>
    solid('M-40 34L-50 -24L-22 2L0 -42L22 2L50 -24L40 34C14 26 -14 26 -40 34Z', c, '', soft) +
    ball(0, 14, 9, jewel) +
    ball(-50, -26, 7, jewel) +
    ball(0, -44, 8, jewel) +
    ball(50, -26, 7, jewel),
  wing: c =>
    [
      [8, 60, 14],
      [-16, 84, 16],
      [-38, 98, 17],
      [-60, 90, 18],
    ]
      .map(([turn, length, width], i) =>
        at(
          -42,
          34,
          solid(
            `M0 0C${length * 0.3} ${-width * 1.3} ${length * 0.8} ${-width * 1.4} ${length} ${-width * 0.4}C${length * 0.94} ${width * 0.9} ${length * 0.4} ${width} 0 0Z`,
            i % 2 ? c : shade(c, 0.06),
            '',
            { by: 4, depth: 0.3 },
          ),
          { turn },
        ),
      )
      .join(''),
  ear: (c, inner = '#FFC0CF') =>
    solid('M-44 48C-50 0 -24 -44 0 -50C24 -44 50 0 44 48Z', c, '', soft) +
    fill('M-22 44C-26 6 -12 -22 0 -28C12 -22 26 6 22 44Z', inner),
  longear: (c, inner = '#FFC0CF') =>
    solid('M-24 50C-36 0 -26 -50 0 -50C26 -50 36 0 24 50Z', c, '', soft) +
    fill('M-11 46C-18 4 -12 -32 0 -32C12 -32 18 4 11 46Z', inner),
  horn: c =>
    solid(
      'M-26 48C-30 0 0 -20 14 -50C40 -20 40 20 22 50Z',
      c,
      line('M-20 28L26 30M-16 6L28 8M-2 -12L26 -10', shade(c, 0.3), 5),
      soft,
    ),
  flame: (c = '#F4693A') =>
    fill(
      'M0 50C-44 46 -46 4 -24 -20C-22 -8 -14 -8 -12 -12C-18 -36 4 -46 12 -56C12 -36 26 -28 30 -12C36 -16 36 -24 34 -30C56 0 44 46 0 50Z',
      c,
    ) + fill('M0 48C-24 46 -24 20 -8 4C-6 12 0 10 2 4C14 14 28 44 0 48Z', light(c, 0.6)),
  snow: c => {
    const flake = (colour, width) =>
      [0, 60, 120]
        .map(
          a =>
            `<g transform="rotate(${a})">${line('M0 -46V46M-13 -34L0 -22L13 -34M-13 34L0 22L13 34', colour, width)}</g>`,
        )
        .join('')
    return at(2, 3, flake(mix(c, '#3F7FC0', 0.5), 11)) + flake(c, 8)
  },
  gem: c =>
    solid(
      'M-30 -34H30L48 -6L0 46L-48 -6Z',
      c,
      fill('M-30 -34L-16 -6L0 -34ZM0 -34L16 -6L30 -34Z', light(c, 0.6)) +
        line('M-48 -6H48M-16 -6L0 46L16 -6', shade(c, 0.24), 4),
      soft,
    ),
  pearl: c => ball(0, 0, 38, c),
  feather: c =>
    solid(
      'M-6 50C-40 10 -30 -36 10 -52C34 -20 30 26 -6 50Z',
      c,
      line('M-6 46C-2 10 2 -10 8 -34M-2 20L-20 6M0 0L-18 -14M0 10L18 0', shade(c, 0.3), 4),
      soft,
    ),
  butterfly: c =>
    pair(
      m =>
        solid(m('M2 -4C10 -50 52 -48 48 -14C46 6 16 10 2 2Z'), c, '', { by: 5 }) +
        solid(m('M2 2C26 4 38 24 24 36C12 42 2 22 2 6Z'), light(c, 0.3), '', { by: 4 }),
    ) + line('M0 18V-14M0 -14L-8 -30M0 -14L8 -30', INK, 5),
  wave: c =>
    solid(
      'M-50 36C-46 -10 -10 -44 30 -34C48 -28 50 -6 36 0C24 4 16 -4 20 -12C4 -12 -2 10 10 22C24 36 40 34 50 36Z',
      c,
      line('M-34 28C-28 0 -10 -20 10 -22', '#fff', 6, 'opacity=".7"'),
      soft,
    ),
  lantern: c =>
    line('M0 -50V-32', GOLD, 6) +
    solid(
      'M-28 -28H28C50 -10 50 16 28 30H-28C-50 16 -50 -10 -28 -28Z',
      c,
      line('M-12 -28C-22 -8 -22 14 -12 30M12 -28C22 -8 22 14 12 30', shade(c, 0.26), 4),
      soft,
    ) +
    line('M-26 -30H26M-26 31H26', GOLD, 8) +
    line('M0 36V54', GOLD, 6),
  gear: c =>
    Array.from(
      { length: 8 },
      (_, i) => `<rect x="-9" y="-50" width="18" height="20" rx="4" transform="rotate(${i * 45})" fill="${shade(c)}"/>`,
    ).join('') +
    ball(0, 0, 36, c) +
    ellipse(0, 0, 15, 15, shade(c, 0.5)),
  book: c =>
    solid(
      'M-48 -30C-30 -38 -12 -34 0 -24C12 -34 30 -38 48 -30V30C30 24 12 28 0 38C-12 28 -30 24 -48 30Z',
      c,
      fill(
        'M-40 -24C-26 -30 -10 -26 0 -16V30C-10 22 -26 18 -40 22ZM40 -24C26 -30 10 -26 0 -16V30C10 22 26 18 40 22Z',
        '#FFFBF0',
      ) + line('M0 -18V30', shade(c, 0.3), 4),
      { by: 5 },
    ),
  pen: c =>
    line('M24 -42L-22 24', shade(c), 20) +
    line('M22 -44L-24 22', c, 13) +
    fill('M-34 16L-14 30L-42 46Z', '#FFE3B8') +
    fill('M-36 36L-32 40L-42 46Z', INK),
  note: c =>
    solid(
      'M-16 26V-36L36 -46V14C36 30 8 34 8 18C8 6 20 4 26 6V-24L-6 -18V26C-6 42 -36 46 -36 30C-36 18 -24 16 -16 18Z',
      c,
      '',
      { by: 4 },
    ),
  paw: c =>
    solid('M0 -2C24 -2 36 20 26 34C16 44 -16 44 -26 34C-36 20 -24 -2 0 -2Z', c, '', { by: 5 }) +
    [
      [-36, -8],
      [-14, -30],
      [14, -30],
      [36, -8],
    ]
      .map(([x, y]) => solid(round(x, y, 10, 14), c, '', { by: 3 }))
      .join(''),
  cake: c =>
    line('M0 -50V-28', '#FFD45C', 8) +
    ellipse(0, -50, 6, 9, '#F4693A') +
    solid(
      'M-40 -22H40V36H-40Z',
      c,
      fill('M-40 -24H40V-4C30 8 22 -2 12 6C4 12 -6 -2 -14 6C-24 12 -32 0 -40 4Z', '#fff'),
      soft,
    ) +
    line('M-50 38H50', '#fff', 9),
  cup: c =>
    line('M28 -8C54 -10 50 24 22 20', shade(c), 9) +
    solid('M-36 -22H30C32 16 14 34 -3 34C-20 34 -38 16 -36 -22Z', c, '', soft) +
    line('M-14 -34C-20 -44 -8 -46 -14 -56M8 -34C2 -44 14 -46 8 -56', '#fff', 5),
  mask: c =>
    solid(
      'M-46 -26C-20 -36 20 -36 46 -26C48 10 24 40 0 44C-24 40 -48 10 -46 -26Z',
      c,
      fill('M-30 -8C-22 -16 -12 -14 -8 -4C-16 0 -24 0 -30 -8ZM30 -8C22 -16 12 -14 8 -4C16 0 24 0 30 -8Z', INK) +
        line('M-16 18C-6 28 6 28 16 18', INK, 6),
      soft,
    ),
  sword: c =>
    line('M2 -50V16', '#93A5C4', 17) +
    line('M0 -52V16', '#DCE5F2', 13) +
    line('M-3 -50V14', '#fff', 5) +
    line('M-24 18H24', GOLD, 11) +
    line('M0 24V46', c, 12),
  shield: c =>
    solid(
      'M0 -48C16 -38 30 -34 44 -34C46 8 30 38 0 50C-30 38 -46 8 -44 -34C-30 -34 -16 -38 0 -48Z',
      c,
      fill('M0 -50V50H-50V-50Z', light(c, 0.2)),
      soft,
    ) + fill(star(20), '#fff'),
  bubble: c =>
    solid('M-34 -38H34Q48 -38 48 -24V8Q48 22 34 22H0L-22 44V22H-34Q-48 22 -48 8V-24Q-48 -38 -34 -38Z', c, '', soft) +
    [-20, 0, 20].map(x => ellipse(x, -8, 6, 6, '#fff')).join(''),
  gift: c =>
    solid('M-40 -12H40V44H-40Z', c, '', soft) +
    solid('M-48 -26H48V-4H-48Z', light(c, 0.16), '', { by: 5 }) +
    line('M0 -26V44', '#fff', 11) +
    pair(m => line(m('M2 -28C10 -56 40 -52 30 -34C24 -28 12 -28 2 -28Z'), '#fff', 7)),
  ship: c =>
    solid('M-50 14H50L34 42H-34Z', c, '', soft) +
    fill('M-4 8V-50L-42 6Z', '#FFDDA6') +
    fill('M6 8V-40L38 6Z', '#F9B97C'),
  planet: c =>
    line('M-50 18C-30 34 40 4 50 -18', shade(c, 0.3), 10) +
    ball(0, 0, 33, c) +
    line('M-50 18C-40 26 -10 20 14 8M14 8C34 -2 48 -12 50 -18', '#FFE9B0', 8),
  cat: c =>
    solid('M-44 -44L-18 -28C-6 -32 6 -32 18 -28L44 -44C50 0 36 38 0 38C-36 38 -50 0 -44 -44Z', c, '', soft) +
    pair((m, s) => ellipse(17 * s, -2, 6, 8, INK)) +
    fill('M-6 10H6L0 17Z', '#F28ABF') +
    pair(m => line(m('M24 12L48 8M24 18L46 22'), '#fff', 4)),
  rabbit: c =>
    pair((m, s) => at(16 * s, -34, ornaments.longear(c), { size: 0.5, turn: 9 * s })) +
    ball(0, 12, 33, c) +
    pair((m, s) => ellipse(12 * s, 8, 5, 7, INK)) +
    ellipse(0, 20, 5, 4, '#F28ABF'),
  bear: c =>
    pair((m, s) => ball(28 * s, -24, 15, c)) +
    ball(0, 6, 38, c) +
    ellipse(0, 18, 18, 14, light(c, 0.55)) +
    ellipse(0, 12, 7, 5, INK) +
    pair((m, s) => ellipse(16 * s, -2, 5, 6, INK)),
  panda: () =>
    pair((m, s) => ball(30 * s, -26, 16, '#4A4450')) +
    ball(0, 6, 40, '#FFFFFF') +
    pair(
      (m, s) =>
        ellipse(17 * s, 2, 11, 14, '#4A4450', `transform="rotate(${24 * s} ${17 * s} 2)"`) +
        ellipse(16 * s, 1, 4, 5, '#FFFFFF'),
    ) +
    ellipse(0, 16, 7, 5, '#4A4450') +
    line('M-8 26C-2 30 2 30 8 26', '#4A4450', 4),
  frog: c =>
    pair((m, s) => ball(22 * s, -24, 17, c) + ellipse(22 * s, -26, 8, 9, '#fff') + ellipse(22 * s, -25, 5, 6, INK)) +
    solid(round(0, 8, 46, 33), c, '', soft) +
    line('M-20 12C-8 24 8 24 20 12', INK, 5),
  chick: c =>
    ball(0, 6, 38, c) +
    line('M-4 -30C-8 -44 4 -44 2 -32M2 -32C8 -44 14 -38 8 -30', shade(c), 5) +
    pair((m, s) => ellipse(15 * s, 0, 5, 6, INK)) +
    fill('M-9 8H9L0 19Z', '#F2843A'),
  fish: c =>
    solid(
      'M-48 0C-30 -30 10 -34 26 -6L48 -26V26L26 6C10 34 -30 30 -48 0Z',
      c,
      line('M-10 -16C-2 -6 -2 6 -10 16', '#fff', 5),
      soft,
    ) + ellipse(-28, -6, 5, 6, INK),
  ghost: c =>
    solid('M-34 44V-8C-34 -58 34 -58 34 -8V44L18 32L0 44L-18 32Z', c, '', soft) +
    pair((m, s) => ellipse(12 * s, -10, 6, 9, INK)) +
    ellipse(0, 10, 6, 7, INK),
  pumpkin: c =>
    line('M0 -28C0 -42 8 -46 14 -48', '#5FAE7A', 9) +
    solid(
      round(0, 8, 46, 36),
      c,
      line('M-16 -26C-30 -6 -30 22 -16 42M16 -26C30 -6 30 22 16 42', shade(c, 0.3), 5),
      soft,
    ) +
    fill('M-24 0L-14 -12L-6 0ZM24 0L14 -12L6 0ZM-20 14C-8 22 8 22 20 14C14 32 -14 32 -20 14Z', '#5A2F20'),
  tree: c =>
    line('M0 24V48', '#9C6A44', 13) +
    solid('M0 -50L38 26H-38Z', c, line('M-16 -8C0 0 8 0 20 -12M-28 14C-6 24 14 20 30 8', '#FFE08A', 6), soft) +
    fill(star(11), '#FFD45C', 'transform="translate(0 -48)"'),
  peach: c =>
    solid(
      'M0 -32C30 -54 52 -10 36 18C26 38 8 46 0 46C-8 46 -26 38 -36 18C-52 -10 -30 -54 0 -32Z',
      c,
      line('M0 -30C-10 -4 -8 20 0 40', shade(c, 0.2), 4),
      soft,
    ) + fill('M4 -32C16 -54 36 -54 46 -48C38 -30 20 -26 4 -32Z', '#6DB07A'),
  medal: c =>
    solid(round(0, 0, 44, 44), c, '', soft) +
    line('M-30 0C-30 -40 30 -40 30 0C30 40 -30 40 -30 0Z', '#fff', 4, 'opacity=".6"') +
    fill(star(20), '#fff'),
  knot: c =>
    line('M0 -46L34 0L0 34L-34 0ZM-16 -22L18 12M16 -22L-18 12', shade(c), 13) +
    line('M-2 -48L32 -2L-2 32L-36 -2ZM-18 -24L16 10M14 -24L-20 10', c, 8) +
    line('M-6 38V54M6 38V54', c, 5),
  candy: c =>
    pair(m => solid(m('M22 0L50 -22V22Z'), light(c, 0.3), '', { by: 4 })) +
    ball(0, 0, 28, c) +
    line('M-14 -14C0 -8 8 6 6 22M4 -24C16 -14 20 0 20 10', '#fff', 6, 'opacity=".75"'),
  key: c =>
    line('M0 -6V46M0 34H18M0 20H14', shade(c), 13) +
    line('M-2 -8V44M-2 32H16M-2 18H12', c, 8) +
    line('M-22 -26C-22 -54 22 -54 22 -26C22 2 -22 2 -22 -26Z', shade(c), 13) +
    line('M-23 -28C-23 -54 20 -54 20 -28C20 -2 -23 -2 -23 -28Z', c, 8),
  eye: c =>
    solid(
      'M-50 0C-26 -32 26 -32 50 0C26 32 -26 32 -50 0Z',
      '#FFFFFF',
      ellipse(0, 0, 22, 24, c) + ellipse(0, 0, 10, 14, INK) + ellipse(-8, -9, 6, 6, '#fff'),
      { by: 4 },
    ),
  hand: c =>
    solid(
      'M-24 50V10C-34 0 -44 -6 -36 -14C-28 -20 -20 -10 -14 -6V-38C-14 -50 0 -50 0 -38V-14C2 -22 14 -22 14 -12C18 -18 28 -16 28 -6C36 -8 40 0 38 10L32 50Z',
      c,
      '',
      soft,
    ),
  mountain: c =>
    solid('M-50 46L-18 -34L2 -6L18 -26L50 46Z', c, '', soft) +
    fill('M-18 -34L-6 -17L-14 -8L-22 -14L-30 -4ZM18 -26L26 -8L18 -2L10 -10Z', '#D3E4F7'),
  hill: c => fill('M-50 20C-24 20 -24 -12 0 -12C24 -12 24 20 50 20Z', c),
  temple: c =>
    solid('M-28 4H28V48H-28Z', '#FFF1DC', '', { by: 5 }) +
    fill('M-9 18H9V48H-9Z', shade(c, 0.4)) +
    solid('M-50 8C-36 2 -26 -10 -20 -22H20C26 -10 36 2 50 8L44 14H-44Z', c, '', { by: 5 }) +
    solid('M-28 -20C-18 -28 -10 -38 0 -50C10 -38 18 -28 28 -20Z', c, '', { by: 5 }),
  house: c =>
    solid('M-32 -4H32V48H-32Z', '#FFF4E4', '', { by: 5 }) +
    solid('M-46 2L0 -42L46 2Z', c, '', { by: 6 }) +
    fill('M-8 20H10V48H-8Z', shade(c, 0.3)) +
    fill('M-24 8H-12V20H-24ZM16 8H26V20H16Z', '#FFD45C'),
  tower: c =>
    solid('M-20 -26H20L24 50H-24Z', c, line('M-14 4H14M-16 26H16', shade(c, 0.3), 4), { by: 6 }) +
    ball(0, -8, 13, '#FFF6DC') +
    line('M0 -8V-16M0 -8L6 -4', INK, 3) +
    solid('M-24 -26L0 -54L24 -26Z', shade(c, 0.3), '', { by: 4 }),
  column: c =>
    solid('M-22 -28H22V36H-22Z', c, line('M-10 -28V36M2 -28V36M13 -28V36', shade(c, 0.24), 4), { by: 5 }) +
    solid('M-34 -42H34V-28H-34ZM-34 36H34V50H-34Z', c, '', { by: 4 }),
  stage: c =>
    solid('M-46 -30H46V48H-46Z', shade(c, 0.5), '', { by: 4 }) +
    pair(m => solid(m('M46 -30H8C8 0 28 24 46 40Z'), c, '', { by: 4 })) +
    fill('M-50 -42H50V-26C38 -16 30 -16 20 -26C10 -16 -10 -16 -20 -26C-30 -16 -38 -16 -50 -26Z', '#F6C14B'),
  mushroom: c =>
    solid('M-13 0H13L18 50H-18Z', '#FFF4E4', '', { by: 5 }) +
    solid('M-48 8C-48 -50 48 -50 48 8C20 18 -20 18 -48 8Z', c, '', soft) +
    [
      [-22, -10, 8],
      [6, -22, 9],
      [26, -4, 7],
    ]
      .map(([x, y, r]) => ellipse(x, y, r, r, '#FFFFFF'))
      .join(''),
  lamp: c =>
    line('M0 50V-14', shade(c, 0.4), 9) +
    ellipse(0, -28, 34, 34, '#FFE08A', 'opacity=".4"') +
    solid('M-14 -42H14L20 -16H-20Z', '#FFE9A6', '', { by: 4 }) +
    line('M-16 -44H16M-22 -14H22', shade(c, 0.4), 7),
  bridge: c =>
    solid('M-50 40C-40 -20 40 -20 50 40H28C24 8 -24 8 -28 40Z', c, '', soft) +
    line('M-50 24C-34 -26 34 -26 50 24', '#FFF6E4', 6),
  altar: c =>
    solid('M-46 50L-36 26H36L46 50ZM-34 26L-26 4H26L34 26Z', c, '', { by: 5 }) +
    at(0, -22, ornaments.flame(), { size: 0.52 }),
  drum: c =>
    solid(
      'M-44 -18H44V22C44 40 -44 40 -44 22Z',
      c,
      [-30, -10, 10, 30].map(x => line(`M${x} -6L${x + 8} 34`, GOLD, 5)).join(''),
      soft,
    ) +
    ellipse(0, -18, 44, 14, '#FFF3DC') +
    line('M-14 -24L-40 -50M14 -24L40 -50', '#9C6A44', 7),
}

export const ornament = (kind, x, y, size, { turn = 0, colours = [], isMirrored = false } = {}) =>
  at(x, y, isMirrored ? `<g transform="scale(-1 1)">${ornaments[kind](...colours)}</g>` : ornaments[kind](...colours), {
    turn,
    size: size / 100,
  })
export { star }
