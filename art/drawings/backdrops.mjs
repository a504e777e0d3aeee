/** What lies behind whole pages and their headers, and the ten looks of a role's home. */
import { lights, placeMascot, planet, specks, stars } from './details.mjs'
import { mascotDefs } from './mascot.mjs'
import { ornament } from './ornaments.mjs'
import { palette as p } from './palette.mjs'
import { beginPortrait, isDark, light, line, shade } from './portrait/shapes.mjs'
import { linear, radial, rounded, sparkle, svg } from './svg.mjs'

const [W, H] = [750, 1624]
const rect = (width, height, colour) => `<rect width="${width}" height="${height}" fill="${colour}"/>`
const hill = (y, height, colour, opacity = 1) =>
  `<path d="M0 ${y}Q190 ${y - 90} 400 ${y - 20}T750 ${y - 60}V${height}H0Z" fill="${colour}" opacity="${opacity}"/>`
const rays = (x, y, reach, count, colour, opacity) =>
  `<g opacity="${opacity}">${Array.from({ length: count }, (_, i) => `<path transform="rotate(${(i * 360) / count} ${x} ${y})" d="M${x} ${y}L${x - reach * 0.07} ${y - reach}H${x + reach * 0.07}Z" fill="${colour}"/>`).join('')}</g>`

/** A night with the mascot's light in it, for the tutorial; the later steps stand on a stage. */
const tutorial = onStage =>
  svg(
    W,
    H,
    `${rect(W, H, 'url(#sky)')}<circle cx="375" cy="620" r="560" fill="url(#sun)"/>${stars(W, 1100, 70, onStage ? 71 : 73)}${planet(610, 250, 74, 'planet')}${planet(120, 420, 28, 'moon')}${hill(1240, H, '#4C3C78', 0.6)}${hill(1360, H, '#3C305F', 0.85)}${
      onStage
        ? `<ellipse cx="375" cy="1480" rx="430" ry="120" fill="#8A4A6E"/><ellipse cx="375" cy="1462" rx="430" ry="116" fill="#B5627E"/><ellipse cx="375" cy="1462" rx="330" ry="80" fill="#FFD9B8" opacity=".35"/>`
        : `${hill(1490, H, '#2E2549')}<path d="M300 1624C330 1500 470 1470 420 1390C390 1340 330 1350 380 1290L400 1290C370 1350 440 1350 470 1400C520 1490 420 1520 460 1624Z" fill="#FFE3B8" opacity=".35"/>`
    }${lights(W, 1560, 26, 75)}`,
    linear('sky', 90, '#2B2450', '#54407F', '#A8648C', '#E98F7C') +
      radial('sun', ['#FFD9A8', 0.5], ['#FFD9A8', 0]) +
      linear('planet', 60, p.pink, p.violet) +
      linear('moon', 60, p.glowSoft, p.glow),
  )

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

const badgePage = () =>
  svg(
    W,
    H,
    `${rect(W, H, 'url(#sky)')}${rays(375, 330, 1200, 18, '#FFFFFF', 0.16)}<circle cx="375" cy="330" r="420" fill="url(#sun)"/>${specks(W, 900, 22, 81, (x, y, n) => `<path d="${sparkle(x, y, 6 + n * 16)}" fill="#fff" opacity="${(0.3 + n * 0.5).toFixed(2)}"/>`)}<path d="M0 620Q375 520 750 620V1624H0Z" fill="#fff" opacity=".5"/><path d="M0 700Q375 600 750 700V1624H0Z" fill="#fff" opacity=".6"/>`,
    linear('sky', 90, '#FFC9A0', '#FFE3C9', '#FFF7EE', '#FFFFFF') + radial('sun', ['#FFFFFF', 0.9], ['#FFFFFF', 0]),
  )

