/** What a newcomer sees first: the island from afar, a place on it, its lighthouse, and who stands there. */
import { placeMascot, scatter, specks } from './details.mjs'
import { mascotDefs } from './mascot.mjs'
import { ornament } from './ornaments.mjs'
import { at, beginPortrait, clipped, ellipse, fill, light, line, shade, solid } from './portrait/shapes.mjs'
import { icon, lettering, linear, radial, sparkle, svg } from './svg.mjs'
import { wholeFigure } from './whole-figures.mjs'

export const [W, H] = [750, 1624]
export const rect = (y, height, colour) => `<rect y="${y}" width="${W}" height="${height}" fill="${colour}"/>`
export const glow = (x, y, r, id = 'warm', opacity = 1) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="url(#${id})" opacity="${opacity}"/>`
const blur = (id, by) =>
  `<filter id="${id}" x="-60%" y="-60%" width="220%" height="220%"><feGaussianBlur stdDeviation="${by}"/></filter>`

export const lightDefs =
  radial('warm', ['#FFF0B8', 0.95], ['#FFC96B', 0.42, 0.3], ['#FF9E57', 0.12, 0.65], ['#FF9E57', 0]) +
  radial('halo', ['#FFF3D6', 0.62], ['#F6CFE0', 0.26, 0.35], ['#C9A8F0', 0.08, 0.7], ['#C9A8F0', 0]) +
  radial('moon', ['#FFFDF0', 1], ['#FFF4D2', 1, 0.7], ['#FBE0B4', 1]) +
  blur('far', 2.5)

/** The higher, the clearer; none where the page has its own words. */
export const stars = (height, seed) =>
  specks(W, height, 74, seed, (x, y, n) => {
    if (x > 500 && y < 130) return ''
    const strength = (1 - y / height) * (0.4 + n * 0.6)
    return n > 0.93
      ? `<path d="${sparkle(x, y, 11)}" fill="#FFF6DC" opacity="${strength.toFixed(2)}"/>`
      : `<circle cx="${x}" cy="${y}" r="${(0.8 + n * 1.7).toFixed(1)}" fill="#fff" opacity="${strength.toFixed(2)}"/>`
  })

export const moon = (x, y, r) =>
  glow(x, y, r * 4.6, 'halo') +
  `<circle cx="${x}" cy="${y}" r="${r}" fill="url(#moon)"/>` +
  [
    [-0.34, -0.2, 0.22],
    [0.3, 0.26, 0.28],
    [0.2, -0.5, 0.12],
  ]
    .map(([dx, dy, size]) => ellipse(x + r * dx, y + r * dy, r * size, r * size * 0.84, '#E9BE96', 'opacity=".26"'))
    .join('')

const upright = (id, from, to, ...colours) =>
  linear(id, 90, ...colours).replace(/x1.*?>/, `gradientUnits="userSpaceOnUse" x1="0" y1="${from}" x2="0" y2="${to}">`)

/** Heaped clouds lit from the upper left; `heaps` are circles, `base` closes them below. */
function heaped(heaps, base, top, bottom, [lit, body, foot], id) {
  const round = (dx, dy, by, colour) =>
    heaps
      .map(
        ([x, y, r]) =>
          `<circle cx="${Math.round(x + dx * r)}" cy="${Math.round(y + dy * r)}" r="${Math.round(r * by)}" fill="${colour}"/>`,
      )
      .join('')
  const colour = `url(#${id})`
  return `<defs>${upright(id, top, bottom, lit, body, foot)}</defs>${base(colour)}${round(0, 0, 1, colour)}<g opacity=".45">${round(-0.12, -0.14, 0.78, lit)}</g>${round(0.05, 0.09, 0.84, colour)}${base(colour)}`
}

/** A bank of clouds from one side to the other, down to `bottom`. */
export function bank(y, height, colours, seed, { bottom = y + height, from = -60, to = W + 60 } = {}) {
  const next = scatter(seed)
  const heaps = []
  for (let x = from; x < to; x += height * (0.22 + next() * 0.2)) {
    heaps.push([x, y + next() * height * 0.3, height * (0.28 + next() * 0.32)])
  }
  const floor = y + height * 0.24
  const base = colour =>
    `<rect x="${from}" y="${floor}" width="${to - from}" height="${bottom - floor}" fill="${colour}"/>`
  return heaped(heaps, base, y - height * 0.4, bottom, colours, `bank${seed}`)
}

