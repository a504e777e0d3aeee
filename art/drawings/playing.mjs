/** The tutorial's scenes, the guessing game, and the labels of lists. */
import { placeMascot, stars } from './details.mjs'
import { mascotDefs } from './mascot.mjs'
import { ornament } from './ornaments.mjs'
import { palette as p } from './palette.mjs'
import { beginPortrait, shade } from './portrait/shapes.mjs'
import { icon, lettering, linear, radial, rounded, sparkle, svg } from './svg.mjs'

/** Letters on a bright edge, for words that burst into a scene. */
const burst = (text, width, size, colours, { tilt = 0, edge = '#8C2F3A' } = {}) => {
  // The height follows from the letter size alone: 170 gives 275 and 82 gives 133. The width is
  // the caller's, so longer words need a wider picture or smaller letters.
  const height = Math.round(size * 1.62)
  // One outline serves three layers, widest first, because each covers the middle of the one
  // before. Half of a stroke lies outside the letter: at size 170 the dark edge reaches 17 out and
  // the white rim about 11, and the edge also sits 10 lower, which makes it heavier below.
  const letters = lettering(text, width / 2, size * 1.16, size)
  // The two sparkles stand outside the turned group, so they keep to their corners whatever the
  // tilt.
  return svg(
    width,
    height,
    `<g transform="rotate(${tilt} ${width / 2} ${height / 2})"><path d="${letters}" transform="translate(0 ${Math.round(size * 0.06)})" fill="${edge}" stroke="${edge}" stroke-width="${size * 0.2}" stroke-linejoin="round"/><path d="${letters}" fill="#fff" stroke="#fff" stroke-width="${size * 0.13}" stroke-linejoin="round"/><path d="${letters}" fill="url(#b)"/></g><path d="${sparkle(width - size * 0.3, size * 0.34, size * 0.22)}${sparkle(size * 0.28, height - size * 0.3, size * 0.14)}" fill="${p.glow}"/>`,
    linear('b', 90, ...colours),
  )
}

// Choosing what to read first

const tile = (name, isChosen, character) =>
  svg(
    210,
    130,
    `<rect x="3" y="3" width="204" height="124" rx="28" fill="${isChosen ? 'url(#b)' : '#FFF3EC'}" stroke="${isChosen ? '#FFFFFF' : p.coralSoft}" stroke-width="5"/><circle cx="176" cy="30" r="52" fill="#fff" opacity="${isChosen ? 0.25 : 0.6}"/>${icon(`ph:${character}-fill`, 128, 50, 74, isChosen ? '#FFE3B0' : p.coralSoft)}${name ? `<path d="${sparkle(30, 30, 13)}" fill="${p.glow}"/>` : ''}`,
    linear('b', 60, '#FFA98F', p.coral, '#E0708F'),
  )

/**
 * Each key becomes part of two file names, plain and with "-a" for the chosen state, and each
 * value is the icon's name without its "-fill" ending. What tile receives as its name is only
 * whether the key is "hot", which adds the sparkle.
 */
const tiles = { hot: 'flame', other: 'books', big: 'squares-four' }

/**
 * Takes a function instead of a finished drawing, because an argument would be worked out before
 * the call and its shapes would then be made ahead of beginPortrait.
 */
const option = draw => {
  beginPortrait()
  return svg(160, 120, draw())
}

/**
 * Three triangles share the top left corner, with legs of 300, 236 and 150. The white layers add
 * up towards it: the innermost is covered by 1 - 0.82 × 0.8, about 34 percent.
 */
const corner = () =>
  svg(
    300,
    300,
    `<path d="M0 0H300L0 300Z" fill="url(#b)"/><path d="M0 0H236L0 236Z" fill="#fff" opacity=".18"/><path d="M0 0H150L0 150Z" fill="#fff" opacity=".2"/><path d="${sparkle(70, 70, 30)}" fill="${p.glow}"/>`,
    linear('b', 45, '#F57B66', '#8E5BD0'),
  )

