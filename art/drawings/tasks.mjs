/** What daily and first tasks bring. */
import { mascotDefs } from './mascot.mjs'
import { placeMascot } from './details.mjs'
import { palette as p } from './palette.mjs'
import { linear, radial, sparkle, svg } from './svg.mjs'

/** An open chest: the light comes out of it. */
const chest = (x, y) =>
  `<g transform="translate(${x} ${y})"><path d="M14 62L4 20Q2 4 20 4H120Q138 4 136 20L126 62Z" fill="url(#lid)" stroke="#fff" stroke-width="4"/><path d="M14 62H126L118 44H22Z" fill="#FFF3C9"/><rect x="6" y="58" width="128" height="70" rx="14" fill="url(#box)" stroke="#fff" stroke-width="4"/><path d="M30 60V126M110 60V126" stroke="${p.glow}" stroke-width="9"/><rect x="56" y="50" width="28" height="32" rx="8" fill="${p.glow}" stroke="#fff" stroke-width="4"/><circle cx="70" cy="66" r="5" fill="${p.coralDeep}"/></g>`

const coinAt = (x, y, r) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="url(#coin)" stroke="#fff" stroke-width="4"/><circle cx="${x}" cy="${y}" r="${r * 0.6}" fill="none" stroke="#fff" stroke-opacity=".8" stroke-width="3"/>`

/** The mascot with what has been won, on the upper edge of a dialog. */
const reward = () =>
  svg(
    420,
    300,
    `<circle cx="210" cy="160" r="140" fill="url(#g)"/>${placeMascot('cheer', 90, 6, 240)}${coinAt(66, 214, 24)}${coinAt(356, 196, 20)}${coinAt(330, 246, 26)}${chest(140, 168)}<path d="${sparkle(52, 96, 20)}${sparkle(372, 96, 26)}${sparkle(348, 40, 12)}${sparkle(90, 40, 11)}" fill="${p.glow}"/>`,
    radial('g', [p.glow, 0.6], [p.glow, 0.2], [p.glow, 0]) +
      linear('lid', 90, '#FF9C7E', p.coral) +
      linear('box', 90, p.coral, p.coralDeep) +
      linear('coin', 70, '#FFE48A', '#FFBE45', '#F79A3E') +
      mascotDefs,
  )

export const pictures = { 'task/reward.png': reward }
