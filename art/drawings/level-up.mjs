/** What celebrates a new level, of a role or of a friendship, and the ornaments around it. */
import { lights, planet, stars } from './details.mjs'
import { palette as p } from './palette.mjs'
import { icon, lettering, linear, radial, resized, rounded, sparkle, svg } from './svg.mjs'

/** Rays of light from one point, every second wedge bright. */
const rays = (x, y, r, count, colour, opacity) =>
  Array.from({ length: count }, (_, i) => {
    const at = turn => {
      const a = ((i + turn) / count) * Math.PI * 2
      return `${(x + Math.cos(a) * r).toFixed(1)} ${(y + Math.sin(a) * r).toFixed(1)}`
    }
    return `<path d="M${x} ${y}L${at(0)}L${at(0.5)}Z" fill="${colour}" opacity="${opacity}"/>`
  }).join('')

/** The full-screen scene; white letters must be legible on it in both themes. */
function scene(theme) {
  const light = theme === 'light'
  return svg(
    750,
    1624,
    `<rect width="750" height="1624" fill="url(#sky)"/>${rays(375, 560, 1300, 18, '#FFFFFF', light ? 0.07 : 0.035)}<circle cx="375" cy="560" r="520" fill="url(#sun)"/>${stars(750, 1624, 90, 31)}${planet(640, 210, 56, 'planet')}${planet(96, 1080, 30, 'moon')}<path d="M0 1440Q190 1350 400 1420T750 1380V1624H0Z" fill="${light ? '#C96A86' : '#2A2240'}" opacity=".5"/><path d="M0 1520Q220 1440 420 1500T750 1470V1624H0Z" fill="${light ? '#A95C92' : '#211B33'}" opacity=".7"/>${lights(750, 1600, 30, 33)}<path d="${sparkle(120, 330, 24)}${sparkle(630, 470, 18)}${sparkle(210, 930, 14)}${sparkle(580, 1010, 26)}" fill="#fff"/>`,
    linear('sky', 90, ...(light ? ['#F58B72', '#E77A8C', '#A875C8'] : ['#241D3D', '#3E2F63', '#5B3F74'])) +
      radial('sun', [light ? '#FFE3B8' : p.pink, light ? 0.75 : 0.4], [light ? '#FFE3B8' : p.pink, 0]) +
      linear('planet', 60, ...(light ? ['#FFE0A8', '#FFB07A'] : [p.pink, p.violet])) +
      linear('moon', 60, '#CFE6FF', p.sky),
  )
}

/** Letters with a bright edge and a glow, for the dark of a celebration. */
function title(text, colours) {
  const width = text.length * 88 + 80
  const letters = lettering(text, width / 2, 98, 88)
  return svg(
    width,
    136,
    `<path d="${letters}" fill="#8C3F5E" stroke="#8C3F5E" stroke-width="18" stroke-linejoin="round" transform="translate(0 5)"/><path d="${letters}" fill="#fff" stroke="#fff" stroke-width="10" stroke-linejoin="round"/><path d="${letters}" fill="url(#b)"/><path d="${sparkle(width - 22, 26, 20)}${sparkle(20, 108, 12)}" fill="${p.glow}"/>`,
    linear('b', 90, ...colours),
  )
}

const WING =
  'M104 150C60 116 22 112 8 130C-2 150 16 168 40 170C22 178 24 198 46 202C36 214 52 230 78 222C98 216 112 196 116 176Z'

/** A heart that grows wings, then a crown. */
function friendshipBadge({ colours = ['#FFB0A0', p.coral, '#E85D7C'], hasWings = true, hasCrown = true } = {}) {
  const wing = `<path d="${WING}" fill="url(#w)" stroke="#C3B2F0" stroke-width="4" stroke-linejoin="round"/>`
  const wings = hasWings ? `${wing}<g transform="translate(360 0) scale(-1 1)">${wing}</g>` : ''
  const crown = hasCrown
    ? '<path d="M146 56L158 66L180 38L202 66L214 56L208 84H152Z" fill="url(#c)" stroke="#fff" stroke-width="4" stroke-linejoin="round"/>'
    : ''
  return svg(
    360,
    320,
    `<circle cx="180" cy="164" r="156" fill="url(#g)"/>${wings}<path d="M180 272C116 226 84 184 84 140C84 100 112 76 142 76C160 76 172 86 180 98C188 86 200 76 218 76C248 76 276 100 276 140C276 184 244 226 180 272Z" fill="url(#h)" stroke="#fff" stroke-width="7"/><path d="M106 132Q110 102 140 98" fill="none" stroke="#fff" stroke-opacity=".8" stroke-width="10" stroke-linecap="round"/>${crown}<path d="${sparkle(62, 74, 20)}${sparkle(306, 66, 26)}${sparkle(300, 262, 15)}" fill="${p.glow}"/>`,
    radial('g', [p.glow, 0.6], [p.glow, 0.2], [p.glow, 0]) +
      (hasWings ? linear('w', 60, '#FFFFFF', '#C9B8F8') : '') +
      linear('h', 80, ...colours) +
      (hasCrown ? linear('c', 90, '#FFE9A6', '#F7A23B') : ''),
  )
}

