/** What the operators point at, above the first posts: a few words and who says them. */
import { airs, figure, words } from './moments.mjs'
import { ground, groundDefs } from './portrait/grounds.mjs'
import { beginPortrait, shade } from './portrait/shapes.mjs'
import { lettering, linear, svg } from './svg.mjs'
import { readTable } from './table.mjs'

const [WIDTH, HEIGHT] = [1040, 334]

function banner({ name, planet, colour, air, figures, title, words: line }) {
  beginPortrait()
  return svg(
    WIDTH,
    HEIGHT,
    `<g transform="translate(550 -150) scale(1.06)">${ground({ planet, ground: colour })}</g>${airs[air](name.length)}${words(
      figures,
    )
      .map((text, index) => figure(text, index, HEIGHT + 40))
      .join('')}<rect width="${WIDTH}" height="${HEIGHT}" fill="url(#calm)"/>` +
      `<path d="${lettering(title, 52, 160, 66, { anchor: 'start' })}" fill="#fff"/>` +
      `<path d="${lettering(line, 54, 222, 30, { anchor: 'start' })}" fill="#fff" opacity=".9"/>`,
    groundDefs(colour) +
      linear('calm', 0, [shade(colour, 0.3), 1], [shade(colour, 0.25), 0.9, 0.3], [shade(colour, 0.1), 0, 0.66]),
  )
}

export const content = Object.fromEntries(
  readTable('banners').map(row => [`banners/${row.name}.webp`, () => banner(row)]),
)
