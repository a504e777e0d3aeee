/** Cards of bonds, and of masters with their apprentices: a scene in a border that tells the card's quality. */
import { border, foil, frameDefs, HEIGHT, qualities, seat, splendour, WIDTH } from './card-frames.mjs'
import { motifs } from './card-motifs.mjs'
import { cord } from './card-parts.mjs'
import { ornament, ornaments } from './ornaments.mjs'
import { ground, groundDefs } from './portrait/grounds.mjs'
import { beginPortrait, isAlike, light, mix, shade } from './portrait/shapes.mjs'
import { lettering, linear, radial, resized, sparkle, svg } from './svg.mjs'
import { readTable } from './table.mjs'

const thing = (text, x, y, size, options = {}) => {
  const [kind, ...colours] = text.split(':')
  return ornament(kind, x, y, size, { colours, ...options })
}

const scene = look => `<g transform="translate(285 0) scale(.76)">${ground(look)}</g>`
const rounded = `<clipPath id="card"><rect width="${WIDTH}" height="${HEIGHT}" rx="46"/></clipPath>`

/** The middles of the faces, as server/bonds/cards.ts places them. */
const places = {
  2: [
    [112, 128],
    [443, 591],
  ],
  4: [
    [112, 196],
    [458, 196],
    [138, 566],
    [432, 566],
  ],
}

/** Each star shows the bond in another light: morning, sunset, night, the northern lights, dusk, and gold on black. */
const lights = ['#FFA928', '#EE3F7C', '#2A3BB8', '#0A9A94', '#7A22C8', '#1E1440']
/** Instead of a light that the card has from the beginning. */
const OTHER = '#12A36A'
const lightOf = (colour, stars) => {
  if (!stars) return colour
  const tint = lights[stars - 1]
  return mix(colour, isAlike(colour, tint) ? OTHER : tint, 0.86)
}

/** A red thread runs from face to face behind the thing that the card is told by. */
function bondCard({ name, quality: key, planet, colour, members, motif, air }, stars = 0) {
  beginPortrait()
  const quality = qualities[key]
  const lit = lightOf(colour, stars)
  const [x, y] = members === '2' ? [285, 366] : [285, 380]
  const size = members === '2' ? 1.04 : 0.92
  const thread =
    members === '2'
      ? 'M112 128C-10 330 60 600 285 400C500 200 590 420 443 591'
      : 'M112 196C200 90 370 90 458 196C560 330 540 450 432 566C360 660 210 660 138 566C30 450 10 330 112 196Z'
  const drift = [
    [300, 84, 36],
    [400, 140, 44],
    [72, 300, 32],
    [512, 330, 38],
    [128, 520, 44],
    [230, 640, 38],
    [332, 610, 30],
  ]
  const outline = quality.worth > 2 ? '#FFF1B0' : '#FFFFFF'
  return svg(
    WIDTH,
    HEIGHT,
    `<g clip-path="url(#card)"><g filter="url(#far)">${scene({ planet, ground: lit })}</g><rect width="${WIDTH}" height="${HEIGHT}" fill="url(#veil)"/>${foil(quality, stars, x, y)}${splendour(stars, x, y)}<circle cx="${x}" cy="${y}" r="300" fill="url(#light)"/>${drift
      .map(([cx, cy, across], i) => thing(air, cx, cy, across, { turn: ((i * 47) % 60) - 30 }))
      .join(
        '',
      )}${cord(thread)}<g filter="url(#raised)"><g transform="translate(${x} ${y}) scale(${size})">${motifs[motif](colour, quality.metal[1])}</g></g></g>${border(quality)}${places[members].map(([cx, cy], i) => seat(cx, cy, quality, i % 2 === 1)).join('')}${plaque(name, quality)}`,
    rounded +
      groundDefs(lit) +
      frameDefs(quality) +
      radial('light', ['#FFFFFF', 0.7 - stars * 0.08], ['#FFF8E2', 0.32 - stars * 0.04, 0.5], ['#FFF8E2', 0]) +
      linear('veil', 90, [light(lit, 0.5), 0.2], [lit, 0.1, 0.5], [shade(lit, 0.7), 0.85]) +
      '<filter id="far"><feGaussianBlur stdDeviation="3"/></filter>' +
      raised(outline, shade(lit, 0.75)),
  )
}

