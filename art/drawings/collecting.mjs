/** What surrounds gifts, bonds and badges: boxes, letters, plates, places still empty. */
import { nobody } from './card-frames.mjs'
import { placeMascot } from './details.mjs'
import { mascot, mascotDefs } from './mascot.mjs'
import { ornament } from './ornaments.mjs'
import { palette as p } from './palette.mjs'
import { beginPortrait, ellipse, line, shade, solid } from './portrait/shapes.mjs'
import { icon, lettering, linear, radial, resized, rounded, sparkle, svg } from './svg.mjs'

const metals = [
  ['#FFEBA3', '#E39A2B'],
  ['#EEF3FA', '#8FA2C2'],
  ['#F6CFA8', '#B9764A'],
]

// Boxes of dress-up gifts, by quality

const boxes = {
  normal: ['#F4F1F6', '#B9B6C8'],
  green: ['#8FDDB4', '#3FA97C'],
  blue: ['#9ACBFA', '#3F82DB'],
  purple: ['#CBB0FA', '#7E55D6'],
  orange: ['#FFCB85', '#EE8630'],
}

function giftBox([pale, deep], isOpen) {
  beginPortrait()
  const ribbon = '#FFE9B0'
  const body = `${solid('M70 190H330V350Q330 366 314 366H86Q70 366 70 350Z', deep, `<path d="M70 190H330V226H70Z" fill="${shade(deep, 0.24)}" opacity=".6"/><path d="M178 190H222V366H178Z" fill="${ribbon}"/>`, { by: 16 })}`
  const lid = solid(
    'M52 128Q52 112 68 112H332Q348 112 348 128V196H52Z',
    pale,
    `<path d="M178 112H222V196H178Z" fill="${ribbon}"/>`,
    { by: 14 },
  )
  const bow = ornament('bow', 200, 92, 150, { colours: ['#FFD98A'] })
  return svg(
    400,
    400,
    `${ellipse(200, 368, 150, 16, '#3D3250', 'opacity=".2"')}${
      isOpen
        ? `<g transform="translate(36 66) scale(.82)"><path d="M80 200L10 20H390L320 200Z" fill="url(#beam)"/><path d="M82 192H318L300 214H100Z" fill="${shade(deep, 0.5)}"/>${body}<g transform="rotate(-16 90 120) translate(-40 -58)">${lid}${bow}</g>${ornament('star', 210, 120, 70, { colours: ['#FFD45C'] })}${ornament('heart', 290, 90, 46, { colours: ['#F4526B'] })}<path d="${sparkle(250, 44, 22)}${sparkle(340, 150, 15)}${sparkle(170, 170, 13)}" fill="#fff"/></g>`
        : `${body}${lid}${bow}<path d="${sparkle(56, 88, 20)}${sparkle(350, 76, 26)}" fill="#FFD45C"/>`
    }`,
    linear('beam', 90, ['#FFF3C2', 0], ['#FFF3C2', 0.85]),
  )
}

/** On its lines stand the words, below them the gift and the signature. */
function letter() {
  beginPortrait()
  return svg(
    690,
    1060,
    `<rect x="10" y="24" width="670" height="1030" rx="34" fill="#D98A6A" opacity=".35"/><rect x="10" y="12" width="670" height="1030" rx="34" fill="#FFF9EE"/><rect x="32" y="34" width="626" height="986" rx="22" fill="none" stroke="${p.coralSoft}" stroke-width="4" stroke-dasharray="22 12"/>${[276, 346, 416, 486].map(y => `<path d="M80 ${y}H610" stroke="#F3E2D0" stroke-width="3"/>`).join('')}<path d="M10 946L345 880L680 946V1008Q680 1042 646 1042H44Q10 1042 10 1008Z" fill="#FFD3C4"/><path d="M10 1024L312 950Q345 942 378 950L680 1024Q672 1042 646 1042H44Q18 1042 10 1024Z" fill="#FFBFAE"/>${ornament('heart', 345, 966, 92, { colours: ['#E5574D'] })}${ornament('flower', 72, 76, 92, { colours: ['#FFB3CF'] })}${ornament('flower', 132, 50, 54, { colours: ['#FFD45C'] })}${ornament('leaf', 46, 134, 50, { colours: ['#7CC98A'], turn: 160 })}${ornament('butterfly', 612, 84, 90, { colours: ['#9AC4FF'], turn: 16 })}`,
  )
}

// Money