/**
 * The 22 rays are one triangle turned by about 16.4 degrees each time. It is 1212 long, while the
 * picture's corners are about 894 from the centre, so no ray ends in sight. The group's opacity
 * multiplies that of a ray: 0.55 × 0.16 is about 0.09. The sun comes after the rays and covers the
 * point where they meet.
 */
const sceneChange = () =>
  svg(
    750,
    1624,
    `<rect width="750" height="1624" fill="url(#sky)"/>${stars(750, 1624, 90, 95)}<g opacity=".55">${Array.from({ length: 22 }, (_, i) => `<path transform="rotate(${i * (360 / 22)} 375 812)" d="M375 812L330 -400H420Z" fill="#fff" opacity=".16"/>`).join('')}</g><circle cx="375" cy="812" r="330" fill="url(#sun)"/>${placeMascot('cheer', 215, 640, 320)}`,
    linear('sky', 90, '#3B3157', '#A85F96', '#F5947E') + radial('sun', ['#FFF3C2', 0.9], ['#FFF3C2', 0]) + mascotDefs,
  )

/**
 * The right picture is the left one mirrored within its width of 84: x becomes 84 - x, so the
 * large star moves from 58 to 26. Without the shift the mirrored stars would lie at negative x,
 * outside the picture.
 */
function smallStars(isLeft) {
  const drawing = `<path d="${rounded(58, 30, 24, 5, { inner: 0.55, corner: 0.3 })}" fill="${p.glow}"/><path d="${rounded(22, 38, 13, 5, { inner: 0.55, corner: 0.3 })}" fill="${p.coralSoft}"/>`
  return svg(84, 60, isLeft ? drawing : `<g transform="translate(84 0) scale(-1 1)">${drawing}</g>`)
}

/**
 * The head is a path of its own so that the dashes of the tail do not break it. Round caps add 4.5
 * to both ends of a dash, so 15 and 14 show as dashes of 24 with gaps of 5.
 */
const collectionArrow = () =>
  svg(
    120,
    140,
    `<path d="M26 12C100 20 104 74 62 118" fill="none" stroke="${p.coral}" stroke-width="9" stroke-linecap="round" stroke-dasharray="15 14"/><path d="M92 112L58 124L56 88" fill="none" stroke="${p.coral}" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"/>`,
  )

// The guessing game

const notice = (text, sign, colours, signColours = []) => {
  // Comes before the template below, in which the ornament is made, just as option does it.
  beginPortrait()
  // The glow, the sign and the words are centred on a literal 240, half of this width, so the
  // numbers have to change together.
  const width = 480
  // The words are layered as in burst, but with fixed strokes for letters of 92. Their group is
  // moved down by 92 to clear the sign, which puts the baseline at 204 of 260. The order of the
  // colours counts: the first also tints the glow, and the second, shaded, makes the edge.
  return svg(
    width,
    260,
    `<ellipse cx="240" cy="140" rx="230" ry="112" fill="url(#g)"/>${ornament(sign, 240, 70, 128, { colours: signColours })}<g transform="translate(0 92)"><path d="${lettering(text, 240, 112, 92)}" transform="translate(0 6)" fill="${shade(colours[1], 0.4)}" stroke="${shade(colours[1], 0.4)}" stroke-width="20" stroke-linejoin="round"/><path d="${lettering(text, 240, 112, 92)}" fill="#fff" stroke="#fff" stroke-width="13" stroke-linejoin="round"/><path d="${lettering(text, 240, 112, 92)}" fill="url(#b)"/></g>`,
    linear('b', 90, ...colours) + radial('g', [colours[0], 0.6], [colours[0], 0]),
  )
}

/**
 * The bolt is drawn first, so the letters overlap it. With paint-order the white outline goes
 * behind the fill; otherwise it would eat 4 units into each letter.
 */
const versus = () =>
  svg(
    200,
    140,
    `<path d="M112 4L74 76H104L84 136L144 54H112L140 4Z" fill="${p.glow}" stroke="#fff" stroke-width="6" stroke-linejoin="round"/><path d="${lettering('V', 48, 108, 108, { font: 'number' })}" fill="${p.coral}" stroke="#fff" stroke-width="8" paint-order="stroke"/><path d="${lettering('S', 152, 108, 108, { font: 'number' })}" fill="#6A78E0" stroke="#fff" stroke-width="8" paint-order="stroke"/>`,
  )

