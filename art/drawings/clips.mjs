/** Short videos that characters post, and the one that shows newcomers about. Each draws its moment `t`, from 0 to 1; the end leads back to the beginning. */
import { placeMascot, scatter } from './details.mjs'
import { mascotDefs } from './mascot.mjs'
import { figure, speech } from './moments.mjs'
import { ornament } from './ornaments.mjs'
import { beginPortrait, mix, shade } from './portrait/shapes.mjs'
import { lettering, linear, radial, sparkle, svg } from './svg.mjs'

export const [WIDTH, HEIGHT] = [720, 1280]

const turn = t => Math.sin(t * 2 * Math.PI)
/** From 0 to 1 while `t` goes from one moment to the other. */
const between = (t, from, to) => {
  const share = Math.min(1, Math.max(0, (t - from) / (to - from)))
  return share * share * (3 - 2 * share)
}
const many = (count, seed, draw) => {
  const next = scatter(seed)
  return Array.from({ length: count }, (_, n) => draw(next(), next(), next(), n)).join('')
}
const sky = (...colours) => linear('sky', 90, ...colours)
const wholeSky = '<rect width="720" height="1280" fill="url(#sky)"/>'
/** Figures stand on the lower edge of a moment, which is 720 units high. */
const standing = (who, index, move = '') =>
  `<g transform="translate(0 ${HEIGHT - 720}) ${move}">${figure(who, index)}</g>`
const said = (text, t, from, to) => {
  const there = between(t, from, from + 0.04) * (1 - between(t, to, to + 0.04))
  return there ? `<g opacity="${there}">${speech(text)}</g>` : ''
}
const scrolling = (t, speed, width, draw) =>
  [0, 1, 2].map(n => `<g transform="translate(${(n - ((t * speed) % 1)) * width} 0)">${draw}</g>`).join('')

/** The lamps of the inn come on one after the other; the last one waits for somebody. */
function lamps(t) {
  beginPortrait()
  const out = 1 - between(t, 0.92, 1)
  const places = [0, 1, 2, 3, 4].flatMap(row =>
    [0, 1, 2, 3].map(column => [120 + column * 160, 150 + row * 112 + (column % 2) * 36]),
  )
  const lit = places.map((_, n) => between(t, 0.06 + n * 0.032, 0.1 + n * 0.032) * out)
  const glow = lit.reduce((sum, light) => sum + light) / places.length
  return svg(
    WIDTH,
    HEIGHT,
    wholeSky +
      many(30, 5, (x, y, size, n) => {
        const shine = 0.4 + 0.4 * turn(t * 2 + n / 7)
        return `<path d="${sparkle(x * WIDTH, y * 620, 4 + size * 9)}" fill="#FFF3B0" opacity="${shine}"/>`
      }) +
      ornament('house', 190, 830, 420, { colours: ['#5A5A98'] }) +
      ornament('house', 560, 850, 460, { colours: ['#6A5AA0'] }) +
      places
        .map(([x, y], n) => {
          const sway = turn(t * 2 + n / 5) * 5
          const colour = mix('#5A4A78', '#FF8A4E', lit[n])
          return (
            `<circle cx="${x}" cy="${y}" r="92" fill="url(#glow)" opacity="${lit[n]}"/>` +
            ornament('lantern', x, y, 78, { colours: [colour], turn: sway })
          )
        })
        .join('') +
      `<rect y="560" width="720" height="720" fill="url(#warmth)" opacity="${glow}"/>` +
      standing(`lamp-keeper/${glow > 0.9 ? 'laugh' : 'shy'}@360:600`, 0) +
      said('一盏，两盏……@270,640', t, 0.12, 0.4) +
      said('还有一盏，|留给你@450,640', t, 0.76, 0.9),
    sky('#2A2C68', mix('#5B4E92', '#B0688A', glow)) +
      radial('glow', ['#FFD98A', 0.75], ['#FFB36A', 0]) +
      linear('warmth', 90, ['#FFB36A', 0], ['#FFB36A', 0.3]),
  )
}