const starDiamond = () =>
  svg(
    200,
    200,
    `<circle cx="100" cy="100" r="98" fill="url(#g)"/><path d="${rounded(100, 104, 74, 5, { inner: 0.62, corner: 0.3 })}" fill="url(#b)" stroke="#fff" stroke-width="7"/><path d="M100 50L130 96L100 152L70 96Z" fill="#fff" opacity=".4"/><path d="M100 50L130 96H70Z" fill="#fff" opacity=".5"/><path d="${sparkle(164, 44, 22)}${sparkle(34, 150, 13)}" fill="#FFD45C"/>`,
    linear('b', 60, '#A58BFF', '#6A4FEA', '#3E6FE8') + radial('g', ['#C9B6FF', 0.6], ['#C9B6FF', 0]),
  )

const pill = (text, width, from, to) =>
  svg(
    width,
    56,
    `<rect width="${width}" height="56" rx="28" fill="url(#b)"/><path d="${lettering(text, width / 2, 38, 27, { font: 'bold' })}" fill="#fff"/>`,
    linear('b', 0, from, to),
  )

const packageRibbon = width =>
  svg(
    width,
    48,
    `<path d="M0 0H${width}L${width - 16} 24L${width} 48H0Z" fill="${p.coralDeep}"/><path d="M0 0H${width - 4}L${width - 20} 24L${width - 4} 48H0Z" fill="url(#b)"/><path d="M6 7H${width - 16}" stroke="#fff" stroke-opacity=".55" stroke-width="3" stroke-linecap="round"/>`,
    linear('b', 0, '#FFB36B', p.coral),
  )

// Badges and milestones

const stand = () =>
  svg(
    240,
    90,
    `<ellipse cx="120" cy="62" rx="112" ry="24" fill="#E0A25E"/><ellipse cx="120" cy="54" rx="112" ry="24" fill="url(#b)"/><ellipse cx="120" cy="50" rx="84" ry="16" fill="#fff" opacity=".6"/><ellipse cx="120" cy="32" rx="70" ry="28" fill="url(#g)"/>`,
    linear('b', 0, '#FFE2B0', '#FFF6E2', '#FFD08C') + radial('g', ['#FFF3C2', 0.9], ['#FFF3C2', 0]),
  )

/** For a badge still to be won, on the grounds of both themes. */
const emptyStand = () =>
  svg(
    240,
    90,
    '<g fill="#8C90A4"><ellipse cx="120" cy="62" rx="112" ry="24" opacity=".3"/><ellipse cx="120" cy="54" rx="112" ry="24" opacity=".24"/></g>',
  )

const feather = () => {
  beginPortrait()
  return svg(110, 96, ornament('wing', 55, 46, 92, { colours: ['#FFD08A'] }))
}

const stepMark = () => svg(48, 48, icon('ph:caret-double-right-fill', 4, 4, 40, p.amber))

function firstStone() {
  beginPortrait()
  return svg(
    200,
    200,
    `<circle cx="100" cy="100" r="96" fill="url(#g)"/>${solid('M30 120C30 90 60 70 100 70C140 70 170 90 170 120C170 150 140 166 100 166C60 166 30 150 30 120Z', '#C9CEDD', line('M60 110C70 96 90 90 110 90', '#fff', 8, 'opacity=".7"'))}${ornament('sprig', 100, 56, 80, { colours: ['#6DBF8A'] })}`,
    radial('g', ['#FFE9A6', 0.7], ['#FFE9A6', 0]),
  )
}

const divider = () =>
  svg(
    690,
    24,
    `<path d="M0 12H310M380 12H690" stroke="url(#b)" stroke-width="3"/><path d="${sparkle(345, 12, 11)}${sparkle(322, 12, 6)}${sparkle(368, 12, 6)}" fill="${p.coral}"/>`,
    `<linearGradient id="b" gradientUnits="userSpaceOnUse" x1="0" x2="690"><stop stop-color="${p.coralSoft}" stop-opacity="0"/><stop offset=".5" stop-color="${p.coralSoft}"/><stop offset="1" stop-color="${p.coralSoft}" stop-opacity="0"/></linearGradient>`,
  )

const underline = () =>
  svg(120, 16, `<path d="M4 6Q60 18 116 6" fill="none" stroke="${p.coral}" stroke-width="6" stroke-linecap="round"/>`)

