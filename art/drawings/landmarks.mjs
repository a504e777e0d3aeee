/** What stands on each planet: upright, within 50 units around 0, 0, its foot at the lower edge. */
import { ball, ellipse, fill, GOLD, INK, line, pair, round, shade, solid } from './portrait/shapes.mjs'

const soft = { by: 4 }
const glow = '#FFE48A'

/** A curved roof with upturned ends; its lower edge is at y. */
const roof = (y, half, height, colour) =>
  solid(
    `M${-half} ${y - 3}C${-half * 0.7} ${y - 5} ${-half * 0.5} ${y - height * 0.6} ${-half * 0.36} ${y - height}H${half * 0.36}C${half * 0.5} ${y - height * 0.6} ${half * 0.7} ${y - 5} ${half} ${y - 3}L${half * 0.86} ${y + 4}H${-half * 0.86}Z`,
    colour,
    line(
      [-0.5, -0.18, 0.18, 0.5]
        .map(part => `M${half * part * 0.6} ${y - height}L${half * part * 1.3} ${y + 4}`)
        .join(''),
      shade(colour, 0.2),
      2,
    ),
    { by: 3 },
  ) + line(`M${-half * 0.84} ${y + 3}H${half * 0.84}`, GOLD, 2.6)

const lanterns = (x, y, colour = '#E5404A') =>
  pair(
    (_, side) =>
      line(`M${x * side} ${y - 8}V${y - 4}`, GOLD, 2) +
      solid(round(x * side, y, 5, 6), colour, ellipse(x * side, y, 2, 4, glow), { by: 1.5 }),
  )

const banner = (x, top, colour, side = 1) =>
  line(`M${x} ${top}V${top + 40}`, '#7A4E3A', 3) +
  solid(
    `M${x} ${top + 1}C${x + 10 * side} ${top - 3} ${x + 14 * side} ${top + 6} ${x + 26 * side} ${top + 2}L${x + 20 * side} ${top + 10}L${x + 26 * side} ${top + 18}C${x + 14 * side} ${top + 22} ${x + 10 * side} ${top + 13} ${x} ${top + 17}Z`,
    colour,
    '',
    { by: 2 },
  )