/** One for each ten levels of a friendship. */
const milestones = [
  { colours: ['#C9F2CF', '#6FCF97', '#3FA97C'], hasWings: false, hasCrown: false },
  { colours: ['#CBE8FF', '#6DB3F2', '#4A86D8'], hasWings: false, hasCrown: false },
  { colours: ['#E4D4FF', '#A98BF0', '#7A5BD0'], hasCrown: false },
  { colours: ['#FFE7A3', '#FFB84A', '#F08A2C'], hasCrown: false },
  { colours: ['#FFD0DF', '#F784A8', '#D8507F'] },
  { colours: ['#FFE9A6', '#FF8A6E', '#C93F8C'] },
]
export const content = Object.fromEntries(
  milestones.map((look, index) => [`friendships/milestone-${index + 1}.png`, () => friendshipBadge(look)]),
)

/** The spark that jumps between two friends. */
const spark = () =>
  svg(
    120,
    80,
    `<ellipse cx="60" cy="40" rx="60" ry="38" fill="url(#g)"/><path d="M4 44L34 36L42 50L62 26L74 48L86 34L116 38" fill="none" stroke="#fff" stroke-width="11" stroke-linecap="round" stroke-linejoin="round"/><path d="M4 44L34 36L42 50L62 26L74 48L86 34L116 38" fill="none" stroke="url(#b)" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/>`,
    radial('g', [p.glow, 0.7], [p.glow, 0]) +
      `<linearGradient id="b" gradientUnits="userSpaceOnUse" x1="0" x2="120"><stop stop-color="${p.coral}"/><stop offset=".5" stop-color="${p.amber}"/><stop offset="1" stop-color="${p.violet}"/></linearGradient>`,
  )

const banner = () =>
  svg(
    686,
    160,
    `<clipPath id="c"><rect width="686" height="160" rx="40"/></clipPath><g clip-path="url(#c)"><rect width="686" height="160" fill="url(#b)"/><circle cx="600" cy="20" r="120" fill="#fff" opacity=".14"/><circle cx="120" cy="170" r="110" fill="#fff" opacity=".12"/><g opacity=".45">${lights(686, 150, 9, 27, '#FFFFFF')}</g></g><rect x="3" y="3" width="680" height="154" rx="37" fill="none" stroke="#fff" stroke-opacity=".45" stroke-width="3"/><path d="${sparkle(646, 44, 16)}${sparkle(40, 34, 11)}" fill="${p.glow}"/>`,
    linear('b', 10, '#FF9C7E', p.coral, '#D978B0'),
  )

/** Laurels that open upwards, with a star between them; a title stands in their lower half. */
function laurels() {
  const leaf = (x, y, turn) =>
    `<ellipse cx="${x}" cy="${y}" rx="22" ry="10" transform="rotate(${turn} ${x} ${y})" fill="url(#l)"/>`
  const branch = `<path d="M112 146Q40 120 46 38" fill="none" stroke="${p.amber}" stroke-width="5" stroke-linecap="round"/>${leaf(36, 40, 70)}${leaf(62, 62, -50)}${leaf(34, 82, 50)}${leaf(72, 98, -32)}${leaf(56, 122, 30)}${leaf(96, 126, -14)}`
  return svg(
    340,
    156,
    `<circle cx="170" cy="62" r="76" fill="url(#g)"/>${branch}<g transform="translate(340 0) scale(-1 1)">${branch}</g><path d="${rounded(170, 60, 46, 5, { inner: 0.55, corner: 0.3 })}" fill="url(#s)" stroke="#fff" stroke-width="5"/><path d="${sparkle(112, 30, 12)}${sparkle(230, 24, 15)}" fill="#fff"/>`,
    radial('g', [p.glow, 0.6], [p.glow, 0]) +
      linear('l', 0, '#FFE9A6', p.amber) +
      linear('s', 70, '#FFF0B8', '#FFBE45', '#F79A3E'),
  )
}