/** He somersaults over the mountains, further than he meant to. */
function somersault(t) {
  beginPortrait()
  const leap = between(t, 0.3, 0.62)
  const height = Math.sin(leap * Math.PI) * 330
  const mountains = (y, colour, size) =>
    [90, 330, 560]
      .map((x, n) => ornament('mountain', x, y + (n % 2) * 40, size + n * 30, { colours: [colour] }))
      .join('')
  const cloud = (x, y, size) => ornament('cloud', x, y, size, { colours: ['#FFF6E4'] })
  return svg(
    WIDTH,
    HEIGHT,
    wholeSky +
      `<circle cx="560" cy="250" r="110" fill="#FFF1C4"/>` +
      scrolling(t, 1, WIDTH, mountains(900, '#E3A27C', 380)) +
      scrolling(t, 2, WIDTH, mountains(1130, '#B9766A', 420)) +
      scrolling(t, 3, WIDTH, cloud(140, 420, 190) + cloud(560, 620, 150)) +
      `<g transform="translate(0 ${turn(t * 3) * 14 - height}) rotate(${leap * 720} 360 1030)">` +
      `<g transform="translate(0 450)">${figure('sun-wukong/laugh@360:430', 0)}</g>` +
      cloud(250, 1170, 330) +
      cloud(470, 1180, 330) +
      cloud(360, 1210, 400) +
      '</g>' +
      scrolling(t, 4, WIDTH, cloud(300, 1290, 260)) +
      said('看好了！@250,640', t, 0.08, 0.27) +
      said('……翻过头了@440,640', t, 0.7, 0.93),
    sky('#F79A62', '#FFD9A0'),
  )
}

/** An umbrella for two, and rain that is in no hurry. */
function umbrella(t) {
  beginPortrait()
  const closer = between(t, 0.3, 0.5) * (1 - between(t, 0.9, 1)) * 44
  return svg(
    WIDTH,
    HEIGHT,
    wholeSky +
      ornament('mountain', 130, 560, 460, { colours: ['#86B5AE'] }) +
      ornament('mountain', 570, 590, 520, { colours: ['#79A8A4'] }) +
      '<rect y="764" width="720" height="516" fill="#9DC2BB"/>' +
      ornament('bridge', 360, 760, 560, { colours: ['#B9AE9C'] }) +
      standing(`bai-suzhen/${closer > 30 ? 'shy' : 'laugh'}@${205 + closer / 2}:620`, 0) +
      standing(`xu-xian/shy@${545 - closer}:590`, 1) +
      many(90, 3, (x, y, size) => {
        const fallen = (y + t * (4 + Math.round(size * 3))) % 1
        const [left, top] = [x * 800 - fallen * 60, fallen * 1400 - 80]
        return `<path d="M${left} ${top}l-${5 + size * 5} ${40 + size * 40}" stroke="#fff" stroke-width="3" opacity="${0.25 + size * 0.3}"/>`
      }) +
      said('娘子，你冷不冷？@460,610', t, 0.1, 0.34) +
      said('不冷@250,600', t, 0.42, 0.58) +
      said('阿嚏@250,600', t, 0.66, 0.84),
    sky('#7FA9A6', shade('#C9DCD2', 0.04)),
  )
}

const things = (t, ...kinds) =>
  kinds
    .map(([kind, colour], n) => {
      const [x, y] = [150 + (n % 3) * 210, 470 + Math.floor(n / 3) * 200]
      return ornament(kind, x, y + turn(t * 8 + n / 5) * 10, 130, { colours: [colour] })
    })
    .join('')
