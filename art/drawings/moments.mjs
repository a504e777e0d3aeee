/** Moments that characters post: a few of them in their world, with what they hold dear and what they say. */
import { specks } from './details.mjs'
import { ornament } from './ornaments.mjs'
import { ground, groundDefs } from './portrait/grounds.mjs'
import { portrait, readLook } from './portrait/index.mjs'
import { inMood } from './portrait/moods.mjs'
import { beginPortrait, light, mix, shade, within } from './portrait/shapes.mjs'
import { emoji, lettering, linear, radial, sparkle, svg } from './svg.mjs'
import { readTable } from './table.mjs'

const [WIDTH, HEIGHT] = [960, 720]

const characters = Object.fromEntries(readTable('portraits').map(row => [row.name, row]))
export const words = text => text.split(' ').filter(Boolean)

/** "name/mood@x:size", standing on the edge at `floor`. Each figure numbers its clips from 0, so they get its own letter. */
export function figure(text, index, floor = HEIGHT) {
  const [who, place] = text.split('@')
  const [name, mood] = who.split('/')
  const [x, size = 560] = place.split(':').map(Number)
  const look = readLook(characters[name])
  const drawing = within(() => portrait(mood ? inMood(look, mood, 0) : look, { onGround: false }))
    .replace(/ width="\d+" height="\d+"/, ` x="${x - size / 2}" y="${floor - size}" width="${size}" height="${size}"`)
    .replace(/(id="|url\(#)c(\d)/g, `$1figure${index}-$2`)
    .replace(/<defs>.*?<\/defs>/, '')
  return drawing
}

/** "kind:colour@x,y:size" or an emoji instead of the kind. */
export function thing(text) {
  const [what, place] = text.split('@')
  const [kind, ...colours] = what.split(':')
  const [at, size = '100', turn = '0'] = place.split(':')
  const [x, y] = at.split(',').map(Number)
  return /^[a-z]/.test(kind)
    ? ornament(kind, x, y, Number(size), { colours, turn: Number(turn) })
    : emoji(kind, x - size / 2, y - size / 2, Number(size), `transform="rotate(${turn} ${x} ${y})"`)
}

/** "text@x,y": a bubble whose tail points down, away from the middle. */
export function speech(text) {
  const [said, place] = text.split('@')
  const [x, y] = place.split(',').map(Number)
  const lines = said.split('|')
  const width = Math.max(...lines.map(line => [...line].length)) * 42 + 56
  const height = lines.length * 54 + 34
  const tail = x < WIDTH / 2 ? 1 : -1
  return (
    `<path d="M${x + tail * 10} ${y + height / 2 - 8}l${tail * 40} 44l${-tail * 2} -52z" fill="#fff"/>` +
    `<rect x="${x - width / 2}" y="${y - height / 2}" width="${width}" height="${height}" rx="36" fill="#fff"/>` +
    lines
      .map((line, i) => `<path d="${lettering(line, x, y - height / 2 + 60 + i * 54, 42)}" fill="#4A3D52"/>`)
      .join('')
  )
}

const drifting = (count, seed, draw) => `<g>${specks(WIDTH, HEIGHT, count, seed, draw)}</g>`
const small =
  (kind, colour, least = 18) =>
  (x, y, n) =>
    ornament(kind, x, y, least + n * 22, { colours: [colour], turn: n * 360 })

export const airs = {
  petals: seed => drifting(22, seed, small('leaf', '#FFC4D6', 14)),
  leaves: seed => drifting(16, seed, small('leaf', '#F2B25C', 18)),
  snow: seed =>
    drifting(60, seed, (x, y, n) => `<circle cx="${x}" cy="${y}" r="${3 + n * 8}" fill="#fff" opacity=".85"/>`),
  rain: seed =>
    drifting(
      70,
      seed,
      (x, y, n) => `<path d="M${x} ${y}l-${8 + n * 8} ${40 + n * 40}" stroke="#fff" stroke-width="3" opacity=".45"/>`,
    ),
  stars: seed =>
    drifting(
      26,
      seed,
      (x, y, n) => `<path d="${sparkle(x, y * 0.6, 6 + n * 14)}" fill="#FFF3B0" opacity="${0.5 + n / 2}"/>`,
    ),
  fireflies: seed =>
    `<defs>${radial('firefly', ['#FFF0B0', 0.9], ['#FFDC7A', 0.35, 0.3], ['#FFC96B', 0])}</defs>` +
    drifting(
      20,
      seed,
      (x, y, n) =>
        `<circle cx="${x}" cy="${y}" r="${18 + n * 22}" fill="url(#firefly)"/><circle cx="${x}" cy="${y}" r="${(1.5 + n * 2).toFixed(1)}" fill="#FFFBE6"/>`,
    ),
  hearts: seed => drifting(12, seed, small('heart', '#FF9CB0', 16)),
  notes: seed => drifting(12, seed, small('note', '#FFFFFF', 22)),
}

/** The colour that an hour lays over the world. */
export const hours = {
  day: () => '',
  dusk: () => ['#F58A5C', 0.26],
  night: () => ['#28265C', 0.56],
}

const board = colour =>
  colour &&
  `<path d="M-10 610H970V730H-10Z" fill="${colour}"/><path d="M-10 610H970V628H-10Z" fill="${light(colour, 0.3)}"/><path d="M-10 700H970V730H-10Z" fill="${shade(colour, 0.2)}"/>`

function moment({ name, planet, colour, hour, air, table, figures, things, said }) {
  beginPortrait()
  const behind = `<g transform="translate(480 -150) scale(.98)">${ground({ planet, ground: colour })}</g>`
  const [tint, strength] = hours[hour || 'day']() || []
  const veil = tint ? `<rect width="${WIDTH}" height="${HEIGHT}" fill="${tint}" opacity="${strength}"/>` : ''
  const seed = [...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0)
  return svg(
    WIDTH,
    HEIGHT,
    `${behind}${veil}${air === 'stars' ? airs.stars(seed) : ''}${words(things)
      .filter(text => text.startsWith('<'))
      .map(text => thing(text.slice(1)))
      .join('')}<rect y="420" width="${WIDTH}" height="300" fill="url(#floor)"/>${words(figures)
      .map((text, i) => figure(text, i))
      .join('')}${board(table)}${words(things)
      .filter(text => !text.startsWith('<'))
      .map(thing)
      .join('')}${air && air !== 'stars' ? airs[air](seed) : ''}${words(said).map(speech).join('')}`,
    groundDefs(colour) + linear('floor', 90, [shade(colour, 0.4), 0], [mix(shade(colour, 0.5), '#28265C', 0.3), 0.5]),
  )
}

export const content = Object.fromEntries(
  readTable('moments').map(row => [`moments/${row.name}.webp`, () => moment(row)]),
)