/**
 * The size is fixed, unlike that of label, so a longer text would run over the ends instead of
 * widening the plate.
 */
const tag = (text, colours) =>
  svg(
    120,
    44,
    `<rect width="120" height="44" rx="22" fill="url(#b)"/><path d="${lettering(text, 60, 32, 26, { font: 'bold' })}" fill="#fff"/>`,
    linear('b', 0, ...colours),
  )

/**
 * The darker plate reaches down to 88 and the face only to 80, so a lip of 8 shows below as the
 * button's thickness.
 */
const answerButton = () =>
  svg(
    240,
    88,
    `<rect y="6" width="240" height="82" rx="41" fill="${p.coralDeep}"/><rect width="240" height="80" rx="40" fill="url(#b)"/><path d="M36 14Q70 8 120 8" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="6" stroke-linecap="round"/><path d="${lettering('我来猜', 120, 56, 40)}" fill="#fff"/>`,
    linear('b', 90, '#FFA98F', p.coral),
  )

// Labels

const label = (text, colours, width = 36 + [...text].length * 22) =>
  svg(
    width,
    40,
    `<path d="M10 0H${width}L${width - 8} 40H2Q0 40 0 36L4 6Q5 0 10 0Z" fill="url(#b)"/><path d="${lettering(text, width / 2, 30, 26, { font: 'bold' })}" fill="#fff"/>`,
    linear('b', 0, ...colours),
  )

/**
 * The uprights of the hash lean 5 to the left over their height of 36. The lower bar lies 14 below
 * the upper one and therefore starts 2 further left, to follow the slant.
 */
const topic = colour =>
  svg(
    64,
    64,
    `<rect width="64" height="64" rx="20" fill="${colour}" opacity=".18"/><path d="M27 14L22 50M42 14L37 50M14 25H52M12 39H50" stroke="${colour}" stroke-width="6" stroke-linecap="round"/>`,
  )

/**
 * The triangle fills the half above the diagonal. The sparkle's centre is about 11.3 from that
 * diagonal, so with a reach of 10 it stays on the colour.
 */
const activityMark = () =>
  svg(44, 44, `<path d="M0 0H44V44Z" fill="#F3B409"/><path d="${sparkle(30, 14, 10)}" fill="#fff"/>`)

/**
 * The round caps stretch the stem to between 11 and 41, and the dot begins at 43, which leaves a
 * gap of 2. A longer stem would run into the dot.
 */
const sendingFailed = () =>
  svg(
    64,
    64,
    `<circle cx="32" cy="32" r="29" fill="#F0524F"/><path d="M32 15V37" stroke="#fff" stroke-width="8" stroke-linecap="round"/><circle cx="32" cy="48" r="5" fill="#fff"/>`,
  )

/**
 * Round caps add 2 to both ends of a dash, so 11 and 9 show as dashes of 15 with gaps of 5.
 */
const addEmoji = () =>
  svg(
    120,
    120,
    `<rect x="4" y="4" width="112" height="112" rx="24" fill="#B4B7BC" opacity=".14"/><rect x="4" y="4" width="112" height="112" rx="24" fill="none" stroke="#B4B7BC" stroke-width="4" stroke-dasharray="11 9" stroke-linecap="round"/><path d="M60 38V82M38 60H82" stroke="#8E929A" stroke-width="8" stroke-linecap="round"/>`,
  )

/**
 * Every value is a function, so nothing is drawn on import. Drawings without arguments are listed
 * bare, the others are wrapped to hold theirs. Labels without a given width get 36 plus 22 for
 * each character: one character makes 58, two make 80.
 */