/** Lifts a drawing off its ground: a pale contour, a shadow, and light along its upper edges. */
const raised = (contour, dark) =>
  `<filter id="raised" x="-20%" y="-20%" width="140%" height="140%"><feMorphology in="SourceAlpha" operator="dilate" radius="5" result="wide"/><feGaussianBlur in="wide" stdDeviation="1" result="edge"/><feFlood flood-color="${contour}"/><feComposite in2="edge" operator="in" result="contour"/><feGaussianBlur in="wide" stdDeviation="10"/><feOffset dy="14" result="under"/><feFlood flood-color="${dark}" flood-opacity=".6"/><feComposite in2="under" operator="in" result="shadow"/><feGaussianBlur in="SourceAlpha" stdDeviation="7" result="soft"/><feSpecularLighting in="soft" surfaceScale="5" specularConstant=".6" specularExponent="34" lighting-color="#FFF8E2"><feDistantLight azimuth="235" elevation="42"/></feSpecularLighting><feComposite in2="SourceAlpha" operator="in" result="shine"/><feMerge><feMergeNode in="shadow"/><feMergeNode in="contour"/><feMergeNode in="SourceGraphic"/><feMergeNode in="shine"/></feMerge></filter>`

/** The card's name on its lower edge. */
function plaque(name, { metal: [pale, , deep], enamel, worth }) {
  const half = 40 + name.length * 19
  const shape = `M${285 - half} 696H${285 + half}L${285 + half + 20} 719L${285 + half} 742H${285 - half}L${285 - half - 20} 719Z`
  return `<path d="${shape}" fill="${deep}" stroke="${deep}" stroke-width="12" stroke-linejoin="round"/><path d="${shape}" fill="${shade(enamel, worth ? 0.42 : 0.6)}" stroke="url(#metal)" stroke-width="7" stroke-linejoin="round"/><path d="${lettering(name, 285, 733, 38, { font: 'brush', spacing: 4 })}" fill="${pale}"/>`
}

/** The master's and the apprentice's row stand at the upper and lower edge; the middle is left for the card's own picture. */
function apprenticeCard({ quality, planet, colour, air }) {
  beginPortrait()
  const shelf = y =>
    `<rect x="34" y="${y}" width="${WIDTH - 68}" height="150" rx="75" fill="#fff" opacity=".5"/><rect x="34" y="${y}" width="${WIDTH - 68}" height="150" rx="75" fill="none" stroke="#fff" stroke-width="4" opacity=".8"/>`
  return svg(
    WIDTH,
    HEIGHT,
    `<g clip-path="url(#card)">${scene({ planet, ground: colour })}${foil(qualities[quality], 0, 285, 380)}<circle cx="285" cy="380" r="190" fill="url(#light)"/>${shelf(34)}${shelf(576)}${[
      [70, 250, 44],
      [500, 270, 52],
      [76, 500, 54],
      [492, 510, 42],
    ]
      .map(([x, y, size], i) => thing(air, x, y, size, { turn: i * 25 - 40 }))
      .join('')}</g>${border(qualities[quality])}`,
    rounded +
      groundDefs(colour) +
      frameDefs(qualities[quality]) +
      radial('light', ['#FFFFFF', 0.95], ['#FFFFFF', 0.6, 0.6], ['#FFFFFF', 0]),
  )
}

/** The picture in the middle of an apprentice's card, 295 units square. */
function apprenticeSign({ colour, sign }) {
  beginPortrait()
  const [kind, ...colours] = sign.split(':')
  return svg(
    296,
    296,
    `<circle cx="148" cy="148" r="132" fill="${shade(colour, 0.3)}"/><circle cx="148" cy="145" r="131" fill="url(#metal)"/><circle cx="148" cy="146" r="115" fill="url(#face)"/><g transform="translate(148 146) scale(1.6)">${ornaments[kind](...colours)}</g><path d="${sparkle(48, 60, 20)}${sparkle(252, 84, 26)}${sparkle(236, 232, 14)}" fill="#FFF3B0"/>`,
    linear('metal', 50, '#FFF3C2', '#F6C14B', '#E59A2E', '#FFE08A') +
      radial('face', [light(colour, 0.7), 1], [mix(colour, '#FFFFFF', 0.2), 1], [colour, 1]),
  )
}

export const content = Object.fromEntries([
  ...readTable('bond-cards').flatMap(row =>
    Array.from({ length: qualities[row.quality].worth + 2 }, (_, stars) => [
      `bonds/${row.key}${stars ? `-${stars}` : ''}.webp`,
      // Two thirds of the pixels that phones have there: nobody sees the others, and each card has many faces.
      () => resized(bondCard(row, stars), 380, 507),
    ]),
  ),
  ...readTable('apprentice-cards').flatMap(row => [
    [`apprentices/${row.key}.webp`, () => apprenticeCard(row)],
    [`apprentices/${row.key}-sign.png`, () => apprenticeSign(row)],
  ]),
])