export const cloud = (x, y, size, colours) =>
  at(
    x,
    y,
    heaped(
      [
        [-74, 2, 22],
        [-38, -12, 34],
        [8, -28, 44],
        [54, -8, 32],
        [88, 6, 18],
      ],
      colour => `<rect x="-112" y="-4" width="232" height="28" rx="14" fill="${colour}"/>`,
      -74,
      28,
      colours,
      `cloud${x}`,
    ),
    { size },
  )

const roofs = ['#E0705F', '#5F6FB8', '#C9597A', '#4F8F9C']

/** A house with its lamps lit; its door stands at 0, 0. */
export const house = (x, y, size, colour) =>
  at(
    x,
    y,
    glow(0, -26, 96, 'warm', 0.55) +
      fill('M-42 -58H42V0H-42Z', '#7A5C86') +
      fill('M6 -58H42V0H6Z', '#5F4877') +
      fill('M-32 -44H-14V-20H-32ZM16 -44H34V-20H16ZM-8 -36C-8 -46 8 -46 8 -36V0H-8Z', '#FFD98A') +
      fill('M-66 -50C-40 -56 -18 -84 0 -112C18 -84 40 -56 66 -50C56 -40 -56 -40 -66 -50Z', shade(colour, 0.4)) +
      fill('M-66 -50C-40 -56 -18 -84 0 -112C4 -84 6 -60 4 -43C-20 -42 -56 -42 -66 -50Z', colour),
    { size },
  )

export const tree = (x, y, size, colour = '#3F4C82') =>
  at(
    x,
    y,
    fill('M-5 -40H5L8 0H-8Z', shade(colour, 0.4)) +
      [
        [0, -78, 34],
        [-24, -52, 28],
        [24, -50, 30],
      ]
        .map(
          ([cx, cy, r]) =>
            `<circle cx="${cx}" cy="${cy}" r="${r}" fill="${shade(colour, 0.25)}"/><circle cx="${cx - 5}" cy="${cy - 6}" r="${r * 0.8}" fill="${colour}"/>`,
        )
        .join('') +
      ellipse(-14, -88, 13, 9, light(colour, 0.3), 'opacity=".5"'),
    { size },
  )

const lantern = (x, y, size) =>
  at(
    x,
    y,
    line('M0 0V-150C0 -176 34 -176 34 -156', '#3A2B4F', 8) +
      glow(34, -118, 120) +
      fill('M14 -142H54C70 -130 70 -108 54 -96H14C-2 -108 -2 -130 14 -142Z', '#FF8F5C') +
      fill('M24 -142H44C52 -130 52 -108 44 -96H24C16 -108 16 -130 24 -142Z', '#FFE1A0') +
      line('M14 -143H54M16 -95H52M34 -95V-76', '#C9563F', 5),
    { size },
  )

/** Light from a lamp, without an edge: cones within one another. */
const beam = (x, y, angle, reach, spread) =>
  `<g transform="translate(${x} ${y}) rotate(${angle})" fill="url(#beam)" opacity=".1">${Array.from(
    { length: 16 },
    (_, i) => {
      const part = (i + 1) / 16
      return `<path d="M0 ${-14 * part}L${reach} ${-spread * part}V${spread * part}L0 ${14 * part}Z"/>`
    },
  ).join('')}</g>`

/** They shine softly, each where nothing is written. */
export const fireflies = places =>
  places
    .map(([x, y, r]) => glow(x, y, r) + `<circle cx="${x}" cy="${y}" r="${(r * 0.11).toFixed(1)}" fill="#FFFBE6"/>`)
    .join('')

export const dusk = linear(
  'sky',
  90,
  ['#1D2050', 1, 0],
  ['#3B3578', 1, 0.22],
  ['#7A5598', 1, 0.42],
  ['#D7849B', 1, 0.58],
  ['#FFC7A0', 1, 0.7],
  ['#FFC7A0', 1, 1],
)

