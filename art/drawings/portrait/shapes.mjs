/**
 * What every part of a portrait is made of. Portraits are drawn in a square of 1000 units whose middle column is x = 0,
 * with the light from the upper left. Paths use absolute commands without arcs, so that they can be mirrored.
 */
import { palette as p } from '../palette.mjs'

/** The same path on the other side of the middle. */
export const flip = path =>
  path.replace(/([A-Z])([^A-Z]*)/g, (_, command, values) => {
    let across = command !== 'V'
    const mirrored = values.replace(/-?\d*\.?\d+/g, n => {
      const value = across ? String(-Number(n)) : n
      if (command !== 'H' && command !== 'V') across = !across
      return value
    })
    return command + mirrored
  })

/** A part that comes in pairs. */
export const pair = (draw, ...rest) => draw(path => path, 1, ...rest) + draw(flip, -1, ...rest)

const channels = colour => [1, 3, 5].map(i => parseInt(colour.slice(i, i + 2), 16))
export const mix = (one, other, share) => {
  const [a, b] = [channels(one), channels(other)]
  return `#${a
    .map((c, i) =>
      Math.round(c + (b[i] - c) * share)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`
}
export const shade = (colour, depth = 0.24) => mix(colour, '#3A2352', depth)
export const light = (colour, share = 0.35) => mix(colour, '#FFF8E2', share)
export const isDark = colour => channels(colour).reduce((sum, c) => sum + c) < 300
/** Whether two colours are hard to tell apart as grounds. */
export const isAlike = (one, other) => {
  const b = channels(other)
  return channels(one).reduce((sum, c, i) => sum + Math.abs(c - b[i]), 0) < 110
}
export const INK = '#42304A'
export const GOLD = '#F6C14B'
export const SILVER = '#D9E2EE'
export const JADE = '#7ED1B2'

let clips = 0
/** Clip paths are numbered anew for each portrait, so that the same row always gives the same drawing. */
export const beginPortrait = () => (clips = 0)

/** Draws a portrait within a picture, whose own numbers then go on where they were. */
export function within(draw) {
  const before = clips
  const drawing = draw()
  clips = before
  return drawing
}

export function clipped(path, inside) {
  const id = `c${clips++}`
  return `<clipPath id="${id}"><path d="${path}"/></clipPath><g clip-path="url(#${id})">${inside}</g>`
}

/** Everything but what lies within the path. */
export function outside(path, drawing) {
  const id = `c${clips++}`
  return `<clipPath id="${id}"><path clip-rule="evenodd" d="M-600 -100H600V1100H-600Z${path}"/></clipPath><g clip-path="url(#${id})">${drawing}</g>`
}

export const fill = (path, colour, more = '') => `<path d="${path}" fill="${colour}" ${more}/>`
export const line = (path, colour = INK, width = 6, more = '') =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`

/** A form in two steps: its colour where the light falls, its shade along the far edge. `inside` is kept within it. */
export const solid = (path, colour, inside = '', { by = 14, depth = 0.24 } = {}) =>
  fill(path, shade(colour, depth)) +
  clipped(path, fill(path, colour, `transform="translate(${-by} ${-by * 0.7})"`) + inside)

/** A round thing, such as a bead, a pearl or a button. */
export const ball = (x, y, r, colour) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${shade(colour)}"/><circle cx="${x - r * 0.12}" cy="${y - r * 0.12}" r="${r * 0.84}" fill="${colour}"/><circle cx="${x - r * 0.34}" cy="${y - r * 0.36}" r="${r * 0.24}" fill="#fff" opacity=".8"/>`

export const ellipse = (x, y, rx, ry, colour, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${colour}" ${more}/>`

/** Path of an ellipse, for parts that are shaded or clipped. */
export const round = (x, y, rx, ry = rx) => {
  const [a, b] = [rx * 0.5523, ry * 0.5523]
  const n = v => Math.round(v * 10) / 10
  return `M${n(x - rx)} ${n(y)}C${n(x - rx)} ${n(y - b)} ${n(x - a)} ${n(y - ry)} ${n(x)} ${n(y - ry)}C${n(x + a)} ${n(y - ry)} ${n(x + rx)} ${n(y - b)} ${n(x + rx)} ${n(y)}C${n(x + rx)} ${n(y + b)} ${n(x + a)} ${n(y + ry)} ${n(x)} ${n(y + ry)}C${n(x - a)} ${n(y + ry)} ${n(x - rx)} ${n(y + b)} ${n(x - rx)} ${n(y)}Z`
}

export const at = (x, y, drawing, { turn = 0, size = 1 } = {}) =>
  `<g transform="translate(${x} ${y})${turn ? ` rotate(${turn})` : ''}${size === 1 ? '' : ` scale(${size})`}">${drawing}</g>`

/** A flower seen from the front. */
export const flower = (x, y, r, colour, { petals = 5, heart = p.glow, turn = 0 } = {}) =>
  at(
    x,
    y,
    Array.from({ length: petals }, (_, i) => {
      const a = (i * 360) / petals
      return `<ellipse cy="${-r * 0.56}" rx="${r * (petals > 6 ? 0.26 : 0.42)}" ry="${r * 0.5}" transform="rotate(${a})" fill="${i % 2 ? colour : light(colour, 0.25)}"/>`
    }).join('') + `<circle r="${r * 0.24}" fill="${heart}"/>`,
    { turn },
  )
