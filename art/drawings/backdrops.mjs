/** What lies behind whole pages and their headers. */
import { lights, specks } from './details.mjs'
import { ornament } from './ornaments.mjs'
import { beginPortrait, shade } from './portrait/shapes.mjs'
import { linear, radial, rounded, sparkle, svg } from './svg.mjs'

const [W, H] = [750, 1624]
const rect = (width, height, colour) => `<rect width="${width}" height="${height}" fill="${colour}"/>`
const hill = (y, height, colour, opacity = 1) =>
  `<path d="M0 ${y}Q190 ${y - 90} 400 ${y - 20}T750 ${y - 60}V${height}H0Z" fill="${colour}" opacity="${opacity}"/>`
const rays = (x, y, reach, count, colour, opacity) =>
  `<g opacity="${opacity}">${Array.from({ length: count }, (_, i) => `<path transform="rotate(${(i * 360) / count} ${x} ${y})" d="M${x} ${y}L${x - reach * 0.07} ${y - reach}H${x + reach * 0.07}Z" fill="${colour}"/>`).join('')}</g>`

/** The pattern in front of a scene before its curtain opens. */
function curtainPattern() {
  beginPortrait()
  const cells = Array.from({ length: 70 }, (_, i) => {
    const [x, y] = [(i % 7) * 125 + (Math.floor(i / 7) % 2 ? 62 : 0), Math.floor(i / 7) * 178 + 60]
    return `<g opacity=".5">${ornament(i % 2 ? 'mask' : 'star', x, y, 62, { colours: ['#E97A6A'] })}</g>`
  }).join('')
  return svg(
    W,
    1666,
    `${rect(W, 1666, 'url(#cloth)')}${cells}${rect(W, 1666, 'url(#dim)')}`,
    linear('cloth', 90, '#B53A3E', '#8E2632') + radial('dim', ['#FFD9A8', 0.25], ['#5A1420', 0.45]),
  )
}

/** Behind the head of the pages that show what a role has won; it fades into their ground. */
const honour = (sky, glow, spark) =>
  svg(
    W,
    760,
    `<g mask="url(#m)">${rect(W, 760, 'url(#sky)')}${rays(375, 250, 900, 18, spark, 0.1)}<circle cx="375" cy="250" r="380" fill="url(#sun)"/>${specks(W, 640, 14, 83, (x, y, n) => `<path d="${sparkle(x, y, 5 + n * 13)}" fill="${spark}" opacity="${(0.1 + n * 0.3).toFixed(2)}"/>`)}</g>`,
    linear('sky', 90, ...sky) +
      radial('sun', [glow, 0.7], [glow, 0]) +
      linear('fade', 90, ['#FFFFFF', 1, 0.3], ['#FFFFFF', 0, 1]) +
      `<mask id="m">${rect(W, 760, 'url(#fade)')}</mask>`,
  )

const newBadgeRays = () =>
  svg(
    W,
    1000,
    `<g mask="url(#m)">${rays(375, 500, 640, 20, '#FFE08A', 0.75)}<circle cx="375" cy="500" r="330" fill="url(#sun)"/></g>`,
    radial('sun', ['#FFF3C2', 0.95], ['#FFD45C', 0.4, 0.5], ['#FFD45C', 0]) +
      radial('fade', ['#FFFFFF', 1], ['#FFFFFF', 0.6, 0.5], ['#FFFFFF', 0]) +
      '<mask id="m"><circle cx="375" cy="500" r="500" fill="url(#fade)"/></mask>',
  )

const friendHeader = () =>
  svg(
    W,
    520,
    `${rect(W, 520, 'url(#sky)')}<circle cx="560" cy="120" r="240" fill="url(#sun)"/>${hill(400, 520, '#fff', 0.25)}${hill(460, 520, '#fff', 0.35)}<path d="M0 300C180 170 330 400 480 260S700 160 750 210" fill="none" stroke="#fff" stroke-width="6" stroke-opacity=".6" stroke-dasharray="2 20" stroke-linecap="round"/>${lights(W, 480, 16, 83, '#FFFFFF')}`,
    linear('sky', 35, '#FF9C7E', '#F5808F', '#C98BE0') + radial('sun', ['#FFF0D0', 0.85], ['#FFF0D0', 0]),
  )