const giftCell = () =>
  svg(
    200,
    220,
    `<rect x="2" y="2" width="196" height="216" rx="26" fill="url(#b)"/><rect x="2" y="2" width="196" height="216" rx="26" fill="none" stroke="#fff" stroke-width="3" stroke-opacity=".7"/><ellipse cx="100" cy="150" rx="66" ry="13" fill="${p.coral}" opacity=".2"/>`,
    linear('b', 90, ['#FFD9CE', 0.55], ['#FFEDE6', 0.35]),
  )

// Places still empty

/** The seat of somebody who has not come yet: an outline with a plus. */
const seat = (ground, rim, mark = '') =>
  svg(
    192,
    192,
    `<circle cx="96" cy="96" r="93" fill="${ground}"/><circle cx="96" cy="96" r="88" fill="none" stroke="${rim}" stroke-width="5" stroke-dasharray="15 13" stroke-linecap="round"/><g fill="${rim}"><circle cx="96" cy="76" r="28"/><path d="M46 146Q48 108 96 108Q144 108 146 146Q122 164 96 164Q70 164 46 146Z"/></g>${mark}`,
  )
const placeMark = place => {
  const [pale, deep] = metals[place - 1]
  return `<circle cx="146" cy="146" r="29" fill="#fff"/><circle cx="146" cy="146" r="25" fill="${deep}"/><circle cx="146" cy="145" r="22" fill="${pale}"/><path d="${lettering(String(place), 145, 158, 36, { font: 'number' })}" fill="${shade(deep, 0.4)}"/>`
}

/** The mascot's face before its own colours, round or square. */
const defaultHead = (radius = 96) =>
  svg(
    192,
    192,
    `<clipPath id="c"><rect width="192" height="192" rx="${radius}"/></clipPath><g clip-path="url(#c)"><rect width="192" height="192" fill="url(#b)"/><circle cx="150" cy="36" r="70" fill="#fff" opacity=".35"/><g transform="translate(6 22) scale(.45)">${mascot({ eye: 'happy', mouth: 'smile', headOnly: true })}</g></g>`,
    linear('b', 60, '#FFD3BF', '#F7B0C4') + mascotDefs,
  )

const groupHead = () =>
  svg(
    192,
    192,
    `<circle cx="96" cy="96" r="96" fill="${p.slate}" opacity=".12"/>${icon('ph:camera-bold', 60, 46, 72, p.slate)}<path d="${lettering('群头像', 96, 148, 25, { font: 'bold' })}" fill="${p.slate}"/>`,
  )

const emptyCell = (inside, ink = '#B4B7BC') =>
  svg(
    160,
    160,
    `<circle cx="80" cy="80" r="62" fill="none" stroke="${ink}" stroke-width="8"/><path d="M36 124L124 36" stroke="${ink}" stroke-width="8" stroke-linecap="round"/>${inside}`,
  )

function emptyHouse(isLight) {
  beginPortrait()
  const ink = isLight ? '#E9A48F' : '#8C7BB4'
  return svg(
    240,
    220,
    `<ellipse cx="120" cy="194" rx="104" ry="14" fill="${ink}" opacity=".25"/><g fill="${isLight ? '#FFF3EC' : '#3A3158'}" stroke="${ink}" stroke-width="7" stroke-dasharray="17 12" stroke-linecap="round" stroke-linejoin="round"><path d="M54 104H186V190H54Z"/><path d="M32 110L120 34L208 110Z"/></g><path d="M120 122V170M96 146H144" stroke="${ink}" stroke-width="11" stroke-linecap="round"/>`,
  )
}

// Guards: who has given most

const placeNumber = place => {
  const [pale, deep] = metals[place - 1]
  return svg(
    64,
    64,
    `<path d="${rounded(32, 33, 29, 6, { corner: 0.22 })}" fill="${shade(deep, 0.2)}"/><path d="${rounded(32, 31, 28, 6, { corner: 0.22 })}" fill="url(#b)"/><path d="${lettering(String(place), 31, 46, 42, { font: 'number' })}" fill="#fff" stroke="${shade(deep, 0.3)}" stroke-width="2.500"/>`,
    linear('b', 60, pale, deep),
  )
}

const guardBadge = place => {
  const [pale, deep] = metals[place - 1]
  return svg(
    120,
    48,
    `<path d="M4 8H116L104 24L116 40H4L16 24Z" fill="${shade(deep, 0.24)}"/><rect x="20" y="2" width="80" height="42" rx="21" fill="url(#b)" stroke="#fff" stroke-width="3"/><path d="${lettering(`NO.${place}`, 59, 33, 29, { font: 'number' })}" fill="#fff"/>`,
    linear('b', 60, pale, deep),
  )
}