export const night = linear(
  'night',
  90,
  ['#141A44', 1, 0],
  ['#27306C', 1, 0.3],
  ['#4A55A0', 1, 0.55],
  ['#8C8CCB', 1, 0.7],
  ['#8C8CCB', 1, 1],
)
const beams = linear('beam', 0, ['#FFF3D0', 1], ['#FFEBD6', 0.5, 0.35], ['#F3E3F0', 0.14, 0.75], ['#F3E3F0', 0])

/** The island over a sea of clouds; a way with lanterns leads there. */
function arrival() {
  beginPortrait()
  const island =
    'M40 1120C70 1010 150 1000 190 950C226 900 240 820 320 786C376 762 404 706 458 716C520 728 528 806 578 846C636 890 690 990 730 1120Z'
  const way = 'M396 1092C380 1200 250 1400 130 1624H640C560 1400 452 1200 436 1092Z'
  return svg(
    W,
    H,
    `${rect(0, H, 'url(#sky)')}${stars(820, 31)}${moon(656, 250, 50)}
    <g opacity=".6" filter="url(#far)">${cloud(150, 540, 0.9, ['#E0A3BE', '#A877B0', '#8A62A6'])}${cloud(660, 610, 0.6, ['#E0A3BE', '#A877B0', '#8A62A6'])}</g>
    <g opacity=".85">${bank(900, 150, ['#FFDCC0', '#E29DB0', '#C988AE'], 11, { bottom: 1200 })}</g>
    ${fill(island, 'url(#rock)')}${clipped(
      island,
      fill(
        'M20 1120C70 1010 150 1000 190 950C226 900 240 820 320 786C376 762 404 706 458 716C430 790 380 810 350 880C310 960 250 980 230 1120Z',
        '#A08ACB',
        'opacity=".4"',
      ) +
        [
          [790, 250, 560],
          [880, 210, 640],
          [984, 120, 700],
        ]
          .map(([y, from, to]) =>
            fill(
              `M${from} ${y}C${from + 110} ${y - 26} ${to - 120} ${y - 22} ${to} ${y + 6}V${y + 22}C${to - 120} ${y} ${from + 110} ${y} ${from} ${y + 26}Z`,
              '#B7A2DA',
              'opacity=".4"',
            ),
          )
          .join('') +
        line(
          'M440 766C500 800 520 830 440 868C360 900 350 930 420 978C450 1000 440 1040 420 1090',
          '#FFE3B4',
          12,
          'opacity=".8"',
        ),
    )}
    ${tree(362, 784, 0.55)}${tree(512, 770, 0.58)}${house(424, 764, 0.66, roofs[0])}${tree(268, 880, 0.72)}${house(338, 868, 0.8, roofs[1])}${house(548, 872, 0.82, roofs[2])}${tree(616, 900, 0.72)}${tree(178, 986, 0.85)}${house(256, 980, 0.95, roofs[3])}${house(566, 986, 0.95, roofs[0])}${tree(644, 1000, 0.95)}${tree(340, 990, 0.62)}
    ${bank(1084, 150, ['#FFE6D0', '#EFB0BC', '#B886B8'], 17, { bottom: 1420 })}
    ${bank(1300, 190, ['#D9A0C8', '#9670B4', '#54448C'], 23, { bottom: H })}
    ${fill(way, 'url(#way)')}
    ${clipped(way, [1122, 1156, 1200, 1254, 1320, 1400, 1496].map((y, i) => line(`M0 ${y}H${W}`, '#7A4F78', 3 + i, 'opacity=".28"')).join(''))}
    <g opacity=".9">${cloud(70, 1212, 1.25, ['#FFE8D8', '#F0B6C4', '#C998C2'])}${cloud(704, 1226, 1.1, ['#FFE8D8', '#F0B6C4', '#C998C2'])}</g>
    ${lantern(346, 1160, 0.6)}${at(488, 1160, `<g transform="scale(-1 1)">${lantern(0, 0, 0.6)}</g>`)}
    ${rect(1300, 324, 'url(#low)')}
    ${fireflies([
      [90, 720, 26],
      [664, 700, 20],
      [150, 830, 16],
      [694, 840, 28],
      [60, 1090, 30],
      [650, 1100, 24],
    ])}`,
    dusk +
      lightDefs +
      linear('rock', 90, '#7D6CB4', '#5F5198', '#7A609F') +
      linear('way', 90, '#FFE6C0', '#E2A6A8', '#7A5594') +
      linear('low', 90, ['#3A2F68', 0], ['#2A2250', 0.9]),
  )
}

