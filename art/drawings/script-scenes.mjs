/** Places of scripts that have a scene of their own: calm in the middle, where the lines stand. */
import { scatter } from './details.mjs'
import { landmarks } from './landmarks.mjs'
import {
  bank,
  cloud,
  dusk,
  fireflies,
  glow,
  H,
  house,
  lightDefs,
  moon,
  night,
  rect,
  stars,
  tree,
  W,
} from './opening.mjs'
import { at, fill, line } from './portrait/shapes.mjs'
import { linear, svg } from './svg.mjs'

/** The sky of an hour, and the clouds under it from far to near. */
const skies = {
  night: {
    defs: night,
    fill: 'url(#night)',
    tree: '#3A4C86',
    rock: ['#4C4A8E', '#2C2A62', '#1B1A44'],
    clouds: [
      ['#9FA0DA', '#656DB6', '#4C56A2'],
      ['#7F86C8', '#4C56A2', '#39428A'],
      ['#5C66B0', '#353E82', '#1B2154'],
    ],
  },
  dusk: {
    defs: dusk,
    fill: 'url(#sky)',
    tree: '#5B4C86',
    rock: ['#8A6AA6', '#5F4A8C', '#3E3268'],
    clouds: [
      ['#FFE0C6', '#E8A2B4', '#C583AC'],
      ['#F6C4C0', '#C886B0', '#94649E'],
      ['#C58CB8', '#80609F', '#4C3C78'],
    ],
  },
}

const lamps = [
  [112, 470, 1],
  [628, 560, 1.2],
  [250, 300, 0.62],
  [520, 200, 0.5],
  [76, 830, 1.3],
  [690, 900, 0.9],
]
/** A paper lamp that has been let go. */
const risingLamp = ([x, y, size]) =>
  at(
    x,
    y,
    glow(0, 0, 92, 'warm', 0.8) +
      fill('M-17 -24C-10 -34 10 -34 17 -24L21 18C12 24 -12 24 -21 18Z', '#F6A14B') +
      fill('M-9 -26C-4 -31 4 -31 9 -26L11 20C4 22 -4 22 -11 20Z', '#FFE1A0'),
    { size },
  )

const roofs = ['#E0705F', '#5F6FB8', '#C9597A', '#4F8F9C']
const street = (y, size, seed, leaves) => {
  const next = scatter(seed)
  return Array.from({ length: 6 }, (_, i) => {
    const x = 20 + i * 142 + next() * 30
    const foot = y + next() * 26
    return tree(x + 72 * size, foot - 4, size * 0.8, leaves) + house(x, foot, size, roofs[(i + seed) % roofs.length])
  }).join('')
}

/** A town above the clouds lets its lamps rise. */
const cloudTown = ({ clouds, tree: leaves }) =>
  `${moon(566, 330, 62)}
  <g opacity=".6">${cloud(170, 640, 0.9, clouds[0])}${cloud(640, 760, 0.6, clouds[0])}</g>
  ${lamps.map(risingLamp).join('')}
  ${bank(1150, 130, clouds[0], 51, { bottom: H })}${street(1230, 0.72, 3, leaves)}
  ${bank(1276, 130, clouds[1], 57, { bottom: H })}${street(1380, 1, 6, leaves)}
  ${bank(1440, 170, clouds[2], 63, { bottom: H })}`

const pine = (x, y, size, colour) =>
  at(
    x,
    y,
    line('M0 0C-6 -90 8 -170 -2 -250M0 -120C30 -130 50 -150 62 -176M0 -170C-30 -176 -46 -196 -56 -214', colour, 12) +
      [
        [62, -184, 66],
        [-56, -222, 60],
        [0, -262, 74],
      ]
        .map(([dx, dy, r]) =>
          fill(
            `M${dx - r} ${dy + 14}C${dx - r * 0.6} ${dy - 34} ${dx + r * 0.6} ${dy - 34} ${dx + r} ${dy + 14}C${dx + r * 0.4} ${dy + 4} ${dx - r * 0.4} ${dy + 4} ${dx - r} ${dy + 14}Z`,
            colour,
          ),
        )
        .join(''),
    { size },
  )

/** An old temple on its hill, which nobody keeps but foxes and ghosts. */
const oldTemple = ({ clouds, rock }) =>
  `${moon(210, 340, 84)}
  <g opacity=".55">${cloud(560, 520, 1, clouds[0])}${cloud(330, 420, 0.7, clouds[0])}</g>
  ${fill('M0 1180C120 1040 210 1110 300 1060C410 990 520 1100 610 1050C680 1020 720 1050 750 1070V1624H0Z', clouds[1][2], 'opacity=".55"')}
  <g opacity=".8">${bank(1150, 110, clouds[0], 71, { bottom: 1400 })}</g>
  ${fill('M0 1420C150 1390 250 1290 400 1270C560 1256 640 1330 750 1350V1624H0Z', 'url(#rock)')}
  ${pine(120, 1410, 0.9, rock[2])}${pine(680, 1376, 1.1, rock[2])}
  ${glow(430, 1200, 260, 'warm', 0.5)}${at(430, 1166, landmarks.ruin(), { size: 2.3 })}
  ${fill('M414 1280C400 1340 330 1390 250 1470L160 1624H420C430 1500 440 1370 446 1280Z', '#FFE6C0', 'opacity=".16"')}
  <g opacity=".5">${bank(1450, 130, clouds[2], 77, { bottom: H })}</g>
  ${fireflies([
    [90, 1130, 22],
    [640, 1180, 26],
    [560, 1400, 20],
    [250, 1420, 24],
    [330, 1230, 14],
  ])}`

const scenes = { 'cloud-town': cloudTown, 'strange-tales': oldTemple }

/** Undefined where the planet's usual ground will do. */
export function sceneOf(planet, hour) {
  const sky = skies[hour]
  return (
    scenes[planet] &&
    svg(
      W,
      H,
      `${rect(0, H, sky.fill)}${stars(900, 61)}${scenes[planet](sky)}${rect(1400, 224, 'url(#low)')}`,
      sky.defs + lightDefs + linear('rock', 90, ...sky.rock) + linear('low', 90, ['#1B1A44', 0], ['#1B1A44', 0.5]),
    )
  )
}