const hat = () => {
  beginPortrait()
  return svg(
    120,
    100,
    `<g transform="rotate(-14 60 50)">${ornament('crown', 60, 54, 88, { colours: ['#FFD45C', '#E5484D'] })}</g>`,
  )
}

const topBadge = (place, colours, ink) =>
  svg(
    150,
    60,
    `<path d="M14 8H150L136 52H0Z" fill="url(#b)"/><path d="${lettering(`TOP ${place}`, 72, 45, 42, { font: 'number' })}" fill="${ink}"/><path d="${sparkle(136, 12, 10)}" fill="#fff"/>`,
    linear('b', 0, ...colours),
  )

const rankPlate = () =>
  svg(64, 56, `<path d="${rounded(32, 28, 27, 6, { corner: 0.24, turn: 0 })}" fill="${p.lilac}" opacity=".35"/>`)

// Bonds

const bondStar = isLit => {
  const [pale, deep] = isLit ? ['#FFF0A8', '#F5A02F'] : ['#E4E4EC', '#A9A9BC']
  return svg(
    64,
    64,
    `<path d="${rounded(32, 37, 27, 5, { inner: 0.55, corner: 0.26 })}" fill="#3D3250" opacity=".35"/><path d="${rounded(32, 33, 27, 5, { inner: 0.55, corner: 0.26 })}" fill="url(#b)" stroke="#fff" stroke-width="3.500"/>`,
    linear('b', 70, pale, deep),
  )
}

/** Lines between the heads of three or four members. */
/** Ties what a bond is worth, in the middle above, to each of so many roles below. */
const ties = count =>
  svg(
    690,
    170,
    Array.from({ length: count }, (_, i) => ((i + 0.5) / count) * 690)
      .filter(x => Math.abs(x - 345) > 1)
      .map(x => `M${345 + Math.sign(x - 345) * 64} 44C${(345 + x) / 2} 30 ${x} 50 ${x} 160`)
      .map(
        path =>
          `<path d="${path}" fill="none" stroke="#F4526B" stroke-width="6" stroke-dasharray="1 16" stroke-linecap="round"/>`,
      )
      .join(''),
  )

function bondHeart() {
  beginPortrait()
  return svg(96, 84, ornament('heart', 48, 42, 78, { colours: ['#F4526B'] }))
}

const pictureTab = text =>
  svg(
    260,
    80,
    `<path d="${lettering(text, 130, 56, 46)}" fill="#fff" stroke="#fff" stroke-width="11" stroke-linejoin="round"/><path d="${lettering(text, 130, 56, 46)}" fill="url(#b)"/><path d="${sparkle(236, 20, 13)}${sparkle(22, 60, 9)}" fill="${p.glow}"/>`,
    linear('b', 90, '#FF9C7E', p.coralDeep),
  )

function made(text, sign, colours) {
  beginPortrait()
  return svg(
    520,
    220,
    `<ellipse cx="260" cy="110" rx="250" ry="104" fill="url(#g)"/><path d="M30 92H490L462 132L490 172H30L58 132Z" fill="#B5383F"/><rect x="66" y="74" width="388" height="106" rx="26" fill="url(#b)"/><path d="M86 88H420" stroke="#fff" stroke-opacity=".5" stroke-width="5" stroke-linecap="round"/><path d="${lettering(text, 260, 148, 62)}" fill="#fff"/>${ornament(sign, 260, 44, 84, { colours })}<path d="${sparkle(84, 48, 21)}${sparkle(440, 40, 26)}${sparkle(482, 190, 13)}" fill="${p.glow}"/>`,
    linear('b', 90, '#FF8F7A', '#E5504F') + radial('g', [p.glow, 0.6], [p.glow, 0]),
  )
}

const titlePlate = () =>
  svg(
    480,
    96,
    `<path d="M40 6H440L474 48L440 90H40L6 48Z" fill="url(#b)" stroke="#FFD98A" stroke-width="4" stroke-linejoin="round"/><path d="M52 16H428L454 48L428 80H52L26 48Z" fill="none" stroke="#FFD98A" stroke-width="2" stroke-opacity=".7"/>`,
    linear('b', 0, '#6A3F6E', '#8E4A78', '#6A3F6E'),
  )