/** A meadow on the island, where those stand who come to meet somebody. */
function meadow() {
  beginPortrait()
  const next = scatter(9)
  const tufts = Array.from({ length: 150 }, () => {
    const y = Math.round(1050 + next() ** 1.3 * 560)
    const n = (y - 820) / 400
    const blade = (lean, height) => `M0 0Q${lean * 0.2} ${-height * 0.7} ${lean} ${-height}`
    return `<path transform="translate(${Math.round(next() * W)} ${y}) scale(${n.toFixed(2)})" d="${blade(-8, 15)}${blade(1, 20)}${blade(9, 14)}"/>`
  }).join('')
  const blossoms = Array.from({ length: 30 }, (_, i) => {
    const y = 1070 + next() * 530
    return ornament('flower', Math.round(next() * W), Math.round(y), 9 + (y - 1070) / 20, {
      colours: [['#E9A6C4', '#C9B4F0', '#FFD9B8'][i % 3]],
    })
  }).join('')
  const edge = (y, colour) =>
    fill(`M0 ${y + 26}C160 ${y - 34} 320 ${y - 4} 430 ${y}S660 ${y - 34} 750 ${y + 6}V${H}H0Z`, colour)
  return svg(
    W,
    H,
    `${rect(0, H, 'url(#sky)')}${stars(820, 37)}${moon(656, 250, 50)}
    <g opacity=".6" filter="url(#far)">${cloud(140, 450, 0.9, ['#D698BC', '#9A6CAC', '#7E5AA0'])}${cloud(640, 590, 0.64, ['#E0A3BE', '#A877B0', '#8A62A6'])}</g>
    <g opacity=".9">${bank(850, 150, ['#FFE0C6', '#E8A2B4', '#C583AC'], 13, { bottom: 1000 })}</g>
    ${fill('M0 950C120 880 260 900 380 930S640 880 750 930V1200H0Z', 'url(#back)')}
    ${tree(60, 926, 1)}${house(150, 924, 0.9, roofs[1])}${tree(232, 930, 0.8)}${house(322, 942, 0.7, roofs[2])}${tree(470, 944, 0.72)}${house(566, 930, 0.84, roofs[0])}${tree(650, 930, 1)}${house(722, 936, 0.8, roofs[3])}
    ${edge(1006, '#9A90CC')}${edge(1012, 'url(#grass)')}
    <g fill="none" stroke="#A7AEDC" stroke-width="2.4" stroke-linecap="round" opacity=".34">${tufts}</g>${blossoms}
    ${fill('M322 950C330 1000 420 990 424 1030C428 1080 250 1090 226 1180C200 1300 180 1460 90 1624H660C600 1460 560 1320 520 1200C490 1110 470 1070 452 1024C436 980 344 990 334 950Z', 'url(#way)')}
    ${glow(375, 1180, 460, 'warm', 0.26)}
    ${lantern(26, 1130, 1.15)}${at(724, 1130, `<g transform="scale(-1 1)">${lantern(0, 0, 1.15)}</g>`)}
    ${rect(1300, 324, 'url(#low)')}
    ${fireflies([
      [70, 720, 20],
      [684, 700, 26],
      [40, 820, 16],
      [700, 820, 18],
      [150, 1010, 22],
      [610, 1030, 26],
    ])}`,
    dusk +
      lightDefs +
      linear('back', 90, '#8F7CBC', '#6F64A8') +
      linear('grass', 90, '#7F7ABA', '#5A5C9C', '#3C3D76') +
      linear('way', 90, '#E8C2BC', '#C49CB4', '#8C70A4', '#5F4C86') +
      linear('low', 90, ['#2A2450', 0], ['#2A2450', 0.75]),
  )
}