const newBadgeRays = () =>
  svg(
    W,
    900,
    `<g mask="url(#m)">${rays(375, 400, 640, 20, '#FFE08A', 0.75)}<circle cx="375" cy="400" r="330" fill="url(#sun)"/></g>`,
    radial('sun', ['#FFF3C2', 0.95], ['#FFD45C', 0.4, 0.5], ['#FFD45C', 0]) +
      radial('fade', ['#FFFFFF', 1], ['#FFFFFF', 0.6, 0.5], ['#FFFFFF', 0]) +
      '<mask id="m"><circle cx="375" cy="400" r="500" fill="url(#fade)"/></mask>',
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

// The looks of a role's home

function iceHeader() {
  const shard = (x, y, w, h, colour) =>
    `<path d="M${x} ${y}L${x + w * 0.4} ${y - h}L${x + w} ${y}Z" fill="${colour}"/><path d="M${x + w * 0.4} ${y - h}L${x + w} ${y}H${x + w * 0.55}Z" fill="#fff" opacity=".35"/>`
  return svg(
    W,
    520,
    `${rect(W, 520, 'url(#sky)')}<circle cx="200" cy="130" r="210" fill="url(#sun)"/>${shard(-40, 460, 230, 300, '#A9D4F5')}${shard(520, 470, 260, 350, '#9CC9F0')}${shard(130, 480, 190, 200, '#BFE1F9')}${shard(400, 480, 190, 230, '#B3D9F7')}<path d="M0 450Q190 400 380 450T750 440V520H0Z" fill="#F4FBFF"/>${specks(W, 480, 50, 91, (x, y, n) => `<circle cx="${x}" cy="${y}" r="${(2 + n * 6).toFixed(1)}" fill="#fff" opacity="${(0.5 + n * 0.5).toFixed(2)}"/>`)}`,
    linear('sky', 90, '#7FB8EC', '#BFE0FA', '#EAF6FF') + radial('sun', ['#FFFFFF', 0.9], ['#FFFFFF', 0]),
  )
}

function cyberHeader() {
  const towers = [
    [0, 250, 90],
    [96, 170, 70],
    [172, 290, 84],
    [262, 210, 60],
    [330, 320, 96],
    [432, 150, 74],
    [512, 260, 80],
    [598, 190, 62],
    [666, 300, 90],
  ]
  return svg(
    W,
    520,
    `${rect(W, 520, 'url(#sky)')}<circle cx="375" cy="330" r="170" fill="url(#sun)"/>${[300, 326, 352, 378].map((y, i) => `<rect x="190" y="${y}" width="370" height="${5 + i * 2}" fill="#2A1E52"/>`).join('')}${towers.map(([x, h, w], i) => `<path d="M${x} 440V${440 - h}H${x + w}V440Z" fill="${i % 2 ? '#241B4A' : '#1B1538'}"/>${Array.from({ length: Math.floor(h / 26) }, (_, k) => `<rect x="${x + 12 + ((k * 17) % (w - 32))}" y="${452 - h + k * 24}" width="14" height="6" fill="${(k + i) % 3 ? '#5FE9F0' : '#FF6FC4'}"/>`).join('')}`).join('')}
    <path d="M0 440H750V520H0Z" fill="#170F30"/>${Array.from({ length: 13 }, (_, i) => `<path d="M375 430L${-330 + i * 118} 520" stroke="#5FE9F0" stroke-width="2.500" stroke-opacity=".7"/>`).join('')}${[448, 464, 488].map(y => `<path d="M0 ${y}H750" stroke="#FF6FC4" stroke-width="2.500" stroke-opacity=".8"/>`).join('')}`,
    linear('sky', 90, '#120E2C', '#3A2170', '#A83A98') + linear('sun', 90, '#FFE08A', '#FF6FA8', '#C94FD0'),
  )
}

function roseHeader() {
  beginPortrait()
  const window = x =>
    `<path d="M${x} 420V190C${x} 110 ${x + 50} 60 ${x + 75} 30C${x + 100} 60 ${x + 150} 110 ${x + 150} 190V420Z" fill="url(#glass)"/><path d="M${x} 420V190C${x} 110 ${x + 50} 60 ${x + 75} 30C${x + 100} 60 ${x + 150} 110 ${x + 150} 190V420ZM${x + 75} 30V420M${x} 200H${x + 150}M${x} 310H${x + 150}" fill="none" stroke="#1C0F1C" stroke-width="9"/>`
  return svg(
    W,
    520,
    `${rect(W, 520, 'url(#wall)')}${window(60)}${window(300)}${window(540)}<path d="M-20 500C120 380 240 470 375 430S640 380 770 480V520H-20Z" fill="#1F3328"/>${Array.from({ length: 15 }, (_, i) => ornament('flower', 10 + i * 52, 462 - Math.sin(i * 1.3) * 26, 66 - (i % 3) * 12, { colours: [['#C8263F', '#8E1730', '#E5405A'][i % 3]], turn: i * 37 })).join('')}${Array.from({ length: 12 }, (_, i) => ornament('leaf', 30 + i * 64, 500 - (i % 2) * 16, 44, { colours: ['#3F6B4C'], turn: i * 60 })).join('')}`,
    linear('wall', 90, '#2A1528', '#4A1E38') + linear('glass', 90, '#F0708A', '#8E3A78', '#3A2A6A'),
  )
}

const iceDecoration = () =>
  svg(
    W,
    160,
    `${Array.from({ length: 17 }, (_, i) => `<path d="M${i * 46 - 10} 0H${i * 46 + 38}L${i * 46 + 14} ${50 + ((i * 37) % 90)}Z" fill="url(#ice)"/>`).join('')}<path d="M0 0H750V16Q375 40 0 16Z" fill="#fff"/>`,
    linear('ice', 90, ['#FFFFFF', 0.95], ['#BFE3FA', 0.85], ['#9CCDF2', 0.6]),
  )

function roseDecoration() {
  beginPortrait()
  const branch = `${line('M0 10C90 20 150 80 250 60C300 50 330 20 360 30', '#2F5A3F', 9)}${[
    [40, 26, 74],
    [130, 66, 60],
    [214, 62, 46],
    [300, 40, 36],
  ]
    .map(([x, y, s], i) => ornament('flower', x, y, s, { colours: [i % 2 ? '#8E1730' : '#C8263F'], turn: i * 29 }))
    .join('')}${[
    [90, 62, 130],
    [176, 84, 160],
    [262, 70, 100],
    [340, 34, 80],
  ]
    .map(([x, y, turn]) => ornament('leaf', x, y, 40, { colours: ['#4A7F5A'], turn }))
    .join('')}`
  return svg(W, 130, `${branch}<g transform="translate(750 0) scale(-1 1)">${branch}</g>`)
}

const snowCap = () =>
  svg(
    690,
    70,
    `<path d="M10 30Q10 8 34 8H656Q680 8 680 30Q676 52 650 44Q622 36 606 50Q580 66 556 46Q520 30 486 44Q456 60 420 44Q372 26 336 46Q300 66 264 46Q228 30 190 48Q160 62 130 46Q100 34 72 48Q30 60 10 30Z" fill="#CFE6F8"/><path d="M10 26Q10 4 34 4H656Q680 4 680 26Q676 46 650 38Q622 30 606 44Q580 58 556 40Q520 24 486 38Q456 54 420 38Q372 20 336 40Q300 58 264 40Q228 24 190 42Q160 56 130 40Q100 28 72 42Q30 52 10 26Z" fill="#fff"/>`,
  )

const tabMark = (from, to) =>
  svg(
    64,
    20,
    `<path d="M4 6Q32 24 60 6" fill="none" stroke="url(#b)" stroke-width="7" stroke-linecap="round"/>`,
    linear('b', 0, from, to),
  )

const iceTabMark = () =>
  svg(
    64,
    28,
    `<path d="${sparkle(32, 14, 13)}" fill="#6FB4E8"/><path d="M4 14H18M46 14H60" stroke="#A9D4F5" stroke-width="5" stroke-linecap="round"/>`,
  )

/** The looks of a role's home by their codes: sky, hills, ground, cards, and what drifts in the header. */
const homes = {
  system: { sky: ['#FFB9A8', '#FFE6DC'], hill: '#FFC9BC', page: '#FFFFFF', card: '#F4F4F7' },
  glass: { sky: ['#2A2450', '#8A5FA8'], hill: '#4B3A7E', page: '#241E3C', card: '#3A3158', air: 'star:#FFE08A' },
  daylight: { sky: ['#6A7AC8', '#E3D6FF'], hill: '#B9B0EE', page: '#F7F5FF', card: '#ECE8FB', air: 'moon:#FFE9A6' },
  'daylight-ice': {
    sky: ['#7FB8EC', '#EAF6FF'],
    hill: '#BFE1F9',
    page: '#F4FBFF',
    card: '#E3F2FD',
    air: 'snow:#FFFFFF',
  },
  'daylight-cyber': {
    sky: ['#120E2C', '#A83A98'],
    hill: '#241B4A',
    page: '#17122E',
    card: '#2A2152',
    air: 'gem:#5FE9F0',
  },
  'daylight-rose': {
    sky: ['#2A1528', '#8E3A5A'],
    hill: '#4A1E38',
    page: '#241420',
    card: '#3E2234',
    air: 'flower:#D8304A',
  },
  'daylight-flower': {
    sky: ['#D9CCFF', '#FFE3EC'],
    hill: '#B2DFC9',
    page: '#FFF9FB',
    card: '#FDEEF4',
    air: 'flower:#F28AB5',
  },
  overlay: { sky: ['#AEB8D6', '#EEF1F8'], hill: '#CDD5E8', page: '#F8F9FC', card: '#E9ECF5', air: 'spark:#FFFFFF' },
  banner: { sky: ['#22345C', '#C97FA8'], hill: '#3F4A80', page: '#1E2540', card: '#313B62', air: 'cloud:#E7B9D4' },
  spotlight: { sky: ['#2E1650', '#9A4FD0'], hill: '#552A86', page: '#22123C', card: '#3B2260', air: 'spark:#F3C9FF' },
}

/** A home in its look, as a small phone. */
function homePreview({ sky, hill: ground, page, card, air }) {
  beginPortrait()
  const ink = isDark(card) ? light(card, 0.3) : shade(card, 0.16)
  const [kind, ...colours] = (air ?? 'cloud:#FFFFFF').split(':')
  return svg(
    240,
    320,
    `<rect x="20" y="10" width="200" height="300" rx="26" fill="${page}"/><clipPath id="c"><rect x="20" y="10" width="200" height="300" rx="26"/></clipPath><g clip-path="url(#c)"><rect x="20" y="10" width="200" height="114" fill="url(#sky)"/><path d="M20 104Q80 74 130 96T220 82V124H20Z" fill="${ground}"/>${[
      [170, 46, 42],
      [62, 40, 24],
      [116, 62, 18],
    ]
      .map(([x, y, size]) => ornament(kind, x, y, size, { colours }))
      .join(
        '',
      )}</g><circle cx="62" cy="128" r="25" fill="${page}"/><circle cx="62" cy="128" r="21" fill="${p.coral}"/>${placeMascot('plain', 41, 107, 42, { headOnly: true })}<path d="M98 138H170M98 152H140" stroke="${ink}" stroke-width="8" stroke-linecap="round"/>${[0, 1].map(i => `<rect x="36" y="${172 + i * 62}" width="168" height="50" rx="12" fill="${card}"/><path d="M50 ${190 + i * 62}H150M50 ${206 + i * 62}H120" stroke="${ink}" stroke-width="7" stroke-linecap="round"/>`).join('')}<rect x="20" y="10" width="200" height="300" rx="26" fill="none" stroke="${shade(card, 0.12)}" stroke-width="5"/>`,
    linear('sky', 90, ...sky) + mascotDefs,
  )
}

export const pictures = {
  'guide/new_rbg.png': () => tutorial(false),
  'guide/open_bg.png': () => tutorial(true),
  'chat/icon_curtain_pattern.png': curtainPattern,
  'my/badge_bg.png': badgePage,
  'my/get_badge_bg.png': newBadgeRays,
  'chat/friend_relation_title_bg.png': friendHeader,
  'apprentice/bg_apprentice_overview.png': () => apprenticeHall(false),
  'apprentice/bg_apprentice_overview_light.png': () => apprenticeHall(true),
  'task/my_card_bg1.png': cardPage,
  'my/home-base.png': homeGround,
  'my/theme/role-home-theme2-ice-header.png': iceHeader,
  'my/theme/role-home-daylight-cyber-header.png': cyberHeader,
  'my/theme/role-home-daylight-rose-header.png': roseHeader,
  'my/theme/role-home-daylight-ice-header-decoration.png': iceDecoration,
  'my/theme/role-home-daylight-rose-header-decoration.png': roseDecoration,
  'my/theme/role-home-theme2-ice-tab-indicator.png': iceTabMark,
  'my/theme/snow.png': snowCap,
  'my/theme/theme0.png': () => homePreview(homes.system),
  'my/tabicon.png': () => tabMark(p.pink, p.pinkDeep),
  'my/tabicon1.png': () => tabMark('#FFB28F', p.coral),
}

const { system: _, ...themes } = homes
export const content = Object.fromEntries(
  Object.entries(themes).map(([code, look]) => [`themes/${code}.png`, () => homePreview(look)]),
)