function cardBack() {
  beginPortrait()
  return svg(
    570,
    760,
    `<rect width="570" height="760" rx="46" fill="#FFF7EA"/><rect x="9" y="9" width="552" height="742" rx="38" fill="none" stroke="url(#m)" stroke-width="12"/><rect x="30" y="30" width="510" height="700" rx="24" fill="none" stroke="#F3C98A" stroke-width="3" stroke-dasharray="2 12" stroke-linecap="round"/><g opacity=".16">${ornament('knot', 285, 400, 420, { colours: ['#E5574D'] })}</g>${[
      [52, 52, -45],
      [518, 52, 45],
      [518, 708, 135],
      [52, 708, -135],
    ]
      .map(([x, y, turn]) => ornament('flower', x, y, 60, { colours: ['#FFB3B8'], turn }))
      .join('')}`,
    linear('m', 45, '#FFE9B0', '#E5A04A', '#FFE9B0', '#E5A04A'),
  )
}

const declaration = () =>
  svg(
    280,
    30,
    `<path d="M0 18Q70 6 110 18M280 18Q210 6 170 18" fill="none" stroke="${p.coralSoft}" stroke-width="5" stroke-linecap="round"/><path d="${sparkle(140, 15, 13)}" fill="${p.coral}"/>`,
  )

const roleTag = (text, colours) =>
  svg(
    96,
    44,
    `<path d="M0 10Q0 0 10 0H78L96 22L78 44H10Q0 44 0 34Z" fill="url(#b)"/><path d="${lettering(text, 42, 32, 27, { font: 'bold' })}" fill="#fff"/>`,
    linear('b', 0, ...colours),
  )

const socialCard = isFront =>
  svg(
    698,
    1244,
    isFront
      ? `<rect x="5" y="5" width="688" height="1234" rx="42" fill="none" stroke="url(#m)" stroke-width="10"/><rect x="18" y="18" width="662" height="1208" rx="32" fill="none" stroke="#fff" stroke-width="3" stroke-opacity=".8"/><path d="${sparkle(54, 54, 22)}${sparkle(644, 1190, 26)}${sparkle(640, 56, 13)}${sparkle(58, 1186, 13)}" fill="#FFD45C"/>`
      : `<rect width="698" height="1244" rx="46" fill="url(#b)"/><circle cx="610" cy="120" r="260" fill="#fff" opacity=".3"/><circle cx="60" cy="1120" r="300" fill="#fff" opacity=".28"/>`,
    linear('m', 45, '#FFD9A8', p.coral, '#FFD9EA', '#C3AEFF') + linear('b', 60, '#FFE3D6', '#FFEAF0', '#E9E2FF'),
  )

const sideLine = colour =>
  svg(
    80,
    16,
    `<path d="M0 8H54" stroke="${colour}" stroke-width="3" stroke-linecap="round"/><path d="${sparkle(68, 8, 8)}" fill="${colour}"/>`,
  )

/** The fixed title of the video page. */
const fixedTitle = () =>
  svg(
    230,
    72,
    `<rect width="230" height="72" rx="36" fill="#F57B66"/><circle cx="36" cy="36" r="29" fill="#fff"/>${placeMascot('plain', 10, 6, 54, { headOnly: true })}<path d="${lettering('云栖星', 74, 53, 47, { font: 'bold', anchor: 'start' })}" fill="#fff"/>`,
    mascotDefs,
  )

const official = () =>
  svg(
    192,
    192,
    `<rect width="192" height="192" fill="url(#b)"/><circle cx="150" cy="36" r="80" fill="#fff" opacity=".25"/>${placeMascot('hello', 10, 12, 172)}`,
    linear('b', 60, '#FFB28F', p.coral) + mascotDefs,
  )