/** Where the first play begins. */
function lighthouse() {
  beginPortrait()
  const [x, y] = [500, 900]
  const tower = `M${x - 44} ${y + 34}H${x + 44}L${x + 76} ${y + 420}H${x - 76}Z`
  const water = specks(W, 250, 46, 41, (wx, wy, n) => {
    const near = wy / 250
    return `<rect x="${wx - 30}" y="${1150 + wy}" width="${(20 + n * 70 * (0.5 + near)).toFixed(0)}" height="${(2 + near * 3).toFixed(1)}" rx="2" fill="#BFD0FF" opacity="${(0.08 + n * 0.2).toFixed(2)}"/>`
  })
  const shine = specks(120, 250, 34, 47, (sx, sy, n) => {
    const wide = (14 + n * 54) * (0.5 + sy / 250)
    return `<rect x="${(150 + (sx - 60) * (0.3 + sy / 220) - wide / 2).toFixed(0)}" y="${1146 + sy}" width="${wide.toFixed(0)}" height="${(2.5 + sy / 90).toFixed(1)}" rx="2" fill="#FFF1CF" opacity="${(0.75 - sy / 420).toFixed(2)}"/>`
  })
  return svg(
    W,
    H,
    `${rect(0, H, 'url(#night)')}${stars(960, 43)}${moon(150, 984, 60)}
    <g opacity=".7" filter="url(#far)">${cloud(250, 690, 0.8, ['#A3A4DE', '#656DB6', '#4C56A2'])}${cloud(640, 520, 0.6, ['#8E8FD0', '#5A62AC', '#46509A'])}</g>
    <g opacity=".9">${bank(1076, 96, ['#B9B2E6', '#7C80C6', '#5E69B4'], 25, { bottom: 1142 })}</g>
    ${rect(1140, 484, 'url(#sea)')}${water}${shine}
    ${beam(x, y, 8, 560, 130)}${beam(x, y, 195, 640, 150)}
    ${fill('M230 1624C250 1500 330 1440 340 1370C350 1310 430 1300 500 1296C600 1290 690 1310 750 1290V1624Z', 'url(#cliff)')}
    ${fill('M340 1370C350 1310 430 1300 500 1296C600 1290 690 1310 750 1290V1330C690 1350 600 1326 520 1336C440 1344 380 1350 340 1370Z', '#5F78A8')}
    ${house(640, 1316, 1.25, roofs[0])}${tree(716, 1322, 1.1, '#3A4C86')}
    ${fill(tower, 'url(#wall)')}${clipped(tower, `${fill(`M300 ${y + 100}H700V${y + 176}H300ZM300 ${y + 252}H700V${y + 330}H300Z`, '#D8605C')}${fill(`M${x + 14} ${y}H${x + 120}V1400H${x + 30}Z`, '#2A2C66', 'opacity=".32"')}${glow(x, y + 30, 150, 'warm', 0.7)}`)}
    ${fill(`M${x - 16} ${y + 420}V${y + 384}C${x - 16} ${y + 360} ${x + 16} ${y + 360} ${x + 16} ${y + 384}V${y + 420}Z`, '#FFD98A')}${fill(`M${x - 9} ${y + 222}V${y + 204}C${x - 9} ${y + 192} ${x + 9} ${y + 192} ${x + 9} ${y + 204}V${y + 222}Z`, '#FFD98A')}
    ${fill(`M${x - 62} ${y + 30}H${x + 62}L${x + 52} ${y + 48}H${x - 52}Z`, '#333A70')}${line(`M${x - 58} ${y + 30}V${y + 8}H${x + 58}V${y + 30}M${x - 36} ${y + 8}V${y + 30}M${x + 36} ${y + 8}V${y + 30}`, '#333A70', 4)}
    ${fill(`M${x - 30} ${y - 34}H${x + 30}V${y + 30}H${x - 30}Z`, '#FFE9A8')}${line(`M${x - 12} ${y - 34}V${y + 30}M${x + 12} ${y - 34}V${y + 30}`, '#D99A4A', 3)}
    ${fill(`M${x - 46} ${y - 30}C${x - 34} ${y - 74} ${x + 34} ${y - 74} ${x + 46} ${y - 30}Z`, '#D8605C')}${fill(`M${x + 6} ${y - 63}C${x + 28} ${y - 62} ${x + 42} ${y - 48} ${x + 46} ${y - 30}H${x + 14}Z`, '#A8425A')}${line(`M${x} ${y - 62}V${y - 88}`, '#333A70', 5)}
    ${glow(x, y, 210)}${glow(x, y, 90)}
    ${rect(1380, 244, 'url(#low)')}
    ${fireflies([
      [384, 1384, 20],
      [330, 1450, 15],
      [716, 1400, 20],
    ])}`,
    night +
      lightDefs +
      linear('sea', 90, '#6C78BC', '#36438A', '#1C2456') +
      linear('cliff', 90, '#48588E', '#2A3266', '#1A1F48') +
      linear('wall', 0, '#FFF8EC', '#E9E2F0', '#B9B6DA') +
      beams +
      linear('low', 90, ['#141A44', 0], ['#141A44', 0.55]),
  )
}

