/** What comes to meet the visitors of a home: a moment of each animation, over the house that the app plays it on. */
import { ornament } from './ornaments.mjs'
import { beginPortrait } from './portrait/shapes.mjs'
import { emoji, linear, svg } from './svg.mjs'

const hill = (y, colour) => `<path d="M0 ${y}Q70 ${y - 34} 130 ${y - 8}T240 ${y - 22}V320H0Z" fill="${colour}"/>`

/** Sky above and below, then each thing with its place, size and turn. */
const moments = {
  bubble: [
    ['#8FC7F2', '#FCEBF4'],
    [
      ['🫧', 62, 70, 74],
      ['🫧', 168, 108, 58],
      ['🫧', 118, 34, 40],
      ['🫧', 196, 44, 46],
      ['🫧', 44, 158, 44],
      ['🫧', 200, 190, 64],
    ],
  ],
  plants: [
    ['#A9DDF2', '#FFF6DC'],
    [
      ['🌿', 34, 258, 62, -8],
      ['🌷', 76, 272, 66, 6],
      ['🌻', 126, 264, 78, -5],
      ['🌸', 172, 276, 58, 8],
      ['🌼', 212, 262, 62, -6],
      ['🌱', 106, 300, 40],
    ],
  ],
  cat: [
    ['#F7B98F', '#FFEBD2'],
    [
      ['🐈', 112, 246, 128],
      ['❤️', 176, 158, 42, 10],
      ['🐾', 214, 292, 26, -90],
      ['🐾', 182, 302, 26, -90],
    ],
  ],
  magpie: [
    ['#F0909A', '#FFE3C2'],
    [
      ['🐦‍⬛', 70, 72, 78, -8],
      ['🐦‍⬛', 164, 50, 56, 6],
      ['🐦‍⬛', 186, 124, 66, -10],
      ['🐦‍⬛', 52, 150, 46, 8],
    ],
  ],
}

function welcome([sky, things]) {
  beginPortrait()
  const house = ornament('house', 122, 208, 96, { colours: ['#F57B66'] })
  const thing = ([character, x, y, size, turn = 0]) =>
    emoji(character, x - size / 2, y - size / 2, size, `transform="rotate(${turn} ${x} ${y})"`)
  return svg(
    240,
    320,
    `<g clip-path="url(#c)"><rect width="240" height="320" fill="url(#sky)"/>${hill(236, '#A9DDB8')}${house}${hill(272, '#8CCFA2')}${things.map(thing).join('')}</g>`,
    `<clipPath id="c"><rect x="20" y="10" width="200" height="300" rx="26"/></clipPath>${linear('sky', 90, ...sky)}`,
  )
}

export const content = Object.fromEntries(
  Object.entries(moments).map(([name, moment]) => [`welcomes/${name}.png`, () => welcome(moment)]),
)
