/** Titles beside a name: a flat pill with a mark and a word, to be read at 18 pixels. */
import { ornament } from './ornaments.mjs'
import { beginPortrait } from './portrait/shapes.mjs'
import { lettering, svg } from './svg.mjs'
import { readTable } from './table.mjs'

const HEIGHT = 72
const LETTER = 47

function title({ name, colour, ink, mark }) {
  beginPortrait()
  const [kind, ...colours] = mark.split(':')
  const width = 76 + [...name].length * LETTER + 24
  return svg(
    width,
    HEIGHT,
    `<rect width="${width}" height="${HEIGHT}" rx="${HEIGHT / 2}" fill="${colour}"/><circle cx="36" cy="36" r="29" fill="#fff"/>${ornament(kind, 36, 36, 44, { colours })}<path d="${lettering(name, 74, 53, LETTER, { font: 'bold', anchor: 'start' })}" fill="${ink}"/>`,
  )
}

export const content = Object.fromEntries(readTable('titles').map(row => [`titles/${row.key}.png`, () => title(row)]))
