/** Gifts by their price class: a thing, a thing on its stage, a treasure in its glory. */
import { placeMascot } from './details.mjs'
import { mascotDefs } from './mascot.mjs'
import { ornament } from './ornaments.mjs'
import { beginPortrait, ellipse, GOLD, light, line, shade } from './portrait/shapes.mjs'
import { emoji, linear, radial, sparkle, svg } from './svg.mjs'
import { readTable } from './table.mjs'

/** What a treasure shows: the mascot, a picture that fills the ring, or a thing that stands out of it. */
function inside(thing) {
  if (thing === 'mascot') return placeMascot('hello', 52, 44, 136)
  if (FILLING.has(thing))
    return `<clipPath id="ring"><circle cx="120" cy="112" r="67"/></clipPath><g clip-path="url(#ring)">${emoji(thing, 42, 34, 156)}</g>`
  return emoji(thing, 48, 36, 144)
}
const FILLING = new Set(['🎆', '🌌'])

const glow = tint => radial('glow', [light(tint, 0.5), 0.48], [tint, 0.22, 0.62], [tint, 0])

const stages = {
  1: (thing, tint) =>
    `<circle cx="120" cy="122" r="104" fill="url(#glow)"/>${ellipse(120, 212, 58, 9, '#5A4A6B', 'opacity=".18"')}${emoji(thing, 42, 42, 156)}<path d="${sparkle(38, 74, 13)}${sparkle(204, 56, 17)}${sparkle(208, 164, 9)}" fill="${light(tint, 0.2)}"/>`,
  2: (thing, tint, extra) =>
    `<circle cx="120" cy="112" r="108" fill="url(#glow)"/>${line('M34 120C34 6 206 6 206 120C206 150 196 170 180 184M34 120C34 150 44 170 60 184', 'url(#rim)', 7)}
    <path d="M38 214Q24 214 24 200Q24 186 42 185Q48 168 70 172Q84 158 104 168Q122 156 142 168Q162 158 174 172Q196 168 200 186Q216 187 216 201Q216 214 200 214Z" fill="${shade(tint, 0.1)}"/><path d="M40 209Q28 208 28 198Q29 189 44 189Q50 173 70 177Q84 163 104 173Q122 161 142 173Q160 163 172 176Q192 173 197 190Q211 191 211 200Q211 209 198 209Z" fill="#fff"/>
    ${emoji(thing, 50, 38, 140)}${extra ? emoji(extra, 152, 134, 62) : ''}<path d="${sparkle(30, 62, 14)}${sparkle(208, 50, 18)}" fill="${GOLD}"/>`,
  3: (thing, tint, extra) =>
    `<circle cx="120" cy="116" r="118" fill="url(#glow)"/>${Array.from({ length: 16 }, (_, i) => `<path transform="rotate(${i * 22.5} 120 112)" d="M112 112L106 4H134L128 112Z" fill="url(#ray)"/>`).join('')}
    ${ornament('wing', 204, 96, 84, { colours: ['#FFF4D6'] })}${ornament('wing', 36, 96, 84, { colours: ['#FFF4D6'], isMirrored: true })}
    <circle cx="120" cy="114" r="80" fill="${shade(GOLD, 0.26)}"/><circle cx="120" cy="112" r="79" fill="url(#rim)"/><circle cx="120" cy="112" r="69" fill="${shade(tint, 0.36)}"/><circle cx="120" cy="112" r="67" fill="url(#deep)"/>
    <path d="M56 190H184L172 207L184 226H56L68 207Z" fill="${shade(GOLD, 0.26)}"/><path d="M58 188H182L170 205L182 222H58L70 205Z" fill="url(#rim)"/>${[92, 120, 148].map(x => ornament('gem', x, 206, 24, { colours: ['#E5484D'] })).join('')}
    ${inside(thing)}${extra ? emoji(extra, 150, 128, 60) : ''}${ornament('crown', 120, 28, 50, { colours: ['#FFD45C', '#E5484D'] })}<path d="${sparkle(28, 40, 16)}${sparkle(214, 38, 19)}${sparkle(22, 164, 11)}${sparkle(220, 168, 13)}" fill="#fff"/>`,
}

function present({ thing, extra, tint, class: price }) {
  beginPortrait()
  return svg(
    240,
    240,
    stages[price](thing, tint, extra),
    glow(tint) +
      linear('rim', 60, '#FFF3C2', GOLD, '#E59A2E', '#FFE08A') +
      radial('deep', [light(tint, 0.5), 1], [tint, 1], [shade(tint, 0.3), 1]) +
      linear('ray', 90, ['#FFE9A6', 0], ['#FFE9A6', 0.75]) +
      (thing === 'mascot' ? mascotDefs : ''),
  )
}

export const content = Object.fromEntries(readTable('gifts').map(row => [`gifts/${row.key}.png`, () => present(row)]))
