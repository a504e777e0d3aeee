/** Grounds of the cards that a short text is written on: light enough everywhere for letters that stand 48 units from the edge. */
import { specks } from './details.mjs'
import { linear, resized, rounded, svg } from './svg.mjs'

const WIDTH = 750
const HEIGHT = 1000

const times = (count, draw) => Array.from({ length: count }, (_, i) => draw(i)).join('')
const blur = (id, size) =>
  `<filter id="${id}" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="${size}"/></filter>`
/** Edges as a hand leaves them. */
const rough = (id, size, grain = 0.04) =>
  `<filter id="${id}" x="-5%" y="-5%" width="110%" height="110%"><feTurbulence type="fractalNoise" baseFrequency="${grain}" numOctaves="3" seed="4"/><feDisplacementMap in="SourceGraphic" scale="${size}"/></filter>`

/** A twig from the lower left, with a pair of leaves at each of its knots. */
const twig = (knots, fill) =>
  `<path d="M0 0Q${knots * 30} ${-knots * 26} ${knots * 62} ${-knots * 36}" fill="none" stroke="${fill}" stroke-width="6"/>` +
  times(knots, i => {
    const leaf = turn =>
      `<path transform="translate(${i * 62 + 40} ${-i * 40 - 30}) rotate(${turn})" d="M0 0Q44 -34 104 0Q44 34 0 0Z" fill="${fill}"/>`
    return leaf(-92 + i * 6) + leaf(22 - i * 8)
  })

/** From above 0 in the middle of the card to 1 at its edge. */
const edge = (x, y) => Math.min(1, Math.hypot((x - WIDTH / 2) / WIDTH, (y - HEIGHT / 2) / HEIGHT) * 1.9) ** 3