export const pictures = {
  ...Object.fromEntries(
    Object.entries(boxes).flatMap(([name, colours]) => [
      [`appearance_gift/giftbox_${name}.png`, () => giftBox(colours, false)],
      [`appearance_gift/giftbox_${name}_opend.png`, () => giftBox(colours, true)],
    ]),
  ),
  'common/bg_full_letter.png': () => resized(letter(), 828, 1272),
  'my/star.png': starDiamond,
  'common/icon_recharge_btn.png': () => pill('充值', 104, p.pinkDeep, p.violet),
  'common/icon_recharge_btn_light.png': () => pill('充值', 104, '#FFA25C', p.coralDeep),
  'my/my_charge_bg1.png': () => packageRibbon(170),
  'my/my_charge_bg2.png': () => packageRibbon(110),
  'my/badge_base.png': stand,
  'my/badge_base_empty.png': emptyStand,
  'my/feather.png': feather,
  'my/next.png': stepMark,
  'chat/friend-relation-stone1.png': firstStone,
  'chat/friend_relation_line.png': divider,
  'chat/union.png': underline,
  'chat/gift_item_bg.png': giftCell,
  'apprentice/icon_default_avatar.png': () => seat('#37304F', '#6E6392'),
  'apprentice/icon_default_avatar_light.png': () => seat('#FFF1EA', '#F3B8A6'),
  'my/picture1-1.png': () => seat('#F4F5F9', '#C9CEDD', placeMark(2)),
  'my/picture2-2.png': () => seat('#FFF6E2', '#F2CF8F', placeMark(1)),
  'my/picture3-1.png': () => seat('#FBEFE6', '#E3BFA2', placeMark(3)),
  'my/picture2-1.png': () => seat('#FFF1EA', '#F3B8A6'),
  'default-avatar.png': () => defaultHead(),
  'xiaoyingbao/pic_headicon.jpg': () => defaultHead(0),
  'bonds/mr.png': nobody,
  'common/uploadgroupimg.png': groupHead,
  'common/official.png': official,
  'title/title-2.PNG': fixedTitle,
  'no_makeup_frame.png': () => emptyCell(''),
  'no_makeup_bubble.png': () =>
    svg(
      160,
      160,
      `<path d="M40 34H120Q140 34 140 54V92Q140 112 120 112H84L56 138V112H40Q20 112 20 92V54Q20 34 40 34Z" fill="none" stroke="#B4B7BC" stroke-width="8" stroke-linejoin="round"/><path d="M54 100L108 46" stroke="#B4B7BC" stroke-width="8" stroke-linecap="round"/>`,
    ),
  'my/circle-empty-gray.png': () => emptyCell(''),
  'my/icon_house_empty.png': () => emptyHouse(false),
  'my/icon_house_empty_light.png': () => emptyHouse(true),
  ...Object.fromEntries(
    ['one', 'two', 'three'].flatMap((word, i) => [
      [`my/${word}.png`, () => placeNumber(i + 1)],
      [`my/b${i + 1}.png`, () => guardBadge(i + 1)],
    ]),
  ),
  'my/first-hat-icon.png': hat,
  'my/first-number-icon.png': () => placeNumber(1),
  'kuolie/decotext_top1.png': () => topBadge(1, ['#F7C23B', '#F28A3B'], '#fff'),
  'kuolie/decotext_top1_light.png': () => topBadge(1, ['#FFE9A6', '#FFC24A'], '#8A4A12'),
  'kuolie/decotext_top2.png': () => topBadge(2, ['#B9C8DE', '#7F93B5'], '#fff'),
  'kuolie/decotext_top3.png': () => topBadge(3, ['#E8B48C', '#B9764A'], '#fff'),
  'kuolie/deco_cp_ranknum.png': rankPlate,
  'bonds/star1_hasshadow.png': () => bondStar(true),
  'bonds/star2_hasshadow.png': () => bondStar(false),
  'bonds/start1.png': () => bondStar(true),
  'bonds/bg_bond_diagram_three.png': () => ties(3),
  'bonds/bg_bond_diagram_four.png': () => ties(4),
  'bonds/heart.png': bondHeart,
  'bonds/bond-title.png': () => pictureTab('羁绊列表'),
  'bonds/bond-title-album.png': () => pictureTab('羁绊图鉴'),
  'bonds/bond_success.png': () => made('羁绊达成', 'heart', ['#F4526B']),
  'apprentice/master-ok-new.png': () => made('拜师成功', 'book', ['#4F7FB8']),
  'relationship/bg_relationship-title.png': titlePlate,
  'relationship/bg_relationship_card_backside.png': cardBack,
  'relationship/deco_relationship_declaration.png': declaration,
  'apprentice/icon_tag_master.png': () => roleTag('师父', ['#F79A3E', '#E5574D']),
  'apprentice/icon_tag_apprentice.png': () => roleTag('徒弟', ['#6FB4F0', '#6A78E0']),
  'card/info_bg.png': () => resized(socialCard(false), 700, 1248),
  'card/card_info_bg.png': () => resized(socialCard(true), 700, 1248),
  'common/title_line.png': () => sideLine('#F3B8A6'),
  'common/title_line_dark.png': () => sideLine('#8C7BB4'),
}