export const pictures = {
  'guide/jx_1.png': () => burst('好戏', 420, 170, ['#FFE08A', '#F57B66'], { tilt: -6 }),
  'guide/jx_2.png': () => burst('开场', 420, 170, ['#FFD9EA', '#B56AD0'], { tilt: 5, edge: '#4A2C7A' }),
  'guide/choose_line.png': () =>
    svg(
      690,
      20,
      `<path d="M0 10H300M390 10H690" stroke="#fff" stroke-opacity=".7" stroke-width="3"/><path d="${sparkle(345, 10, 10)}" fill="${p.glow}"/>`,
    ),
  'guide/choose_me.png': () => option(() => ornament('hand', 80, 60, 104, { colours: ['#FFE9D2'] })),
  'guide/choose_next.png': () => option(() => icon('ph:caret-double-down-fill', 40, 20, 80, p.glow)),
  ...Object.fromEntries(
    Object.entries(tiles).flatMap(([name, mark]) => [
      [`guide/ip-${name}.png`, () => tile(name === 'hot', false, mark)],
      [`guide/ip-${name}-a.png`, () => tile(name === 'hot', true, mark)],
    ]),
  ),
  'guide/open/text-line.png': () => svg(750, 8, '<rect y="3" width="750" height="2" fill="#fff" opacity=".4"/>'),
  'guide/animation/800.png': sceneChange,
  'guide/animation/sanjiao.png': corner,
  'guide/animation/star_left_icon.png': () => smallStars(true),
  'guide/animation/star_right_icon.png': () => smallStars(false),
  'star/first-album-weak-guide-arrow.png': collectionArrow,
  'yousay-iguess/answer-title.png': () => burst('你来描述', 420, 82, ['#FFC068', p.coral]),
  'yousay-iguess/perform-title.png': () => burst('你来猜词', 420, 82, ['#9AC4FF', '#6A78E0'], { edge: '#3A3F8E' }),
  'yousay-iguess/word_choice_title.png': () => burst('选一个词', 420, 82, ['#A9E8C4', '#3FA97C'], { edge: '#1F5F4A' }),
  'yousay-iguess/start.png': () => notice('开始', 'drum', ['#FFC068', p.coral], ['#E5574D']),
  'yousay-iguess/hdcw.png': () => notice('选好了', 'pen', ['#9AC4FF', '#6A78E0'], ['#F57B66']),
  'yousay-iguess/sucess.png': () => notice('猜中了', 'crown', ['#FFD45C', '#F28A3B'], ['#FFD45C', '#E5484D']),
  'yousay-iguess/fail.png': () => notice('差一点', 'cloud', ['#C9D3E4', '#7F8FB0'], ['#DDE6F4']),
  'yousay-iguess/good.png': () => notice('答对啦', 'star', ['#A9E8B4', '#3FA97C'], ['#FFD45C']),
  'yousay-iguess/error.png': () => notice('再想想', 'bubble', ['#FFB3AE', '#E5504F'], ['#F58A7A']),
  'yousay-iguess/answer_btn.png': answerButton,
  'yousay-iguess/vs.png': versus,
  'yousay-iguess/ct-tips.png': () => tag('出题', ['#F79A3E', '#F0654F']),
  'yousay-iguess/dt-tips.png': () => tag('答题', ['#6FB4F0', '#6A78E0']),
  'kuolie/hot.png': () => label('热', ['#FF9A5C', '#F0524F']),
  'kuolie/bao.png': () => label('爆', ['#F0524F', '#C8265A']),
  'kuolie/hd.png': () => label('活动', ['#F7B23B', '#F28A3B']),
  'kuolie/g.png': () => label('官', ['#6FB4F0', '#5A78E0']),
  'kuolie/new.png': () => label('新', ['#6FD0A8', '#3FA98C']),
  'kuolie/top.png': () => label('置顶', ['#B58AF0', '#7E5FD8']),
  'kuolie/1_1.png': () => topic(p.coral),
  'kuolie/1_2.png': () => topic(p.pink),
  'kuolie/1_3.png': () => topic('#A9ADB8'),
  'star/pixia_icon.png': () => label('皮下', ['#A9ADB8', '#8A8E9A']),
  'star/shenpin.png': () => label('神评', ['#FFC24A', '#F2843A']),
  'star/icon_activity_tagmark.png': activityMark,
  'chat/fail.png': sendingFailed,
  'chat/icon_add.png': addEmoji,
}