/** A hall with two lamps where masters receive their apprentices. */
function apprenticeHall(isLight) {
  beginPortrait()
  const [sky, wood, floor] = isLight
    ? [['#FFE6CF', '#FFF6EC'], '#D99A6A', '#F3CBA6']
    : [['#33294F', '#4A3A66'], '#6A4A5E', '#3D3050']
  const lamp = x =>
    ornament('lantern', x, 132, 92, { colours: ['#E5574D'] }) + `<circle cx="${x}" cy="132" r="110" fill="url(#glow)"/>`
  return svg(
    W,
    512,
    `${rect(W, 512, 'url(#sky)')}<circle cx="375" cy="250" r="190" fill="url(#moon)"/><path d="M0 40Q375 130 750 40V0H0Z" fill="${wood}"/><path d="M0 40Q375 130 750 40V64Q375 154 0 64Z" fill="${shade(wood, 0.3)}"/><path d="M40 60H84V430H40ZM666 60H710V430H666Z" fill="${wood}"/><path d="M70 60H84V430H70ZM696 60H710V430H696Z" fill="${shade(wood, 0.2)}"/>${lamp(150)}${lamp(600)}<path d="M0 420H750V512H0Z" fill="${floor}"/><path d="M0 420H750M90 420L0 512M660 420L750 512M250 420L200 512M500 420L550 512" stroke="${shade(floor, 0.2)}" stroke-width="4"/>${ornament('bamboo', 120, 360, 130, { colours: ['#5FB58A'] })}${ornament('bamboo', 632, 360, 130, { colours: ['#5FB58A'] })}`,
    linear('sky', 90, ...sky) +
      radial('glow', ['#FFD45C', 0.45], ['#FFD45C', 0]) +
      radial('moon', ['#FFF6D6', isLight ? 0.9 : 0.5], ['#FFF6D6', isLight ? 0.5 : 0.2, 0.7], ['#FFF6D6', 0]),
  )
}

const cardPage = () =>
  svg(
    W,
    H,
    `${rect(W, H, 'url(#sky)')}<circle cx="120" cy="200" r="420" fill="url(#a)"/><circle cx="700" cy="900" r="520" fill="url(#b)"/>${specks(W, H, 30, 87, (x, y, n) => `<path d="${rounded(x, y, 8 + n * 18, 5, { inner: 0.55, corner: 0.32, turn: n * 360 })}" fill="#fff" opacity="${(0.3 + n * 0.5).toFixed(2)}"/>`)}`,
    linear('sky', 60, '#FFD0BF', '#FFE0E6', '#DDD3FF') +
      radial('a', ['#FFF3D6', 0.8], ['#FFF3D6', 0]) +
      radial('b', ['#FFFFFF', 0.6], ['#FFFFFF', 0]),
  )

/** The ground before a role's house, under the welcome that plays there. */
function homeGround() {
  beginPortrait()
  return svg(
    W,
    620,
    `${rect(W, 620, 'url(#sky)')}<circle cx="590" cy="130" r="60" fill="#FFF3C4"/>${ornament('cloud', 130, 120, 150, { colours: ['#FFFFFF'] })}${ornament('cloud', 420, 80, 100, { colours: ['#F2F8FF'] })}${hill(400, 620, '#A9DDB8')}${hill(470, 620, '#8CCFA2')}${ornament('tree', 96, 400, 190, { colours: ['#4DAE7C'] })}${ornament('tree', 676, 420, 150, { colours: ['#5FBF8F'] })}${ornament('house', 372, 330, 270, { colours: ['#F57B66'] })}<path d="M340 452H414C420 520 470 560 540 620H230C300 560 336 520 340 452Z" fill="#F7E3C4"/>${[
      [180, 520],
      [250, 560],
      [590, 530],
      [640, 580],
      [110, 580],
    ]
      .map(([x, y], i) => ornament('flower', x, y, 40, { colours: [['#F28AB5', '#FFFFFF', '#FFD45C'][i % 3]] }))
      .join('')}`,
    linear('sky', 90, '#9FD0F7', '#D9EEFB', '#FFF6E6'),
  )
}

export const pictures = {
  'chat/icon_curtain_pattern.png': curtainPattern,
  'badge/ground.webp': () => honour(['#FFBE94', '#FFD9BD', '#FFF1E4'], '#FFFFFF', '#FFFFFF'),
  'badge/ground-dark.webp': () => honour(['#3F2F66', '#33284F', '#1F1D2A'], '#8A5F9E', '#FFDDF0'),
  'achievement/ground.webp': () => honour(['#BFC4FF', '#DAD8FF', '#F3F0FF'], '#FFFFFF', '#FFFFFF'),
  'achievement/ground-dark.webp': () => honour(['#26366A', '#262C52', '#1D1E2C'], '#5F7FBF', '#DDE8FF'),
  'my/get_badge_bg.png': newBadgeRays,
  'chat/friend_relation_title_bg.png': friendHeader,
  'apprentice/bg_apprentice_overview.png': () => apprenticeHall(false),
  'apprentice/bg_apprentice_overview_light.png': () => apprenticeHall(true),
  'task/my_card_bg1.png': cardPage,
  'my/home-base.png': homeGround,
}
