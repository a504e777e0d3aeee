/** Cards of bonds, and of masters with their apprentices: a scene in a border that tells the card's quality. */
import { ornament, ornaments } from './ornaments.mjs'
import { ground, groundDefs } from './portrait/grounds.mjs'
import { beginPortrait, ellipse, light, line, mix, shade } from './portrait/shapes.mjs'
import { linear, radial, sparkle, svg } from './svg.mjs'
import { readTable } from './table.mjs'

const [WIDTH, HEIGHT] = [570, 760]

/** Colours of the border, and what sits in its corners and on its upper edge. */
const qualities = {
  N: { metal: ['#E4E8EE', '#A3ABB8'] },
  R: { metal: ['#CDEFDB', '#55B98C'], corner: 'leaf:#55B98C' },
  SR: { metal: ['#D3E8FF', '#4C93EA'], corner: 'gem:#4C93EA' },
  SSR: { metal: ['#E6D6FF', '#8B5FE0'], corner: 'star:#B58AF5', top: 'gem:#B58AF5' },
  SP: { metal: ['#FFDCEA', '#EE5C9A'], corner: 'flower:#F28AB5', top: 'heart:#EE5C9A' },
  UR: { metal: ['#FFF0B8', '#E8982A'], corner: 'gem:#E5484D', top: 'crown:#F6C14B:#E5484D', hasWings: true },
}

const thing = (text, x, y, size, options = {}) => {
  const [kind, ...colours] = text.split(':')
  return ornament(kind, x, y, size, { colours, ...options })
}

function border({ metal: [pale, deep], corner, top, hasWings }) {
  const frame = (inset, colour, width) =>
    `<rect x="${inset}" y="${inset}" width="${WIDTH - 2 * inset}" height="${HEIGHT - 2 * inset}" rx="${46 - inset}" fill="none" stroke="${colour}" stroke-width="${width}"/>`
  const corners = [
    [34, 34, -45],
    [WIDTH - 34, 34, 45],
    [WIDTH - 34, HEIGHT - 34, 135],
    [34, HEIGHT - 34, -135],
  ]
  return `${frame(9, shade(deep, 0.24), 18)}${frame(8, 'url(#metal)', 14)}${frame(22, light(pale, 0.5), 3)}${corner ? corners.map(([x, y, turn]) => thing(corner, x, y, 50, { turn })).join('') : ''}${hasWings ? thing('wing:#FFF4D6', WIDTH / 2 + 60, 50, 70) + thing('wing:#FFF4D6', WIDTH / 2 - 60, 50, 70, { isMirrored: true }) : ''}${top ? thing(top, WIDTH / 2, 40, 62) : ''}`
}

const scene = look => `<g transform="translate(285 0) scale(.76)">${ground(look)}</g>`
const rounded = `<clipPath id="card"><rect width="${WIDTH}" height="${HEIGHT}" rx="46"/></clipPath>`
const metalOf = ({ metal: [pale, deep] }) => linear('metal', 40, pale, deep, pale, deep, pale)

/** Where the heads of the bonded stand unless the card's item says otherwise. */
const places = {
  2: [
    [158, 214],
    [386, 518],
  ],
  4: [
    [158, 288],
    [330, 288],
    [158, 516],
    [330, 516],
  ],
}

/** A red thread ties the places together, with the bond's own sign in the middle. */
function bondCard({ quality, planet, colour, members, sign, air }) {
  beginPortrait()
  const heads = places[members]
  const look = { planet, ground: colour }
  const thread =
    members === '2'
      ? 'M158 214C330 170 470 260 330 350C200 430 120 560 386 518'
      : 'M158 288C210 236 278 236 330 288C390 340 390 464 330 516C278 568 210 568 158 516C98 464 98 340 158 288Z'
  const [x, y, size] = members === '2' ? [290, 372, 128] : [244, 402, 88]
  const drift = [
    [78, 96, 40],
    [486, 110, 52],
    [500, 300, 34],
    [66, 420, 46],
    [110, 650, 56],
    [490, 668, 42],
    [250, 90, 28],
    [300, 676, 34],
  ]
  return svg(
    WIDTH,
    HEIGHT,
    `<g clip-path="url(#card)">${scene(look)}<rect width="${WIDTH}" height="${HEIGHT}" fill="url(#veil)"/>${drift.map(([cx, cy, size], i) => `<g opacity="${i % 2 ? 0.95 : 0.7}">${thing(air, cx, cy, size, { turn: ((i * 47) % 60) - 30 })}</g>`).join('')}
    ${heads.map(([cx, cy]) => `<circle cx="${cx}" cy="${cy}" r="104" fill="url(#light)"/>`).join('')}${line(thread, '#B5263A', 9)}${line(thread, '#F4526B', 5)}
    ${ellipse(x, y, size * 0.7, size * 0.7, '#FFFFFF', 'opacity=".9"')}${thing(sign, x, y, size)}<path d="${sparkle(x + size * 0.9, y - size * 0.6, 16)}${sparkle(x - size * 0.86, y + size * 0.57, 12)}" fill="#FFF3B0"/></g>${border(qualities[quality])}`,
    rounded +
      groundDefs(colour) +
      metalOf(qualities[quality]) +
      radial('light', ['#FFFFFF', 0.95], ['#FFFFFF', 0.5, 0.55], ['#FFFFFF', 0]) +
      linear('veil', 90, [light(colour, 0.7), 0.35], [colour, 0.1], [shade(colour, 0.4), 0.35]),
  )
}

/** The master's and the apprentice's row stand at the upper and lower edge; the middle is left for the card's own picture. */
function apprenticeCard({ quality, planet, colour, air }) {
  beginPortrait()
  const shelf = y =>
    `<rect x="34" y="${y}" width="${WIDTH - 68}" height="150" rx="75" fill="#fff" opacity=".5"/><rect x="34" y="${y}" width="${WIDTH - 68}" height="150" rx="75" fill="none" stroke="#fff" stroke-width="4" opacity=".8"/>`
  return svg(
    WIDTH,
    HEIGHT,
    `<g clip-path="url(#card)">${scene({ planet, ground: colour })}<circle cx="285" cy="380" r="190" fill="url(#light)"/>${shelf(34)}${shelf(576)}${[
      [70, 250, 44],
      [500, 270, 52],
      [76, 500, 54],
      [492, 510, 42],
    ]
      .map(([x, y, size], i) => thing(air, x, y, size, { turn: i * 25 - 40 }))
      .join('')}</g>${border(qualities[quality])}`,
    rounded +
      groundDefs(colour) +
      metalOf(qualities[quality]) +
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
  ...readTable('bond-cards').map(row => [`bonds/${row.key}.webp`, () => bondCard(row)]),
  ...readTable('apprentice-cards').flatMap(row => [
    [`apprentices/${row.key}.webp`, () => apprenticeCard(row)],
    [`apprentices/${row.key}-sign.png`, () => apprenticeSign(row)],
  ]),
])