/** Behind its lamp, high over the sea, where the play ends. */
function lampRoom() {
  beginPortrait()
  const [x, y] = [375, 1180]
  const panes = [-190, -66, 66, 190]
  return svg(
    W,
    H,
    `${rect(0, H, 'url(#night)')}${stars(1000, 53)}${moon(600, 300, 58)}
    <g opacity=".7" filter="url(#far)">${cloud(150, 420, 0.9, ['#A3A4DE', '#656DB6', '#4C56A2'])}${cloud(640, 660, 0.7, ['#8E8FD0', '#5A62AC', '#46509A'])}</g>
    <g opacity=".85">${bank(1010, 150, ['#B9B2E6', '#7C80C6', '#5660AC'], 19, { bottom: H })}</g>
    ${beam(x, y, -14, 620, 170)}${beam(x, y, 194, 620, 170)}
    ${fill(`M${x - 250} 1010C${x - 200} 850 ${x + 200} 850 ${x + 250} 1010Z`, '#D8605C')}${fill(`M${x + 40} 891C${x + 150} 900 ${x + 226} 934 ${x + 250} 1010H${x + 96}C${x + 90} 960 ${x + 70} 920 ${x + 40} 891Z`, '#A8425A')}${line(`M${x} 888V826`, '#333A70', 14)}${ellipse(x, 822, 14, 14, '#FFD98A')}
    ${fill(`M${x - 206} 1010H${x + 206}V1390H${x - 206}Z`, 'url(#glass)')}${glow(x, y + 20, 330)}${glow(x, y + 20, 150)}
    ${fill(`M${x - 54} ${y - 60}C${x - 84} ${y - 10} ${x - 84} ${y + 50} ${x - 54} ${y + 100}H${x + 54}C${x + 84} ${y + 50} ${x + 84} ${y - 10} ${x + 54} ${y - 60}Z`, '#FFFBE8')}
    ${[-30, 10, 50].map(dy => line(`M${x - 66} ${y + dy}H${x + 66}`, '#FFDF96', 7)).join('')}${fill(`M${x - 70} ${y + 100}H${x + 70}L${x + 92} 1390H${x - 92}Z`, '#8A5A78')}
    ${line('M452 1384C540 1384 548 1316 506 1290C490 1278 500 1256 518 1262', '#7A4496', 30)}${line('M452 1384C540 1384 548 1316 506 1290C490 1278 500 1256 518 1262', '#B57AD0', 22, 'stroke-dasharray="26 30"')}
    ${panes.map(dx => line(`M${x + dx} 1010V1390`, '#333A70', 13)).join('')}${line(`M${x - 256} 1012H${x + 256}`, '#333A70', 22)}
    ${fill('M0 1390H750V1624H0Z', 'url(#floor)')}${fill('M0 1390H750V1404H0Z', '#8E8ABF')}
    ${line('M-10 1290H170M580 1290H760', '#333A70', 14)}${[30, 96, 160, 590, 654, 720].map(post => line(`M${post} 1290V1392`, '#333A70', 9)).join('')}
    ${glow(x, 1410, 380, 'warm', 0.45)}${rect(1400, 224, 'url(#low)')}`,
    night +
      lightDefs +
      beams +
      linear('glass', 90, '#FFD995', '#FFB56E') +
      linear('floor', 90, '#5E619F', '#2A2F68') +
      linear('low', 90, ['#141A44', 0], ['#141A44', 0.6]),
  )
}

