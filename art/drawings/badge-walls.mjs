/** What the badges of a role hang on. Each wall is a place of its own; the numbers are those of `features/badges/walls.ts`. */
import { ornament } from './ornaments.mjs'
import { stars } from './details.mjs'
import { beginPortrait, line, shade } from './portrait/shapes.mjs'
import { linear, radial, sparkle, svg } from './svg.mjs'

/** The places reach from 0, 0 to 690, 280; a wall goes on for so much around them. */
const [SIDE, ABOVE] = [20, 30]
const [W, H] = [690 + 2 * SIDE, 280 + 2 * ABOVE]
const CORNER = 36

const wall = (ground, drawing, defs) =>
  svg(
    W,
    H,
    `<clipPath id="wall"><rect width="${W}" height="${H}" rx="${CORNER}"/></clipPath><g clip-path="url(#wall)"><rect width="${W}" height="${H}" fill="${ground}"/><g transform="translate(${SIDE} ${ABOVE})">${drawing}</g></g>`,
    defs,
  )

const bulbs = ['#FFC53D', '#F57B66', '#8FC7FF', '#8ADBC4', '#F28ABF']

/** A shelf in a room, under a string of lights, which the dark theme has lit. */
function shelf(isEvening) {
  beginPortrait()
  const [wallpaper, stripe, wood, lit] = isEvening
    ? [['#3B3050', '#4A3A58'], 0.035, ['#7A5446', '#9A6D58', '#5C3D36'], 0.5]
    : [['#FFEBD6', '#FFDDC2'], 0.3, ['#D89C66', '#EDBE8C', '#A66E42'], 0.25]
  const [from, span] = [-20, 243.4]
  const hang = x => -14 + 48 * (1 - ((((x - from) % span) / span) * 2 - 1) ** 2)
  const string = Array.from({ length: 74 }, (_, i) => `${i * 10 - 20} ${hang(i * 10 - 20).toFixed(1)}`)
  const lights = Array.from({ length: 12 }, (_, i) => {
    const [x, colour] = [from + (i + 0.5) * (span / 4), bulbs[i % bulbs.length]]
    const y = (hang(x) + 12).toFixed(1)
    return `<circle cx="${x}" cy="${y}" r="${isEvening ? 26 : 20}" fill="${colour}" opacity="${lit * 0.5}"/><circle cx="${x}" cy="${y}" r="17" fill="${colour}" opacity="${lit}"/><circle cx="${x}" cy="${y}" r="9" fill="${colour}"/>`
  })
  const stripes = Array.from(
    { length: 13 },
    (_, i) => `<rect x="${i * 60 - 20}" y="-30" width="30" height="340" fill="#fff" opacity="${stripe}"/>`,
  )
  return wall(
    'url(#paper)',
    `${stripes.join('')}${line(`M${string.join('L')}`, wood[2], 4)}${lights.join('')}<rect x="-20" y="222" width="730" height="60" fill="url(#fall)"/><path d="M80 222H116V258Q98 262 80 222ZM574 222H610Q592 262 574 258Z" fill="${wood[2]}"/><rect x="-20" y="196" width="730" height="28" fill="${wood[0]}"/><rect x="-20" y="196" width="730" height="9" fill="${wood[1]}"/><path d="M40 212H180M250 216H330M420 211H560M600 217H690" stroke="${wood[2]}" stroke-width="3" stroke-linecap="round" opacity=".5"/>`,
    linear('paper', 90, ...wallpaper) + linear('fall', 90, [wood[2], 0.4], [wood[2], 0]),
  )
}

/** A night sky: the places are the stars of one constellation, and the moon stands where none is. */
function night() {
  beginPortrait()
  const places = [
    [63, 200],
    [133, 80],
    [203, 200],
    [343, 88],
    [483, 200],
    [553, 80],
    [623, 200],
  ]
  return wall(
    'url(#sky)',
    `<g transform="translate(-20 -30)">${stars(W, H, 46, 91)}</g><path d="M${places.map(([x, y]) => `${x} ${y}`).join('L')}" fill="none" stroke="#FFE6A8" stroke-width="4" stroke-dasharray="1 13" stroke-linecap="round"/>
    <circle cx="343" cy="240" r="90" fill="url(#shine)"/>${ornament('moon', 343, 234, 84, { colours: ['#FFE08A'] })}<path d="${sparkle(413, 190, 12)}${sparkle(276, 246, 9)}${sparkle(24, 60, 10)}${sparkle(668, 66, 11)}" fill="#FFE9B0"/>
    <path d="M-20 310V284Q90 250 210 276T430 280T710 262V310Z" fill="#1F1A44"/>`,
    linear('sky', 80, '#2A2560', '#54438F', '#9A5F96') + radial('shine', ['#FFE08A', 0.5], ['#FFE08A', 0]),
  )
}

/** The open lid of a jewel case: quilted velvet in a gilded frame. */
function velvet() {
  beginPortrait()
  const quilt = Array.from(
    { length: 20 },
    (_, i) => `M${i * 58 - 220} -30L${i * 58 + 120} 310M${i * 58 - 220} 310L${i * 58 + 120} -30`,
  )
  const corner = (x, y, turn) =>
    `<g transform="translate(${x} ${y}) rotate(${turn})"><path d="M0 0H86Q70 26 44 26Q44 44 26 44Q26 70 0 86Z" fill="url(#gold)"/><circle cx="24" cy="24" r="9" fill="#FFF6D8"/></g>`
  return wall(
    'url(#cloth)',
    `<path d="${quilt.join('')}" stroke="#5E1230" stroke-width="4" opacity=".55"/><path d="${quilt.join('')}" stroke="#E0607E" stroke-width="1.500" opacity=".5" transform="translate(0 3)"/><rect x="-11" y="-21" width="712" height="322" rx="28" fill="none" stroke="${shade('#C98A2B', 0.3)}" stroke-width="18"/><rect x="-12" y="-22" width="714" height="324" rx="28" fill="none" stroke="url(#gold)" stroke-width="14"/>${corner(-20, -30, 0)}${corner(710, -30, 90)}${corner(710, 310, 180)}${corner(-20, 310, 270)}`,
    radial('cloth', ['#C23A5E', 1], ['#9C2448', 1, 0.7], ['#741836', 1]) +
      linear('gold', 40, '#FFF0B0', '#E0A23A', '#FFE08A', '#C98A2B'),
  )
}

export const pictures = {
  'badge/wall-row.webp': () => shelf(false),
  'badge/wall-row-dark.webp': () => shelf(true),
  'badge/wall-honeycomb-b.webp': night,
  'badge/wall-honeycomb-a.webp': velvet,
}
