/** Covers of the scripts to play, and the places where they happen: tall, calm in the middle, where the lines stand. */
import { landmarks } from './landmarks.mjs'
import { airs, figure, hours, thing, words } from './moments.mjs'
import { ground, groundDefs } from './portrait/grounds.mjs'
import { beginPortrait, light, mix, shade } from './portrait/shapes.mjs'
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

function place({ name, planet, colour, hour, air }, standing = '') {
  beginPortrait()
  const [width, height] = [750, 1624]
  const drift = air
    ? [0, 812]
        .map((y, i) => `<g transform="translate(-160 ${y}) scale(1.128)">${airs[air](seedOf(name) + i)}</g>`)
        .join('')
    : ''
  return svg(
    width,
    height,
    `<g transform="translate(375 424) scale(1.2)">${ground({ planet, ground: colour })}</g><rect width="${width}" height="425" fill="url(#sky)"/><rect y="424" width="${width}" height="300" fill="url(#haze)"/>${veilOf(hour, width, height)}${standing}${drift}`,
    groundDefs(colour) +
      linear('sky', 90, light(colour, 0.15), light(colour, 0.5)) +
      linear('haze', 90, [light(colour, 0.5), 1], [light(colour, 0.5), 0]),
  )
}

/** Where the first play of a newcomer begins: the lamp is lit, far below the lines. */
function lighthouse() {
  const row = { name: 'lighthouse', planet: 'cloud-town', colour: '#4F68B4', hour: 'night', air: 'fireflies' }
  const cloud = (x, y, size, strength) =>
    `<g transform="translate(${x} ${y}) scale(${size})" fill="#8E93CF" opacity="${strength}"><ellipse cx="0" cy="40" rx="150" ry="46"/><circle cx="-50" cy="10" r="52"/><circle cx="36" cy="-6" r="66"/></g>`
  return place(
    row,
    `<g transform="translate(470 1200) scale(5.4)">${landmarks.lighthouse()}</g><rect width="750" height="1624" fill="#28265C" opacity=".2"/>${cloud(170, 1490, 1.5, 0.75)}${cloud(600, 1540, 1.8, 0.9)}${cloud(330, 1600, 1.6, 1)}`,
  )
}

export const content = Object.fromEntries([
  ['scripts/lighthouse-place.webp', lighthouse],
  ...readTable('scripts').flatMap(({ later, ...row }) => {
    const [colour, hour, air] = later.split('/')
    return [
      [`scripts/${row.name}.webp`, () => cover(row)],
      [`scripts/${row.name}-place.webp`, () => place(row)],
      [`scripts/${row.name}-later.webp`, () => place({ ...row, colour, hour, air })],
    ]
  }),
])