const shadow = (x, y, width) => ellipse(x, y, width, width * 0.17, 'url(#shadow)')
const shadowDefs = radial('shadow', ['#1E1638', 0.6], ['#1E1638', 0.35, 0.5], ['#1E1638', 0])

/** Somebody who has come to meet the newcomer. */
const comer = name => () => {
  beginPortrait()
  return svg(216, 430, `${shadow(108, 410, 84)}${wholeFigure(name, 104, 412)}`, shadowDefs)
}

/** One of two who answer each other. */
const speaker = (name, said) => () => {
  beginPortrait()
  return svg(
    340,
    560,
    `${shadow(170, 540, 92)}${wholeFigure(name, 166, 542)}<path d="M52 16H288Q318 16 318 46V70Q318 100 288 100H190L168 126L152 100H52Q22 100 22 70V46Q22 16 52 16Z" fill="#FFF9F0"/><path d="${lettering(said, 170, 74, 44)}" fill="#5A3F66"/>`,
    shadowDefs,
  )
}

const detective = () =>
  svg(
    340,
    400,
    `${glow(160, 230, 160, 'warm', 0.5)}${shadow(158, 384, 70)}${placeMascot('hello', -6, 40, 330, { extra: [] })}<g transform="translate(334 112) scale(-1 1)">${icon('ph:magnifying-glass-bold', 0, 0, 112, '#FFE9B0')}</g>`,
    lightDefs + shadowDefs + mascotDefs,
  )

/** Wet prints, and whose they are. */
function catTrail() {
  beginPortrait()
  const prints = [
    [36, 380, 40, 62],
    [96, 350, 35, 40],
    [134, 374, 32, 66],
    [178, 346, 28, 50],
  ]
  const fur = '#F2B27A'
  return svg(
    340,
    400,
    `${prints.map(([x, y, size, turn]) => `<g transform="translate(0 ${y * 0.4}) scale(1 .6)">${ornament('paw', x, y, size, { colours: ['#CFE6FF'], turn })}</g>`).join('')}${shadow(246, 374, 76)}<g transform="translate(-16 0)">
    ${line('M306 356C352 350 344 286 318 276', shade(fur), 24)}${line('M304 352C346 346 338 288 314 278', fur, 18)}
    ${solid('M262 214C306 222 330 300 320 352C316 376 208 376 204 352C194 300 218 222 262 214Z', fur, fill('M262 262C286 270 292 330 284 380H240C232 330 238 270 262 262Z', '#FFF0DC'), { by: 7 })}
    ${solid('M240 346C256 346 258 376 240 376H222C212 376 214 346 240 346ZM284 346C268 346 266 376 284 376H302C312 376 310 346 284 346Z', light(fur, 0.4), '', { by: 4 })}
    ${ornament('cat', 262, 190, 124, { colours: [fur] })}</g>`,
    shadowDefs,
  )
}

export const pictures = {
  'guide/new_rbg.png': arrival,
  'guide/open_bg.png': meadow,
  'guide/animal.png': comer('white-rabbit'),
  'guide/boy.png': comer('nezha'),
  'guide/sister.png': comer('lin-daiyu'),
  'guide/handsome.png': comer('zhao-yun'),
  'guide/jian_1.png': speaker('nezha', '看枪！'),
  'guide/jian_2.png': speaker('zhao-yun', '来得好！'),
  'guide/find_1.png': detective,
  'guide/find_2.png': catTrail,
}

export const content = {
  'scripts/lighthouse-place.webp': lighthouse,
  'scripts/lamp-room-place.webp': lampRoom,
}