export const landmarks = {
  /** A peak with a cave behind its fall. */
  peak: () =>
    solid(
      'M-50 50C-46 20 -36 10 -32 -12C-26 -24 -20 -20 -16 -12C-12 -36 -4 -50 4 -50C14 -48 16 -30 20 -14C26 -24 34 -18 36 -6C40 14 48 24 50 50Z',
      '#59A86A',
      fill('M6 -56C20 -20 18 20 26 56H60V-56Z', '#3F8A5C') +
        line('M-34 10C-30 0 -26 -6 -24 -10M34 8C32 0 30 -4 28 -8', '#9AD68A', 3),
      soft,
    ) +
    fill('M-16 52V28C-16 10 16 10 16 28V52Z', '#3A4A5A') +
    fill('M-9 -18C-2 -24 8 -24 11 -18L16 52H-14Z', '#E4F6FF') +
    line('M-4 -16L-7 48M3 -18V50M8 -14L11 46', '#8FCDF0', 2.6) +
    [
      [-30, 30],
      [32, 26],
      [-22, -6],
    ]
      .map(([x, y]) => ball(x, y, 6, '#FF9A7A'))
      .join('') +
    banner(4, -50, '#F6A92C'),
  /** A hall of two storeys. */
  pavilion: () =>
    solid('M-34 12H34V50H-34Z', '#FFF1DC', fill('M-50 44H50V50H-50Z', '#C9B8A0'), soft) +
    line('M-30 14V50M-12 14V50M12 14V50M30 14V50', '#C8353F', 5) +
    fill('M-7 24H7V50H-7Z', '#7A2A34') +
    roof(14, 50, 18, '#3F9A80') +
    solid('M-22 -22H22V-4H-22Z', '#FFF1DC', fill('M-16 -18H-4V-6H-16ZM4 -18H16V-6H4Z', glow), { by: 3 }) +
    line('M-20 -22V-4M0 -22V-4M20 -22V-4', '#C8353F', 4) +
    roof(-20, 40, 20, '#3F9A80') +
    ball(0, -44, 5, GOLD) +
    lanterns(38, 26),
  /** The gate of a walled town. */
  gate: () =>
    solid(
      'M-48 8H48L50 50H-50Z',
      '#B9A28C',
      line('M-50 22H50M-50 36H50M-30 8V22M0 8V22M30 8V22M-16 22V36M16 22V36M-34 36V50M34 36V50', '#93795F', 2),
      soft,
    ) +
    fill('M-14 52V34C-14 18 14 18 14 34V52Z', '#5A2F2A') +
    line('M0 24V50', '#8A4A3A', 3) +
    pair(m => [16, 28, 40].map(x => fill(m(`M${x - 4} 0H${x + 4}V9H${x - 4}Z`), '#B9A28C')).join('')) +
    solid('M-28 -16H28V6H-28Z', '#D8483A', fill('M-20 -10H-8V2H-20ZM8 -10H20V2H8ZM-5 -10H5V2H-5Z', glow), { by: 3 }) +
    roof(-14, 44, 22, '#4A4A6A') +
    ball(0, -39, 4, GOLD) +
    banner(-42, -30, '#E5404A', 1) +
    banner(42, -30, '#3F7FD0', -1),
  /** A look-out of outlaws behind a palisade. */
  lookout: () =>
    line('M-18 50L-10 -12M18 50L10 -12M-16 36L12 12M16 36L-12 12', '#8A5A3C', 6) +
    solid('M-24 -20H24V-2H-24Z', '#C98A54', line('M-12 -20V-2M0 -20V-2M12 -20V-2', '#9A6238', 2), { by: 3 }) +
    line('M-20 -34V-20M20 -34V-20', '#8A5A3C', 4) +
    solid('M-32 -30L0 -50L32 -30Z', '#E0B25A', line('M0 -50V-30M0 -50L-18 -30M0 -50L18 -30', '#B5803C', 2), { by: 3 }) +
    [-44, -33, -22, 22, 33, 44]
      .map(x => solid(`M${x - 5} 50V22L${x} 14L${x + 5} 22V50Z`, '#A86E44', '', { by: 2 }))
      .join('') +
    line('M-48 34H-16M16 34H48', '#7A4A2E', 4) +
    banner(22, -38, '#F6A92C') +
    solid('M-10 50V32C-10 24 10 24 10 32V50Z', '#5A3A2E', '', { by: 2 }),
  /** An old temple that nobody keeps but foxes and ghosts. */
  ruin: () =>
    solid('M-32 0H32V50H-32Z', '#8F86C0', line('M-20 0V50M20 0V50', '#6A5FA0', 5), soft) +
    fill('M-12 50V22C-12 8 12 8 12 22V50Z', '#2F2550') +
    ellipse(-4, 32, 4, 5, glow) +
    ellipse(6, 32, 4, 5, glow) +
    roof(4, 50, 22, '#3F3570') +
    solid('M-18 -30H18V-14H-18Z', '#8F86C0', fill('M-10 -28H-1V-16H-10ZM3 -28H12V-16H3Z', glow), { by: 3 }) +
    roof(-27, 34, 20, '#3F3570') +
    lanterns(38, 18, '#7ADCF0') +
    line('M44 50C42 30 50 20 46 4M46 24L54 14', '#4A3A5A', 4),
  /** The terrace on which gods are named. */
  terrace: () =>
    solid('M-50 50L-44 32H44L50 50Z', '#F3E6C8', '', { by: 3 }) +
    solid('M-38 32L-33 14H33L38 32Z', '#FFF3DC', '', { by: 3 }) +
    solid('M-26 14L-22 -2H22L26 14Z', '#F6C14B', line('M-22 6H22', '#C9882A', 2.5), { by: 3 }) +
    fill('M-9 50L-6 14H6L9 50Z', '#E8604A') +
    line('M-8 44H8M-8 36H8M-7 28H7M-7 20H7', '#FFB39A', 2) +
    fill(
      'M0 -2C-26 -6 -24 -26 -12 -36C-12 -28 -8 -28 -7 -30C-10 -42 0 -48 6 -54C6 -44 14 -38 16 -30C19 -32 19 -36 18 -40C30 -26 24 -4 0 -2Z',
      '#F4602E',
    ) +
    fill('M0 -2C-13 -4 -13 -18 -4 -26C-3 -20 1 -22 2 -26C10 -18 14 -5 0 -2Z', '#FFD45C') +
    pair(
      (_, side) =>
        line(`M${40 * side} 34V-16`, '#9A5A3C', 3.5) +
        solid(`M${40 * side} -14H${28 * side}V14L${34 * side} 8L${40 * side} 14Z`, '#E5404A', '', { by: 2 }) +
        ball(40 * side, -18, 4, GOLD),
    ),
  /** A pagoda by the lake. */
  pagoda: () =>
    [
      [50, 26, 44],
      [22, 22, 38],
      [-4, 18, 31],
    ]
      .map(
        ([foot, half, eaves], i) =>
          solid(
            `M${-half} ${foot - 20}H${half}V${foot}H${-half}Z`,
            '#FFE9C8',
            fill(
              `M-6 ${foot}V${foot - 11}C-6 ${foot - 17} 6 ${foot - 17} 6 ${foot - 11}V${foot}Z`,
              i ? glow : '#7A3A2E',
            ),
            { by: 3 },
          ) +
          line(`M${-half + 3} ${foot - 18}V${foot}M${half - 3} ${foot - 18}V${foot}`, '#C8503A', 4) +
          roof(foot - 17, eaves, 12, '#D0553F'),
      )
      .join('') +
    solid('M-12 -28C-8 -34 -4 -36 -2 -46H2C4 -36 8 -34 12 -28Z', '#D0553F', '', { by: 2 }) +
    ball(0, -48, 4, GOLD) +
    solid(
      'M34 50C30 30 36 16 46 10C56 18 56 34 50 50Z',
      '#5FB06A',
      line('M40 20C38 30 38 40 40 48M48 20C50 30 50 40 48 48', '#8FD68A', 2),
      { by: 3 },
    ),
  /** A mushroom that somebody lives in. */
  mushroom: () =>
    solid('M-22 4C-18 24 -24 40 -28 50H28C24 40 18 24 22 4Z', '#FFF3DC', '', soft) +
    solid('M-9 50V32C-9 20 9 20 9 32V50Z', '#5F7FD0', '', { by: 2 }) +
    ball(5, 38, 2, GOLD) +
    solid(
      'M-50 10C-54 -34 -24 -50 0 -50C24 -50 54 -34 50 10C26 20 -26 20 -50 10Z',
      '#E5405A',
      [
        [-26, -20, 9],
        [2, -34, 8],
        [28, -16, 10],
        [-6, -8, 7],
        [-40, 4, 6],
        [40, 6, 5],
      ]
        .map(([x, y, r]) => ellipse(x, y, r, r * 0.86, '#fff'))
        .join(''),
      { by: 6 },
    ) +
    solid(round(16, 16, 6), glow, line('M16 9V23M9 16H23', '#C98A54', 2), { by: 1 }) +
    solid('M26 -38V-54H36V-32Z', '#8A5FB0', '', { by: 2 }) +
    solid('M30 50C30 40 34 36 40 36C47 36 50 42 50 50Z', '#F6B04B', '', { by: 2 }),
  /** The clock tower between narrow houses. */
  clock: () =>
    pair(
      (m, side) =>
        solid(
          m('M14 10H48V50H14Z'),
          side > 0 ? '#A8503F' : '#8A5A70',
          fill(m('M20 18H29V29H20ZM34 18H43V29H34ZM20 35H29V46H20Z'), glow),
          { by: 3 },
        ) +
        solid(m('M10 12L31 -6L52 12Z'), '#4A4A62', '', { by: 3 }) +
        fill(m('M36 -10H43V4H36Z'), '#4A4A62'),
    ) +
    solid('M-17 -24H17V50H-17Z', '#E0BE86', line('M-8 12V50M0 12V50M8 12V50', '#B9935C', 2.4), soft) +
    line('M-19 10H19M-19 -24H19', '#B9935C', 4) +
    ellipse(0, -7, 14, 14, '#5A4A3A') +
    ellipse(0, -7, 11.5, 11.5, '#FFFBEA') +
    line('M0 -7V-15M0 -7L6 -4', INK, 2.6) +
    solid('M-19 -26L0 -54L19 -26Z', '#4F6A8C', '', { by: 3 }) +
    ball(0, -53, 3, GOLD),
  /** The temple on the mountain of the gods. */
  temple: () =>
    solid('M-50 50V42H50V50ZM-45 42V35H45V42Z', '#E9E2F4', '', { by: 2 }) +
    fill('M-38 -8H38V36H-38Z', '#8F7FB8') +
    fill('M-7 36V12C-7 4 7 4 7 12V36Z', glow) +
    [-35, -18, 18, 35]
      .map(
        x =>
          solid(`M${x - 6} -8H${x + 6}V35H${x - 6}Z`, '#FBF7FF', line(`M${x - 1.5} -6V33`, '#CFC3E6', 2), { by: 2 }) +
          fill(`M${x - 8} -11H${x + 8}V-6H${x - 8}ZM${x - 8} 31H${x + 8}V36H${x - 8}Z`, '#FBF7FF'),
      )
      .join('') +
    solid('M-46 -20H46V-10H-46Z', '#E9E2F4', line('M-40 -15H40', GOLD, 2.6, 'stroke-dasharray="4 5"'), { by: 2 }) +
    solid('M-50 -18L0 -48L50 -18Z', '#F6C14B', fill('M-34 -21L0 -41L34 -21Z', '#FFF3DC') + ball(0, -28, 6, '#F59A3C'), {
      by: 3,
    }),
  /** A playhouse with its curtain up. */
  playhouse: () =>
    solid(
      'M-46 -14H46V50H-46Z',
      '#FFF1DC',
      line('M-46 -2H46M-38 -14V50M38 -14V50M-46 16L-38 2M46 16L38 2', '#7A4A3A', 4),
      soft,
    ) +
    fill('M-30 2H30V50H-30Z', '#5A1830') +
    fill('M-20 50L-8 8H8L20 50Z', '#FFE9A6', 'opacity=".55"') +
    pair(m =>
      solid(
        m('M31 0H4C6 18 16 30 31 40Z'),
        '#D8304A',
        line(m('M12 2C14 14 20 24 30 32M21 2C22 10 26 16 31 20'), '#A81F3A', 2),
        { by: 2 },
      ),
    ) +
    line('M-31 1H31', GOLD, 5) +
    solid(
      'M-52 -10L-34 -32H34L52 -10Z',
      '#B5743C',
      line('M-30 -32L-42 -10M-12 -32L-16 -10M12 -32L16 -10M30 -32L42 -10', '#8A5228', 2),
      { by: 3 },
    ) +
    solid(
      'M-12 -30C-12 -46 12 -46 12 -30C12 -20 5 -14 0 -14C-5 -14 -12 -20 -12 -30Z',
      '#FFD45C',
      line('M-6 -31L-3 -31M3 -31L6 -31M-5 -24C-2 -21 2 -21 5 -24', INK, 2.4),
      { by: 2 },
    ),
  /** A lighthouse above the roofs of the clouds. */
  lighthouse: () =>
    pair(
      (m, side) =>
        solid(m('M14 20H46V50H14Z'), '#FFF6E8', fill(m('M21 30H30V42H21ZM35 30H42V42H35Z'), glow), { by: 3 }) +
        solid(m('M8 22L30 2L52 22Z'), side > 0 ? '#F57B66' : '#F6B04B', '', { by: 3 }),
    ) +
    solid('M-14 -22H14L20 50H-20Z', '#FFFFFF', fill('M-30 -8H30V8H-30ZM-30 24H30V38H-30Z', '#F57B66'), soft) +
    fill('M-6 50V43C-6 37 6 37 6 43V50Z', '#4A5A8C') +
    fill('M-12 -34L-50 -46V-22L-12 -28ZM12 -34L50 -46V-22L12 -28Z', '#FFE48A', 'opacity=".75"') +
    solid('M-12 -38H12V-22H-12Z', '#FFE48A', line('M0 -38V-22', '#E0A23B', 2), { by: 2 }) +
    line('M-18 -21H18', '#4A5A8C', 5) +
    solid('M-16 -36C-12 -50 12 -50 16 -36Z', '#4A5A8C', '', { by: 2 }),
}