/** What a newcomer can do here, one after the other: two lines, the mascot's pose, and what is seen of it. */
const steps = [
  ['欢迎来到|云栖屿', 'hello', t => things(t, ['planet', '#F58A6B'], ['star', '#FFD98A'], ['moon', '#FFF1C4'])],
  [
    '选一个角色|披上TA的皮',
    'pointUp',
    () => standing('sun-wukong/laugh@250:520', 0) + standing('lin-daiyu@520:500', 1),
  ],
  [
    '去星球逛逛|看大家在演什么',
    'wink',
    t =>
      things(
        t,
        ...[
          ['planet', '#8E7BE0'],
          ['planet', '#5FB6A8'],
          ['planet', '#F58A6B'],
        ],
        ...[
          ['heart', '#F28AAE'],
          ['book', '#FFD98A'],
          ['mask', '#BFA8F5'],
        ],
      ),
  ],
  [
    '你一句我一句|对一场戏',
    '',
    t =>
      standing('bai-suzhen/laugh@200:540', 0) +
      standing('xu-xian/shy@530:520', 1) +
      said('公子，借把伞？@250,640', t, 0.54, 0.66) +
      said('同撑可好@480,520', t, 0.6, 0.66),
  ],
  [
    '做任务攒云栖币|给好友送份礼',
    'thumbUp',
    t => things(t, ['gift', '#F58A6B'], ['flower', '#F28AAE'], ['cake', '#FFD98A']),
  ],
  [
    '灯亮了|轮到你登场',
    'cheer',
    t => things(t, ['lantern', '#FF8A4E'], ['lantern', '#FFB36A'], ['lantern', '#FF8A4E']),
  ],
]

function island(t) {
  beginPortrait()
  const length = 1 / steps.length
  const index = Math.min(steps.length - 1, Math.floor(t / length))
  const [words, pose, scene] = steps[index]
  const begun = (t - index * length) / length
  const there = between(begun, 0, 0.1) * (1 - between(begun, 0.92, 1))
  return svg(
    WIDTH,
    HEIGHT,
    wholeSky +
      many(40, 8, (x, y, size, n) => {
        const shine = 0.4 + 0.4 * turn(t * 6 + n / 7)
        return `<path d="${sparkle(x * WIDTH, y * 900, 4 + size * 9)}" fill="#FFF3B0" opacity="${shine}"/>`
      }) +
      ornament('hill', 130, 1200, 620, { colours: ['#4B4A8C'] }) +
      ornament('hill', 600, 1230, 700, { colours: ['#5A5098'] }) +
      `<g opacity="${there}">${scene(t)}` +
      (pose && placeMascot(pose, 110, 720 + turn(t * 12) * 8, 500)) +
      words
        .split('|')
        .map(
          (line, n) => `<path d="${lettering(line, WIDTH / 2, 200 + n * 96, 76, { font: 'bold' })}" fill="#FFF6E4"/>`,
        )
        .join('') +
      '</g>',
    sky('#2A2C68', '#B0688A') + mascotDefs,
  )
}

/** With the seconds each takes and the notes that it plays, in half-tones above its lowest one. */
export const clips = {
  lamps: {
    draw: lamps,
    cover: 0.73,
    seconds: 9,
    notes: '0 7 12 16 14 12 7 9 12 19 16 14 12 7 4 7 9 12 14 16 19 16 14 12',
    pitch: 262,
  },
  somersault: {
    draw: somersault,
    cover: 0.46,
    seconds: 7,
    notes: '0 4 7 12 7 4 12 14 16 19 24 19 16 12 7 4 0 -5 0',
    pitch: 330,
  },
  umbrella: {
    draw: umbrella,
    cover: 0.62,
    seconds: 8,
    notes: '12 9 7 4 7 9 12 14 12 9 7 4 2 4 7 4 2 0 2 4',
    pitch: 294,
  },
  island: {
    draw: island,
    cover: 0.08,
    seconds: 24,
    notes:
      '0 7 12 16 14 12 7 9 12 16 19 16 14 12 9 7 5 9 12 17 16 12 9 7 0 4 7 12 14 16 12 7 5 9 12 14 16 19 16 12 7 12 16 19 24 19 16 12',
    pitch: 262,
  },
}
