/** The world behind a character. The motif is its work's; the colour is the row's own, so that neighbours in a list differ. */
import { specks } from '../details.mjs'
import { linear } from '../svg.mjs'
import { ellipse, fill, flower, light, line, mix, shade } from './shapes.mjs'

/**
 * Adds no colour of its own; the drawing brings that. The opacity applies to the whole group, so
 * overlapping shapes inside it do not become denser where they cross.
 */
const white = (drawing, opacity = 0.3) => `<g opacity="${opacity}">${drawing}</g>`
/**
 * The point x, y is the left end of the flat base, and scaling happens around it. With size 2.2 at
 * x -330 the base runs to -330 + 90 × 2.2 = -132, while the left puff bulges slightly past the
 * start.
 */
const cloud = (x, y, size, colour = '#fff') =>
  `<path transform="translate(${x} ${y}) scale(${size})" d="M0 0C-30 0 -34 -40 -4 -44C0 -84 60 -90 72 -50C100 -70 130 -40 116 -12C112 0 100 0 90 0Z" fill="${colour}"/>`

/**
 * The keys are the values of look.planet. Each function receives the row's colour and returns SVG
 * text for a field from -500 to 500 across and 0 to 1000 down, in painting order; shapes may run
 * over the edges.
 */
const motifs = {
  'journey-to-the-west': c =>
    white(ellipse(210, 250, 150, 150, '#fff'), 0.5) +
    fill(
      'M-500 620L-350 330L-240 480L-120 300L60 560L200 400L330 560L420 440L500 560V1000H-500Z',
      light(c, 0.24),
      'opacity=".7"',
    ) +
    fill('M-500 780L-330 560L-160 740L60 600L240 760L400 620L500 720V1000H-500Z', shade(c, 0.12), 'opacity=".6"') +
    cloud(-460, 420, 1.6, light(c, 0.7)) +
    cloud(260, 640, 1.7, light(c, 0.6)),
  'red-chamber': c =>
    white(ellipse(0, 420, 420, 420, '#fff'), 0.42) +
    line('M-420 420C-420 -140 420 -140 420 420C420 980 -420 980 -420 420Z', light(c, 0.6), 16) +
    line(
      'M500 60C380 90 300 60 220 120M380 84C360 140 370 170 330 200M300 80C280 50 270 30 240 20',
      shade(c, 0.4),
      13,
    ) +
    [
      [222, 118],
      [330, 202],
      [240, 18],
      [384, 130],
      [300, 78],
      [430, 60],
    ]
      .map(([x, y], i) => flower(x, y, 36 - (i % 3) * 6, light(c, 0.74), { turn: i * 31 }))
      .join(''),
  'three-kingdoms': c =>
    white(ellipse(-190, 270, 180, 180, '#fff'), 0.34) +
    fill('M-500 560C-300 480 -180 590 0 540C180 490 320 580 500 510V1000H-500Z', shade(c, 0.16), 'opacity=".6"') +
    [620, 720, 820]
      .map((y, i) =>
        line(
          `M${-520 + i * 40} ${y}C-400 ${y - 50} -300 ${y + 40} -180 ${y}S60 ${y + 40} 180 ${y}S420 ${y + 40} 540 ${y}`,
          light(c, 0.4),
          9,
          'opacity=".5"',
        ),
      )
      .join('') +
    `<g opacity=".75">${line('M390 60V560', shade(c, 0.5), 15)}${fill('M390 70C330 110 280 60 200 96V290C280 250 330 300 390 260Z', shade(c, 0.3))}</g>`,
  'water-margin': c =>
    Array.from({ length: 24 }, (_, i) => {
      // Six columns by four rows, counted upward from the bottom, with odd rows shifted by half a
      // step: i 7 gives x -480 + 200 + 100 = -180 and y 890. The finished list is reversed so that
      // lower waves are painted last and overlap those above.
      const [x, y] = [-480 + (i % 6) * 200 + (Math.floor(i / 6) % 2) * 100, 1000 - Math.floor(i / 6) * 110]
      // The largest circle comes first, since a later big one would hide the smaller ones. The
      // middle one, 68, has the lighter fill that separates the rings.
      return [100, 68, 36]
        .map(
          r =>
            `<circle cx="${x}" cy="${y}" r="${r}" fill="${r === 68 ? light(c, 0.14) : shade(c, 0.1)}" stroke="${light(c, 0.5)}" stroke-width="8"/>`,
        )
        .join('')
    })
      .reverse()
      .join('') +
    white(cloud(-450, 300, 2, '#fff') + cloud(210, 220, 2.1, '#fff'), 0.5) +
    line('M440 700C430 500 440 300 400 120M470 720C480 560 470 420 490 260', shade(c, 0.3), 12),
  'strange-tales': c =>
    ellipse(170, 260, 240, 240, '#FFF6D6', 'opacity=".2"') +
    ellipse(170, 260, 180, 180, '#FFF6D6', 'opacity=".85"') +
    fill(
      'M-500 300C-440 330 -400 420 -420 520L-500 560ZM-500 120L-330 210L-380 226V600H-500Z',
      shade(c, 0.5),
      'opacity=".7"',
    ) +
    white(
      [500, 660, 800]
        .map((y, i) => line(`M${-500 + i * 60} ${y}H${-120 + i * 80}M${140 - i * 40} ${y + 40}H480`, '#fff', 30))
        .join(''),
      0.16,
    ),
  // Twenty-four rays at 15 degrees make a full turn around 0, 400. Their points end 410 from that
  // centre, just inside the outer ring of 420. Rings and rays share one group, so their crossings
  // are no brighter than the rest.
  investiture: c =>
    white(
      [420, 350, 280]
        .map(r => `<circle cx="0" cy="400" r="${r}" fill="none" stroke="#fff" stroke-width="12"/>`)
        .join('') +
        Array.from(
          { length: 24 },
          (_, i) => `<path transform="rotate(${i * 15} 0 400)" d="M-9 -100L0 -10L9 -100Z" fill="#fff"/>`,
        ).join(''),
      0.5,
    ) +
    [
      [-480, 340, 1.5],
      [290, 260, 1.7],
      [-440, 800, 2],
      [300, 760, 1.7],
    ]
      .map(([x, y, s]) => cloud(x, y, s, light(c, 0.66)))
      .join(''),
  'folk-tales': c =>
    white(ellipse(-180, 230, 150, 150, '#fff'), 0.5) +
    fill(
      'M-500 640C-300 640 -260 470 0 470C260 470 300 640 500 640V760H330C300 640 200 590 120 600C60 610 40 680 40 760H-500Z',
      light(c, 0.5),
      'opacity=".8"',
    ) +
    fill('M-500 750H500V1000H-500Z', shade(c, 0.1), 'opacity=".5"') +
    [240, 300, 360, 420, 470]
      .map(
        (x, i) =>
          line(`M${x} -20C${x + 30} 120 ${x - 30} 240 ${x + 10} ${380 + i * 40}`, shade(c, 0.26), 9, 'opacity=".8"') +
          [90, 170, 250, 330]
            .map(y => ellipse(x + (y % 3) * 8 - 6, y + i * 13, 7, 24, shade(c, 0.2), 'opacity=".8"'))
            .join(''),
      )
      .join(''),
  wonderland: c =>
    Array.from({ length: 36 }, (_, i) => {
      // Index 8 becomes column 2, row 1.
      const [column, row] = [i % 6, Math.floor(i / 6)]
      // Cells with an odd sum stay empty and let the ground's gradient through; i 7, column 1 and
      // row 1, is painted at x -333, y 167. Six cells of 167 make 1002, enough to cover the field
      // without a gap.
      return (column + row) % 2
        ? ''
        : `<rect x="${-500 + column * 167}" y="${row * 167}" width="167" height="167" fill="${light(c, 0.3)}" opacity=".55"/>`
    }).join('') + white(ellipse(0, 420, 400, 400, '#fff'), 0.3),
  'baker-street': c =>
    fill('M-500 0H500V1000H-500Z', shade(c, 0.06)) +
    [-400, -200, 0, 200, 400]
      .flatMap((x, i) =>
        [80, 300, 520, 740, 960].map(
          y =>
            `<path transform="translate(${x} ${y + (i % 2) * 110})" d="M0 -60C30 -30 50 -20 50 10C50 40 20 50 0 30C-20 50 -50 40 -50 10C-50 -20 -30 -30 0 -60ZM0 30L14 70H-14Z" fill="${light(c, 0.2)}" opacity=".5"/>`,
        ),
      )
      .join('') +
    white(ellipse(0, 400, 400, 400, '#fff'), 0.26),
  // With centres at 420 either side and half-widths of 80, the shafts end exactly at the picture's
  // edge, while the capitals run 30 beyond it. The clouds are painted last so that they drift in
  // front of the columns.
  olympus: c =>
    white(ellipse(0, 380, 400, 400, '#fff'), 0.36) +
    [-420, 420]
      .map(
        x =>
          fill(`M${x - 80} 190H${x + 80}V1000H${x - 80}Z`, light(c, 0.64)) +
          line(`M${x - 44} 220V1000M${x} 220V1000M${x + 44} 220V1000`, mix(light(c, 0.5), shade(c), 0.3), 13) +
          fill(`M${x - 110} 130H${x + 110}V200H${x - 110}Z`, light(c, 0.74)),
      )
      .join('') +
    cloud(-330, 900, 2.2, light(c, 0.7)) +
    cloud(140, 930, 2.4, light(c, 0.7)),
  // The factor s mirrors the curtains. Their inner edges start at 400, 334 and 268, and as they
  // are translucent the layers add up and darken towards the sides. The swags above are 208 wide
  // at steps of 200, so they overlap by 8 and leave no gap.
  shakespeare: c =>
    white(`<path d="M0 -100L-420 1000H420Z" fill="#FFF3C4"/>`, 0.4) +
    [-1, 1]
      .map(s =>
        [0, 1, 2]
          .map(i =>
            fill(
              `M${s * 520} -10H${s * (400 - i * 66)}C${s * (380 - i * 50)} 300 ${s * (470 - i * 10)} 560 ${s * 520} 740Z`,
              i % 2 ? shade(c, 0.26) : shade(c, 0.4),
              'opacity=".62"',
            ),
          )
          .join(''),
      )
      .join('') +
    [-400, -200, 0, 200, 400]
      .map(x => fill(`M${x - 104} -10H${x + 104}C${x + 100} 110 ${x - 100} 110 ${x - 104} -10Z`, shade(c, 0.34)))
      .join(''),
  'cloud-town': c =>
    white(ellipse(-200, 240, 130, 130, '#FFF6D6'), 0.75) +
    [
      [-480, 420, 2.1],
      [240, 300, 2.3],
      [-400, 760, 2.6],
      [170, 820, 2.8],
      [-120, 160, 1.1],
    ]
      .map(([x, y, s]) => cloud(x, y, s, light(c, 0.7)))
      .join(''),
}

/**
 * The name of this gradient must stay the same as in the fill used by ground, and the result has
 * to be placed in the same SVG. Pass the colour that ground reads from look.ground, or backdrop
 * and motif will not match.
 */
export const groundDefs = colour =>
  linear('ground', 75, light(colour, 0.5), colour, mix(colour, shade(colour, 0.3), 0.6))
/**
 * The rectangle has no y, so it starts at 0, and it goes first because it would cover the motif. A
 * planet without an entry in the table makes the call throw.
 */
export const ground = look =>
  `<rect x="-500" width="1000" height="1000" fill="url(#ground)"/>${motifs[look.planet](look.ground)}`
/**
 * Passed on unchanged, so that callers can take it from here together with the ground.
 */
export { specks }