/** A thin rule that swells towards a sparkle in its middle. */
const rule = (width, height, colour) =>
  svg(
    width,
    height,
    `<path d="M0 ${height / 2}L${width / 2} ${height / 2 - height * 0.06}L${width} ${height / 2}L${width / 2} ${height / 2 + height * 0.06}Z" fill="${colour}" opacity=".8"/><path d="${sparkle(width / 2, height / 2, height * 0.42)}${sparkle(width / 2 - height, height / 2, height * 0.2)}${sparkle(width / 2 + height, height / 2, height * 0.2)}" fill="${colour}"/>`,
  )

/** Three sparkles, the middle one large. */
const sparkles = (width, height, ...colours) =>
  svg(
    width,
    height,
    colours
      .map((colour, i) => {
        const r = height * (i === 1 ? 0.5 : 0.32)
        return `<path d="${sparkle(width * (0.2 + i * 0.3), height / 2, r)}" fill="${colour}"/>`
      })
      .join(''),
  )

/** The light behind a gift. It turns, so it looks the same from every side. */
const halo = (inner, outer) =>
  svg(
    690,
    690,
    `<circle cx="345" cy="345" r="340" fill="url(#g)"/><g mask="url(#m)">${rays(345, 345, 345, 14, inner, 0.55)}</g>`,
    radial('g', [inner, 0.85], [outer, 0.35], [outer, 0]) +
      radial('f', ['#FFFFFF', 1], ['#FFFFFF', 0.5], ['#FFFFFF', 0]) +
      '<mask id="m"><circle cx="345" cy="345" r="345" fill="url(#f)"/></mask>',
  )

const closeHint = () =>
  svg(
    400,
    60,
    `<path d="M8 30H92M308 30H392" stroke="#fff" stroke-opacity=".5" stroke-width="2" stroke-linecap="round"/><path d="${sparkle(100, 30, 7)}${sparkle(300, 30, 7)}" fill="#fff" opacity=".7"/><path d="${lettering('轻触屏幕关闭', 200, 40, 28)}" fill="#fff"/>`,
  )

export const pictures = {
  // The light theme takes its scene from the dark theme's folder, and the other way round.
  'dark_theme/chat/levelup_big_bg.png': () => scene('light'),
  'chat/levelup_big_bg.png': () => scene('dark'),
  'chat/levelup_title.png': () => title('情谊加深', ['#FFE08A', p.coral]),
  'chat/levelup_bg.png': banner,
  'chat/friendship_badge.png': () => friendshipBadge(),
  'chat/friendship_electric.png': spark,
  'chat/close_tips.png': closeHint,
  'my/level/icon_upgrade_decoration1.png': laurels,
  'my/level/icon_upgrade_decoration2.png': () => rule(360, 48, p.glow),
  'my/level/icon_upgrade_arrow.png': () => svg(52, 40, icon('ph:caret-double-right-fill', -8, -14, 68, p.glow)),
  'bonds/start.png': () => sparkles(42, 14, p.pink, p.glow, p.pink),
  'chat/gift_bg.png': () => resized(halo('#FFE08A', '#FF9C7E'), 700, 700),
  'chat/gift_bg1.png': () => resized(halo('#FFFFFF', p.pink), 700, 700),
  'chat/friendship_rule_star1.png': () => sparkles(72, 24, p.lilac, p.pink, p.lilac),
  'chat/friendship_rule_star2.png': () => sparkles(72, 24, p.sky, p.lilac, p.sky),
  'chat/friendship_rule_star3.png': () => sparkles(72, 24, p.pink, p.glow, p.pink),
  'chat/friendship_rule_star1_light.png': () => sparkles(72, 24, p.coralSoft, p.coral, p.coralSoft),
  'chat/friendship_rule_star2_light.png': () => sparkles(72, 24, p.lilac, p.violet, p.lilac),
  'chat/friendship_rule_star3_light.png': () => sparkles(72, 24, p.glow, p.amber, p.glow),
  'apprentice/deco_title_left.png': () => sparkles(60, 24, p.coralSoft, p.coral, p.glow),
  'apprentice/deco_title_right.png': () => sparkles(60, 24, p.glow, p.coral, p.coralSoft),
  'apprentice/deco_title_bottom.png': () => rule(300, 20, p.coral),
  'relationship/deco_relationship_title.png': () => sparkles(52, 16, p.coralSoft, p.coral, p.coralSoft),
  'red-packet/line.png': () => rule(120, 16, '#FFE0A8'),
}
