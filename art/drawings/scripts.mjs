/** Covers of the scripts to play, and the places where they happen: tall, calm in the middle, where the lines stand. */
import { airs, figure, hours, thing, words } from './moments.mjs'
import { ground, groundDefs } from './portrait/grounds.mjs'
import { beginPortrait, light, mix, shade } from './portrait/shapes.mjs'
import { sceneOf } from './script-scenes.mjs'
import { linear, svg } from './svg.mjs'
import { readTable } from './table.mjs'

const seedOf = name => [...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0)

function veilOf(hour, width, height) {
  const [tint, strength] = hours[hour || 'day']() || []
  return tint ? `<rect width="${width}" height="${height}" fill="${tint}" opacity="${strength}"/>` : ''
}

function cover({ name, planet, colour, hour, air, figures, things }) {
  beginPortrait()
  const [width, height] = [600, 800]
  const drift = air ? `<g transform="translate(-230 0) scale(1.112)">${airs[air](seedOf(name))}</g>` : ''
  const behind = words(things).filter(text => text.startsWith('<'))
  const before = words(things).filter(text => !text.startsWith('<'))
  return svg(
    width,
    height,
    `<g transform="translate(300 -60) scale(.9)">${ground({ planet, ground: colour })}</g>${veilOf(hour, width, height)}${behind
      .map(text => thing(text.slice(1)))
      .join('')}<rect y="440" width="${width}" height="360" fill="url(#floor)"/>${words(figures)
      .map((text, i) => figure(text, i, height))
      .join('')}${before.map(thing).join('')}${drift}`,
    groundDefs(colour) + linear('floor', 90, [shade(colour, 0.4), 0], [mix(shade(colour, 0.5), '#28265C', 0.3), 0.6]),
  )
}

function place({ name, planet, colour, hour, air }) {
  beginPortrait()
  const scene = sceneOf(planet, hour)
  if (scene) return scene
  const [width, height] = [750, 1624]
  const drift = air
    ? [0, 812]
        .map((y, i) => `<g transform="translate(-160 ${y}) scale(1.128)">${airs[air](seedOf(name) + i)}</g>`)
        .join('')
    : ''
  return svg(
    width,
    height,
    `<g transform="translate(375 424) scale(1.2)">${ground({ planet, ground: colour })}</g><rect width="${width}" height="425" fill="url(#sky)"/><rect y="424" width="${width}" height="300" fill="url(#haze)"/>${veilOf(hour, width, height)}${drift}`,
    groundDefs(colour) +
      linear('sky', 90, light(colour, 0.15), light(colour, 0.5)) +
      linear('haze', 90, [light(colour, 0.5), 1], [light(colour, 0.5), 0]),
  )
}

export const content = Object.fromEntries(
  readTable('scripts').flatMap(({ later, ...row }) => {
    const [colour, hour, air] = later.split('/')
    return [
      [`scripts/${row.name}.webp`, () => cover(row)],
      [`scripts/${row.name}-place.webp`, () => place(row)],
      [`scripts/${row.name}-later.webp`, () => place({ ...row, colour, hour, air })],
    ]
  }),
)
