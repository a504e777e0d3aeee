/** What a page shows when it has nothing to show, and why: the mascot in a small scene, one for each theme. */
import { placeMascot, specks } from './details.mjs'
import { mascotDefs } from './mascot.mjs'
import { palette as p } from './palette.mjs'
import { linear, radial, sparkle, svg } from './svg.mjs'

const tones = {
  light: {
    back: ['#FFE4DB', '#FFF3EC'],
    far: '#FFD6CA',
    ground: ['#FFD9CD', '#FFC6B7'],
    mark: p.coral,
    paper: '#FFFFFF',
    post: p.plum,
  },
  dark: {
    back: ['#41365F', '#2B2540'],
    far: '#54467A',
    ground: ['#4F4272', '#3B3158'],
    mark: p.pink,
    paper: '#EFE9FA',
    post: '#8C7BB4',
  },
}

const line = (d, colour, width, more = '') =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`

const cloud = (x, y, scale, fill, opacity = 1) =>
  `<path transform="translate(${x} ${y}) scale(${scale})" d="M22 52Q0 52 0 33Q0 16 19 15Q26 -6 52 -4Q74 -3 80 15Q106 10 110 32Q110 52 88 52Z" fill="${fill}" opacity="${opacity}"/>`

/** Each scene puts things behind the mascot, names its pose and place, and puts things in front. */
const scenes = {
  offline: {
    pose: { eye: 'sad', mouth: 'small', left: 'rest', right: 'out', extra: [] },
    behind: t =>
      `${[30, 56, 82].map((r, i) => line(`M${200 - r} ${86 - r * 0.42}Q200 ${86 - r * 1.25} ${200 + r} ${86 - r * 0.42}`, t.mark, 11, `opacity="${0.75 - i * 0.22}" transform="translate(0 14)"`)).join('')}`,
    front: t =>
      `${line('M20 292Q64 326 104 300T150 262', t.post, 9)}${line('M290 246Q330 232 330 268T382 300', t.post, 9)}
      <g transform="translate(288 246) rotate(152)"><rect x="-4" y="-14" width="30" height="28" rx="8" fill="${t.mark}"/><path d="M26 -7h14M26 7h14" stroke="${p.amber}" stroke-width="6" stroke-linecap="round"/></g>
      <path d="M262 76L296 110M296 76L262 110" stroke="${t.paper}" stroke-width="22" stroke-linecap="round"/><path d="M262 76L296 110M296 76L262 110" stroke="${p.coralDeep}" stroke-width="11" stroke-linecap="round"/>`,
    size: 232,
    place: [86, 92],
  },
  'nothing-found': {
    pose: { eye: ['open', 'happy'], mouth: 'small', left: 'front', right: 'hip', tilt: -4 },
    behind: t =>
      `${line('M48 300Q92 268 70 232T112 168', t.mark, 7, 'stroke-dasharray="1 17" opacity=".8"')}<path d="M300 250V176M300 176h58l-14 17 14 17h-58" fill="${t.mark}" stroke="${t.mark}" stroke-width="8" stroke-linejoin="round" stroke-linecap="round"/><path d="${dots(330, 193)}" fill="${t.paper}"/>`,
    front: t =>
      `<g transform="translate(150 214)"><path d="M-26 34L-56 78" stroke="${p.plum}" stroke-width="19" stroke-linecap="round"/><path d="M-28 38L-54 76" stroke="${p.amber}" stroke-width="9" stroke-linecap="round"/><circle r="45" fill="#DFF3FF" opacity=".94"/><circle r="45" fill="none" stroke="${p.plum}" stroke-width="12"/><ellipse cx="1" cy="3" rx="19" ry="25" fill="#42364F"/><circle cx="8" cy="-7" r="8" fill="#fff"/><circle cx="-5" cy="13" r="4" fill="#fff" opacity=".8"/>${line('M-30 -14Q-22 -30 -6 -34', '#fff', 6)}</g><path d="${sparkle(70, 130, 13)}${sparkle(346, 128, 11)}" fill="${p.glow}"/><ellipse cx="300" cy="304" rx="22" ry="5" fill="${t.far}"/>`,
    size: 250,
    place: [76, 66],
  },
  'nobody-yet': {
    pose: { eye: 'happy', mouth: 'open', right: 'wave', left: 'rest', tilt: -3 },
    behind: t =>
      `${line('M262 118V70Q262 46 292 46H330', t.post, 9)}<path d="M330 46v14" stroke="${t.post}" stroke-width="5"/><circle cx="330" cy="92" r="62" fill="url(#lamp)"/><path d="M306 66Q306 58 314 58H346Q354 58 354 66Q364 90 354 114Q354 122 346 122H314Q306 122 306 114Q296 90 306 66Z" fill="${p.coral}"/><path d="M320 58Q312 90 320 122M340 58Q348 90 340 122" stroke="${p.coralDeep}" stroke-width="3.500" fill="none"/><path d="M312 56h36M312 124h36" stroke="${p.glow}" stroke-width="7" stroke-linecap="round"/>${line('M330 128v22', p.glow, 5)}${line('M262 118V300', t.post, 9)}`,
    front: () =>
      `<g transform="translate(296 246)"><path d="M-24 6H66V16H-24Z" fill="#C98A5B"/><path d="M-28 2Q-28 -4 -22 -4H64Q70 -4 70 2T64 9H-22Q-28 9 -28 2Z" fill="#E2A876"/><path d="M-14 14L-20 58M56 14L62 58" stroke="#B5764A" stroke-width="9" stroke-linecap="round"/>${[0, 38].map(x => `<g transform="translate(${x} -30)"><path d="M-9 0H15V14Q15 26 3 26T-9 14Z" fill="#fff"/><path d="M15 5h4q6 0 6 6t-10 7" fill="none" stroke="#fff" stroke-width="4"/><path d="M-9 4H15V0H-9Z" fill="${p.amber}"/>${line('M-2 -7q-5 -6 0 -12M8 -7q-5 -6 0 -12', '#FFFFFF', 3, 'opacity=".75"')}</g>`).join('')}</g>`,
    size: 248,
    place: [24, 66],
  },
  failed: {
    pose: { eye: 'sad', mouth: 'sad', left: 'rest', right: 'rest', extra: ['sweat'] },
    behind: t => `${cloud(266, 62, 0.8, t.far)}${line('M306 116l-12 20h16l-12 22', p.amber, 8)}`,
    front: t =>
      `<g transform="translate(58 236) rotate(-10)"><path d="M0 6Q0 0 6 0H42L34 20L48 34L38 62H6Q0 62 0 56Z" fill="${t.paper}"/><path d="M10 15h20M10 28h22M10 41h16" stroke="${p.coralSoft}" stroke-width="5" stroke-linecap="round"/></g><g transform="translate(286 232) rotate(13)"><path d="M10 0H54Q60 0 60 6V56Q60 62 54 62H8L18 34L4 20Z" fill="${t.paper}"/><path d="M26 15h22M26 28h22M28 41h20" stroke="${p.coralSoft}" stroke-width="5" stroke-linecap="round"/></g><g transform="rotate(-18 152 130)"><rect x="134" y="121" width="42" height="17" rx="8.500" fill="#FFD9A8"/><path d="M148 126v7M155 126v7M162 126v7" stroke="${p.amber}" stroke-width="3" stroke-linecap="round"/></g>`,
    size: 250,
    place: [75, 66],
  },
  tired: {
    pose: { eye: 'closed', mouth: 'small', tilt: -9, left: 'front', right: 'front' },
    behind: t =>
      `<circle cx="200" cy="150" r="128" fill="url(#lamp)" opacity=".6"/><path d="M236 26A134 134 0 0 0 196 292L250 268A122 122 0 0 1 236 26Z" fill="url(#moon)"/><path d="${sparkle(338, 186, 12)}${sparkle(316, 146, 7)}${sparkle(52, 84, 11)}" fill="${t.mark}"/>`,
    front: t =>
      `<path d="M104 300Q98 248 150 246Q206 262 262 246Q306 250 298 300Q200 332 104 300Z" fill="${p.coral}"/><path d="M104 300Q100 266 122 252Q136 288 118 304Z" fill="${p.coralDeep}" opacity=".5"/><path d="M140 272l9 9 9-9-9-9zM192 284l9 9 9-9-9-9zM244 272l9 9 9-9-9-9z" fill="${p.glowSoft}"/>${[
        [286, 92, 15],
        [312, 62, 20],
        [346, 26, 26],
      ]
        .map(([x, y, s]) => line(`M${x} ${y}h${s}l${-s} ${s}h${s}`, t.mark, s / 3.6))
        .join('')}`,
    size: 226,
    place: [84, 84],
  },
  cheering: {
    pose: { eye: 'happy', mouth: 'open', left: 'up', right: 'up', leftHand: 'fist', rightHand: 'fist' },
    behind: t =>
      specks(380, 250, 26, 17, (x, y, n) => {
        const colours = [p.coral, p.glow, p.mint, p.sky, p.lilac, t.mark]
        return `<rect x="${x + 10}" y="${y + 8}" width="${(7 + n * 6).toFixed(1)}" height="12" rx="3" fill="${colours[Math.floor(n * 59) % 6]}" transform="rotate(${Math.round(n * 300)} ${x + 14} ${y + 14})"/>`
      }),
    front: () =>
      `${[
        [98, 176, p.coral, p.coralSoft],
        [302, 176, p.amber, p.glow],
      ]
        .map(
          ([x, y, deep, pale]) =>
            `<g transform="translate(${x} ${y})">${Array.from({ length: 14 }, (_, i) => `<ellipse cy="-22" rx="8" ry="19" fill="${i % 2 ? deep : pale}" transform="rotate(${(i * 360) / 14 + 6})"/>`).join('')}<circle r="13" fill="${deep}"/></g>`,
        )
        .join('')}`,
    size: 256,
    place: [72, 62],
  },
}

function dots(x, y) {
  return [-16, 0, 16].map(dx => `M${x + dx - 8} ${y}a4 4 0 1 0 8 0a4 4 0 1 0 -8 0Z`).join('')
}

function scene({ pose, behind, front, size, place: [x, y] }, theme) {
  const t = tones[theme]
  const sky =
    theme === 'dark'
      ? specks(
          330,
          190,
          16,
          7,
          (a, b, n) => `<circle cx="${a + 35}" cy="${b + 30}" r="${(1 + n * 2).toFixed(1)}" fill="#fff" opacity=".6"/>`,
        )
      : ''
  return svg(
    400,
    360,
    `<path d="M60 296C10 262 8 170 58 120C96 82 120 34 206 30C300 26 372 82 380 170C386 236 366 282 330 300Z" fill="url(#back)"/>${sky}${cloud(14, 108, 0.72, t.far, 0.8)}
    <ellipse cx="200" cy="306" rx="176" ry="31" fill="url(#ground)"/>${behind(t)}<ellipse cx="${x + size / 2}" cy="306" rx="${size * 0.25}" ry="9" fill="${p.plumDeep}" opacity=".2"/>${placeMascot('plain', x, y, size, pose)}${front(t)}`,
    linear('back', 90, ...t.back) +
      linear('ground', 90, ...t.ground) +
      radial('lamp', [p.glow, 0.85], [p.glow, 0.25], [p.glow, 0]) +
      linear('moon', 60, '#FFF3C2', '#FFD45C') +
      mascotDefs,
  )
}

export const pictures = Object.fromEntries(
  Object.entries(scenes).flatMap(([name, drawing]) => [
    [`empty/${name}.png`, () => scene(drawing, 'light')],
    [`empty/${name}-dark.png`, () => scene(drawing, 'dark')],
  ]),
)