const cards = {
  // Light and shade
  1: {
    ground: ['#EFE6D8', '#E3D8C6'],
    defs: blur('soft', 7) + blur('softer', 11),
    draw: () =>
      `<g filter="url(#soft)" fill="#FFF9EA" transform="translate(150 60) skewX(-14)">${times(6, i => `<rect x="${(i % 2) * 270}" y="${Math.floor(i / 2) * 290}" width="246" height="266"/>`)}</g><g filter="url(#softer)" opacity=".3"><g transform="translate(-40 1010) scale(1.5)">${twig(5, '#9C8B70')}</g><g transform="translate(800 330) scale(-1.3 1.3) rotate(-8)">${twig(4, '#9C8B70')}</g></g>`,
  },
  // Dots
  2: {
    ground: ['#FFF7F2', '#FFF1F4'],
    draw: () =>
      times(96, i => {
        const [x, y] = [(i % 8) * 107 + (Math.floor(i / 8) % 2 ? 0 : 53), Math.floor(i / 8) * 90 + 5]
        return `<circle cx="${x}" cy="${y}" r="${14 + 14 * edge(x, y)}" fill="${['#FFC9B8', '#FFDFA6', '#CFE3FF'][(i + Math.floor(i / 8)) % 3]}" opacity="${(0.4 + 0.5 * edge(x, y)).toFixed(2)}"/>`
      }),
  },
  // Stars
  3: {
    ground: ['#FFF8E3', '#FFF3EC'],
    draw: () =>
      specks(WIDTH, HEIGHT, 90, 9, (x, y, n) => {
        const fill = ['#FFC94A', '#FFB7A3', '#BBA8F5', '#9CCBF7'][Math.floor(n * 97) % 4]
        return `<path d="${rounded(x, y, 12 + n * 34, 5, { inner: 0.55, corner: 0.32, turn: n * 360 })}" fill="${fill}" opacity="${(0.14 + 0.7 * edge(x, y)).toFixed(2)}"/>`
      }),
  },
  // Crayon
  4: {
    ground: ['#FFFDF6', '#FFFBF0'],
    defs: rough('wax', 12, 0.09),
    draw: () =>
      `<g filter="url(#wax)" fill="none" stroke-linecap="round" stroke-linejoin="round">${['#F78F7C', '#FFC44D', '#7CC98A', '#7DB4F2'].map((stroke, i) => `<path d="M${470 + i * 34} -20A${300 - i * 34} ${300 - i * 34} 0 0 0 770 ${250 - i * 34}" stroke="${stroke}" stroke-width="26" opacity=".75"/>`).join('')}<path d="M-20 985${times(20, i => `L${i * 42} ${i % 2 ? 990 : 905 + (i % 3) * 14}`)}" stroke="#7CC98A" stroke-width="18" opacity=".7"/><circle cx="84" cy="84" r="34" stroke="#FFC44D" stroke-width="30"/>${times(9, i => `<path transform="rotate(${i * 40} 84 84)" d="M84 8V-14" stroke="#FFC44D" stroke-width="14"/>`)}</g>`,
  },
  // Green waves
  6: {
    ground: ['#E6F4E6', '#D3EBD8'],
    draw: () =>
      times(17, i => {
        const y = i * 68 - 60
        return `<path d="M-10 ${y}C180 ${y - 90} 260 ${y + 110} 420 ${y + 40}S660 ${y - 60} 770 ${y + 50}" fill="none" stroke="#8CC79C" stroke-width="${3 + (i % 3) * 4}" opacity=".34"/>`
      }),
  },
  // Collage
  8: {
    ground: ['#E7D6B8', '#DCC7A4'],
    defs:
      rough('torn', 16, 0.03) +
      `<pattern id="rows" width="26" height="26" patternUnits="userSpaceOnUse"><rect width="26" height="26" fill="#F5B5A0"/><rect width="26" height="9" fill="#F9D3C4"/></pattern><pattern id="dots" width="34" height="34" patternUnits="userSpaceOnUse"><rect width="34" height="34" fill="#8FB7B0"/><circle cx="17" cy="17" r="7" fill="#CFE5DF"/></pattern><pattern id="squares" width="30" height="30" patternUnits="userSpaceOnUse"><rect width="30" height="30" fill="#F4D58A"/><path d="M0 0H30M0 0V30" stroke="#FFF3CF" stroke-width="5"/></pattern>`,
    draw: () =>
      `<g filter="url(#torn)"><path d="M-30 -30H360L300 190L-30 240Z" fill="url(#rows)"/><path d="M800 560L520 640L560 1040H800Z" fill="url(#dots)"/><path d="M-30 800L250 760L330 1040H-30Z" fill="url(#squares)"/><path d="M800 -30H560L600 200L800 260Z" fill="#C9A7C7"/><path d="M36 50L716 30L728 958L24 972Z" fill="#5B4A2E" opacity=".2"/><path d="M28 40L722 24L730 946L22 962Z" fill="#FFFBF1"/></g><g opacity=".82"><path transform="rotate(-28 70 60)" d="M-30 36H170V84H-30Z" fill="#F2C879"/><path transform="rotate(-30 690 940)" d="M590 916H790V964H590Z" fill="#A9CFC8"/></g>`,
  },
  // Technology
  9: {
    ground: ['#F3F7FF', '#E7EDFA'],
    defs: linear('light', 0, '#39C6E8', '#8A7BF4'),
    draw: () =>
      `<g stroke="#B8C8E6" stroke-width="1.500" opacity=".5">${times(20, i => `<path d="M${i * 50} 0V1000M0 ${i * 50}H750"/>`)}</g><g fill="none" stroke="url(#light)" stroke-width="6"><path d="M24 130V24H190M726 130V24H560M24 870V976H190M726 870V976H560"/><path d="M0 700H24L60 736V850M750 300H726L690 264V150M250 1000V976L280 946H430" stroke-width="4" opacity=".7"/></g>${[
        [60, 858],
        [690, 142],
        [438, 946],
      ]
        .map(([x, y]) => `<circle cx="${x}" cy="${y}" r="9" fill="#fff" stroke="#5AA6F0" stroke-width="5"/>`)
        .join('')}`,
  },
  // Literature
  10: {
    ground: ['#F6F2E9', '#EFE9DC'],
    draw: () =>
      `<circle cx="560" cy="250" r="180" fill="#EADBC4" opacity=".7"/><g transform="translate(400 1010) scale(1.05)" opacity=".5">${twig(5, '#A9AE98')}</g><path d="M0 930Q200 880 420 940T750 930V1000H0Z" fill="#DCD6C6" opacity=".7"/><rect x="22" y="22" width="706" height="956" fill="none" stroke="#C4BDA9" stroke-width="2.500"/>`,
  },
  // Sticky note
  11: {
    ground: ['#FFF0A8', '#FFE583'],
    draw: () =>
      `<rect width="750" height="40" fill="#F2CF5B"/><path d="M0 930H750V1000H0Z" fill="#A8691E"/><path d="M0 930H750V937H0Z" fill="#7F4C10" opacity=".35"/>${times(11, i => `<path d="M48 ${130 + i * 72}H702" stroke="#E9CB62" stroke-width="2.500" stroke-dasharray="3 9"/>`)}`,
  },
  // Draft
  12: {
    ground: ['#FBFAF5', '#F5F3EA'],
    defs: rough('pencil', 6, 0.05),
    draw: () =>
      `<g fill="none" stroke="#DFC9BE" stroke-width="2">${times(13, row => times(11, column => `<rect x="${column * 62 + 34}" y="${row * 74 + 22}" width="62" height="58"/>`))}</g><g filter="url(#pencil)" fill="none" stroke="#8B8C82" stroke-width="4" stroke-linecap="round" opacity=".5"><path d="M40 50Q90 34 150 52T260 48M44 62Q110 46 180 62T256 58"/><path d="M560 958${times(12, i => `L${570 + i * 12} ${i % 2 ? 968 : 930}`)}"/><path d="M640 60A34 26 0 1 1 639 61M676 84L706 112"/></g>`,
  },
}

const draw = number => {
  const { ground, defs = '', draw } = cards[number]
  const sheet = `<rect width="${WIDTH}" height="${HEIGHT}" fill="url(#ground)"/>`
  return svg(WIDTH, HEIGHT, sheet + draw(), linear('ground', 70, ...ground) + defs)
}
const extension = number => (['3', '4', '10'].includes(number) ? 'png' : 'jpg')

export const pictures = Object.fromEntries(
  Object.keys(cards).flatMap(number => [
    [`text-2-img/${number}.${extension(number)}`, () => draw(number)],
    [`text-2-img/${number}_small_dy.png`, () => resized(draw(number), 120, 160)],
  ]),
)
