/** Badges come in chains of three steps; each step is cut in a nobler metal and gets more around it. */
import { ornament } from './ornaments.mjs'
import { beginPortrait, light, line, mix, shade } from './portrait/shapes.mjs'
import { linear, radial, rounded, svg } from './svg.mjs'
import { readTable } from './table.mjs'

const metals = [
  ['#F3C9A0', '#B9764A'],
  ['#F2F6FC', '#93A5C2'],
  ['#FFEBA3', '#E39A2B'],
]

const hexagon = (r, corner = 0.16) => rounded(120, 120, r, 6, { corner })

const laurel = (pale, deep) =>
  [-1, 1]
    .map(side =>
      [0, 1, 2, 3, 4]
        .map(i => {
          const a = ((118 + i * 17) * Math.PI) / 180
          const [x, y] = [120 + Math.sin(a) * 103 * side, 120 - Math.cos(a) * 103]
          return `<ellipse cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" rx="7" ry="16" transform="rotate(${side * (50 + i * 16)} ${x.toFixed(1)} ${y.toFixed(1)})" fill="${i % 2 ? pale : deep}"/>`
        })
        .join(''),
    )
    .join('')

function badge({ colour, ornament: thing }, step) {
  beginPortrait()
  const [pale, deep] = metals[step]
  const [kind, ...colours] = thing.split(':')
  const stars = Array.from({ length: step + 1 }, (_, i) =>
    ornament('star', 120 + (i - step / 2) * 28, 203, 30, { colours: [light(pale, 0.3)] }),
  )
  return svg(
    240,
    240,
    `${step === 2 ? `${ornament('wing', 208, 92, 76, { colours: ['#FFFFFF'] })}${ornament('wing', 32, 92, 76, { colours: ['#FFFFFF'], isMirrored: true })}` : ''}${step ? laurel(pale, deep) : ''}
    <path d="${hexagon(98)}" fill="${shade(deep, 0.3)}" transform="translate(0 5)"/><path d="${hexagon(98)}" fill="url(#metal)"/><path d="${hexagon(86)}" fill="none" stroke="${light(pale, 0.6)}" stroke-width="2.500"/><path d="${hexagon(79)}" fill="${shade(colour, 0.3)}"/><path d="${hexagon(76)}" fill="url(#face)"/>
    <path d="M56 92L120 55L184 92V104Q120 70 56 110Z" fill="#fff" opacity=".22"/>${ornament(kind, 120, 114, 84, { colours })}
    <path d="M58 184H182L170 201L182 220H58L70 201Z" fill="${shade(deep, 0.16)}"/>${line('M74 190H166', light(deep, 0.3), 2.5)}${stars.join('')}${step === 2 ? ornament('crown', 120, 29, 52, { colours: ['#FFD45C', '#E5484D'] }) : ''}`,
    linear('metal', 55, pale, deep, pale, deep) +
      radial('face', [light(colour, 0.45), 1], [colour, 1], [mix(colour, shade(colour, 0.4), 0.5), 1]),
  )
}

export const content = Object.fromEntries(
  readTable('badges').flatMap(row =>
    metals.map((_, step) => [`badges/${row.key}-${step + 1}.png`, () => badge(row, step)]),
  ),
)
