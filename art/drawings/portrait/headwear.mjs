/** What stands on a head: hats, crowns, pins, flowers, ears and horns. Each may have a part behind the hair. */
import {
  at,
  ball,
  clipped,
  ellipse,
  fill,
  flower,
  GOLD,
  INK,
  JADE,
  light,
  line,
  pair,
  round,
  shade,
  SILVER,
  solid,
} from './shapes.mjs'

/**
 * The outline that band is clipped to. It reaches 193 to either side of the middle, while the
 * band's curve runs on to 212.
 */
const HEAD = round(0, 400, 193, 252)

/** A band round the head, which ends where the hair does. */
const band = (colour, y = 300, width = 26) => {
  // The curve for one stroke, shifted vertically by dy. For y 300 the ends lie at 374 and the
  // middle at 276, so the visible centre is 24 above the y passed in. Gems meant to sit on a band
  // need that offset, as with the scholar-cap's band at 300 and gem at 276.
  const along = dy =>
    `M-212 ${y + 74 + dy}C-130 ${y - 6 + dy} -56 ${y - 24 + dy} 0 ${y - 24 + dy}C56 ${y - 24 + dy} 130 ${y - 6 + dy} 212 ${y + 74 + dy}`
  // The darker stroke goes first, at full width; the second is 3 higher and 0.72 as wide. At width
  // 26 the dark one spans 263 to 289 in the middle and the light one about 263.6 to 282.4, which
  // leaves the shadow along the lower edge. Without the clip the ends would stick out 19 past the
  // head.
  return clipped(HEAD, line(along(0), shade(colour), width) + line(along(-3), colour, width * 0.72))
}

/**
 * The gold disc must come first, since the stone is painted over it. The setting shows 6 wide
 * whatever the size: r 9 gives gold of radius 15.
 */
const gem = (x, y, r, colour) => ball(x, y, r + 6, GOLD) + ball(x, y, r, colour)

/**
 * The base is at the origin and the tip at minus length, so turn swings the petal about its base
 * at x, y. Width is where the curve's control points lie, not the real half-width, which is three
 * quarters of it: 34 gives 25.5 to a side.
 */
const petal = (x, y, turn, colour, length = 96, width = 34) =>
  at(
    x,
    y,
    solid(
      `M0 0C${width} ${-length * 0.3} ${width} ${-length * 0.7} 0 ${-length}C${-width} ${-length * 0.7} ${-width} ${-length * 0.3} 0 0Z`,
      colour,
      '',
      { by: 7 },
    ),
    { turn },
  )

/**
 * Beads hang at 35, 65 and 100 percent of the thread, so a length of 110 puts them 38.5, 71.5 and
 * 110 below y, and the last one reaches 9 further. Beads are 18 across and 0.3 of the length
 * apart, so a thread under 60 makes them touch.
 */
const drops = (x, y, length, colour = '#FFF8F0') =>
  line(`M${x} ${y}V${y + length}`, GOLD, 4) + [0.35, 0.65, 1].map(t => ball(x, y + length * t, 9, colour)).join('')

/**
 * The stroke has the fill's own colour and round joins, which blunts the points and makes the star
 * larger than r: half the stroke, 0.15 of r, is added outside. A star of r 24 therefore reaches
 * 27.6 at its top.
 */
const star = (x, y, r, colour) =>
  fill(
    `M${x} ${y - r}L${x + r * 0.3} ${y - r * 0.34}L${x + r} ${y - r * 0.26}L${x + r * 0.46} ${y + r * 0.2}L${x + r * 0.62} ${y + r * 0.9}L${x} ${y + r * 0.52}L${x - r * 0.62} ${y + r * 0.9}L${x - r * 0.46} ${y + r * 0.2}L${x - r} ${y - r * 0.26}L${x - r * 0.3} ${y - r * 0.34}Z`,
    colour,
    `stroke="${colour}" stroke-width="${r * 0.3}" stroke-linejoin="round"`,
  )

/** A fur ear standing on the upper edge of the hair. */
const beastEar = (colour, inner, { x = 118, y = 210, height = 150, width = 62, lean = 26 } = {}) =>
  pair(
    m =>
      solid(
        m(
          `M${x - width} ${y}C${x - width * 0.7} ${y - height * 0.7} ${x + lean * 0.4} ${y - height} ${x + lean} ${y - height}C${x + lean + 26} ${y - height * 0.9} ${x + width + 18} ${y - height * 0.3} ${x + width} ${y + 40}Z`,
        ),
        colour,
      ) +
      fill(
        m(
          `M${x - width * 0.44} ${y - 8}C${x - width * 0.34} ${y - height * 0.5} ${x + lean * 0.6} ${y - height * 0.76} ${x + lean} ${y - height * 0.76}C${x + lean + 10} ${y - height * 0.6} ${x + width * 0.6} ${y - height * 0.2} ${x + width * 0.5} ${y + 22}Z`,
        ),
        inner,
      ),
  )

/**
 * The side sign s mirrors the 12 degree spread, but lean is added unsigned, so it tips both ears
 * the same way. With lean 0 they turn 12 and -12; with the hare's 9 they turn 21 and -3.
 */
const longEar = (colour, inner, lean = 0) =>
  pair((m, s) =>
    at(
      84 * s,
      196,
      solid('M-44 20C-62 -80 -44 -190 0 -190C44 -190 62 -80 44 20Z', colour) +
        fill('M-22 10C-34 -70 -24 -152 0 -152C24 -152 34 -70 22 10Z', inner),
      { turn: 12 * s + lean },
    ),
  )

/**
 * The tip patch is drawn larger than the horn's end and is passed as the inner drawing of solid,
 * so it counts on being trimmed to the outline. Each path goes through m; one left out would stay
 * on the same side for both horns.
 */
const horn = (colour, tip) =>
  pair(m =>
    solid(
      m('M96 214C170 214 240 190 262 120C270 90 262 60 246 36C300 70 324 130 306 186C282 254 200 290 128 280Z'),
      colour,
      fill(m('M240 20L330 20L330 110L252 96Z'), tip) +
        line(m('M176 206L196 272M222 184L250 244'), shade(colour, 0.3), 7),
    ),
  )

/**
 * The same ellipse twice, the dark one 8 lower and first, so it shows as the thickness of the
 * brim. It is centred on x 0; to tilt or shift it, wrap it in at, as the feather-hat does.
 */
const hatBrim = (y, rx, ry, colour) => ellipse(0, y + 8, rx, ry, shade(colour, 0.34)) + ellipse(0, y, rx, ry, colour)

/**
 * The quill's foot is at x, y and turn swings the feather about it. All measures scale with
 * length, so a short feather keeps its shape: at 270 the shaft ends at 243, nine tenths of the way
 * up. The two edges bulge differently on purpose of shape, so it is not symmetrical.
 */
const feather = (x, y, turn, colour, length = 300) =>
  at(
    x,
    y,
    solid(
      `M0 0C${length * 0.12} ${-length * 0.3} ${length * 0.2} ${-length * 0.7} 0 ${-length}C${-length * 0.16} ${-length * 0.7} ${-length * 0.12} ${-length * 0.3} 0 0Z`,
      colour,
      line(
        `M0 0V${-length * 0.9}M0 ${-length * 0.3}L${length * 0.09} ${-length * 0.42}M0 ${-length * 0.5}L${-length * 0.09} ${-length * 0.62}M0 ${-length * 0.6}L${length * 0.08} ${-length * 0.72}`,
        shade(colour, 0.3),
        4,
      ),
    ),
    { turn },
  )

/**
 * A wreath of six leaf pairs to a side. Position and turn are multiplied by s, because at takes
 * numbers and m works on path strings.
 */
const laurel = (colour, y = 306) =>
  pair((m, s) =>
    [0, 1, 2, 3, 4, 5]
      .map(i => {
        // Runs from 30 to 180 out from the middle, in steps of 30.
        const x = (30 + i * 30) * s
        // The square makes the row fall faster towards the sides, as a band does: with y 306 it
        // starts at 272 and ends at 357.
        const cy = y - 34 + i * i * 3.4
        // Two leaves grow from one point. The upper turns from 20 to 80 degrees and the lower from
        // -62 to -12 as i goes from 0 to 5, so they lean further outwards and downwards along the
        // wreath.
        return (
          at(
            x,
            cy,
            solid('M0 0C20 -14 22 -44 0 -66C-20 -44 -20 -14 0 0Z', i % 2 ? colour : shade(colour, 0.1), '', { by: 5 }),
            { turn: (20 + i * 12) * s },
          ) +
          at(x, cy, solid('M0 0C16 10 18 34 0 50C-16 34 -16 10 0 0Z', colour, '', { by: 5 }), {
            turn: (-62 + i * 10) * s,
          })
        )
      })
      .join(''),
  )

/** name: [in front of the hair, behind it]; both get the colours of the row. */
export const headwear = {
  // Takes no colours; any in the row are ignored. The curls are centred near 280 because a band at
  // 306 has its middle at 282, and their gold stroke is raised by 2 over a wider dark one for the
  // same shadow as the band's.
  fillet: () => [
    band(GOLD, 306, 26) +
      pair(
        m =>
          line(m('M0 280C14 258 40 262 40 282C40 298 20 300 18 286'), shade(GOLD), 16) +
          line(m('M0 278C14 256 40 260 40 280C40 296 20 298 18 284'), GOLD, 11),
      ),
  ],
  // There is no default colour here, so the row has to name one. The list has one item, which
  // means nothing goes behind the hair.
  band: c => [band(c)],
  // The gem is drawn after the band and lies at 274, close to the band's middle at 276.
  headband: c => [band(c, 300, 36) + gem(0, 274, 13, '#5FC9C0')],
  'knotted-band': c => [
    band(c, 300, 38),
    at(
      170,
      300,
      fill('M0 -10C60 -30 120 -10 170 40C120 40 60 40 0 24Z', shade(c)) +
        fill('M0 0C60 10 110 60 130 130C80 100 30 70 -6 24Z', c),
    ),
  ],
  'monk-crown': (c = '#D8402F') => [
    [-2, 2, -1, 1, 0]
      .map(i =>
        at(
          i * 68,
          296 + Math.abs(i) * 17,
          solid(
            'M-44 0C-60 -70 -30 -110 0 -160C30 -110 60 -70 44 0Z',
            i % 2 ? shade(c, 0.1) : c,
            ball(0, -56, 17, GOLD),
          ) + line('M-44 0C-60 -70 -30 -110 0 -160C30 -110 60 -70 44 0', GOLD, 9),
          { turn: i * 9 },
        ),
      )
      .join('') +
      band(GOLD, 318, 30) +
      pair(m =>
        solid(
          m('M176 340C210 420 214 520 196 640L156 630C166 520 166 420 150 350Z'),
          c,
          line(m('M168 600L204 608'), GOLD, 8),
        ),
      ),
  ],
  'dragon-horns': (c = '#BFE3F5') => [
    pair(
      m =>
        line(m('M70 196C84 130 120 90 176 66M104 124C112 96 110 76 100 52'), shade(c), 26) +
        line(m('M69 194C83 128 118 88 174 64M102 122C110 94 108 74 98 50'), c, 18),
    ),
  ],
  // The empty first item keeps the place of the front part, since position in the list alone
  // decides the layer. The horns' roots start inside the head's outline and are meant to be
  // covered by the hair.
  horns: (c = '#F1E2C4', tip = '#5B4A56') => ['', horn(c, tip)],
  'fox-ears': (c = '#FFFFFF', inner = '#F7A9B4') => [beastEar(c, inner)],
  'cat-ears': (c, inner = '#F7A9C4') => [beastEar(c, inner, { height: 136, width: 70, lean: 34, x: 122 })],
  'leopard-ears': c => [beastEar(c, '#5A3F4A', { height: 84, width: 52, lean: 8, x: 132, y: 214 })],
  'rabbit-ears': (c = '#FFFFFF', inner = '#FFC9D4') => ['', longEar(c, inner)],
  'hare-ears': (c = '#B98A5A', inner = '#F3CFA8') => [
    line('M40 190C60 150 50 110 90 80M60 190C84 160 90 120 120 104M30 196C30 160 20 130 40 92', '#F0CF6A', 9),
    longEar(c, inner, 9),
  ],
  'mouse-ears': (c, inner = '#F7C3C0') => [
    '',
    pair((m, s) => solid(round(150 * s, 178, 84, 80), c) + ellipse(150 * s, 184, 50, 48, inner)),
  ],
  'pig-ears': (c, inner) => [
    pair(
      m =>
        solid(m('M96 214C150 150 262 150 330 240C340 300 290 380 226 372C210 320 160 280 110 280Z'), c) +
        fill(m('M150 232C200 200 262 214 296 258C298 300 272 336 240 338C226 300 190 262 150 254Z'), inner),
    ),
  ],
  'monkey-ears': (c, inner) => [
    '',
    pair((m, s) => solid(round(196 * s, 420, 54, 66), c) + ellipse(198 * s, 424, 32, 42, inner)),
  ],
  'six-ears': (c, inner) => [
    '',
    [
      [208, 330, 40, 46],
      [224, 420, 46, 52],
      [204, 508, 38, 44],
    ]
      .map(([x, y, a, b]) =>
        pair((m, s) => solid(round(x * s, y, a, b), c) + ellipse(x * s, y + 2, a * 0.56, b * 0.6, inner)),
      )
      .join(''),
  ],
  // The row's colour changes just the crown's body; the band, gems and balls are fixed. The band
  // is drawn first so that the scrolls and the gem lie on it, and the balls last so that they cap
  // the points.
  coronet: (c = GOLD) => [
    band('#D8402F', 300, 30) +
      gem(0, 276, 15, '#FFFFFF') +
      pair(m => line(m('M34 278C60 262 80 282 104 284'), GOLD, 9)) +
      solid('M-66 172L-84 92L-44 122L-24 60L0 104L24 60L44 122L84 92L66 172Z', c, '', { by: 10 }) +
      gem(0, 146, 13, '#E5484D') +
      ball(-86, 84, 20, '#E5484D') +
      ball(86, 84, 20, '#E5484D') +
      ball(0, 52, 24, '#E5484D'),
  ],
  // The three balls sit 4 above the peaks in the path, so moving a peak means moving its pair in
  // the list as well. The lower edge is curved: it lies at 214 at the corners and 199 in the
  // middle.
  crown: (c = GOLD, jewel = '#E5484D') => [
    solid('M-116 214L-150 84L-76 140L0 50L76 140L150 84L116 214C60 194 -60 194 -116 214Z', c, '', { by: 11 }) +
      [
        [-150, 80],
        [0, 46],
        [150, 80],
      ]
        .map(([x, y]) => ball(x, y, 15, jewel))
        .join('') +
      gem(0, 160, 15, jewel) +
      gem(-62, 172, 9, jewel) +
      gem(62, 172, 9, jewel),
  ],
  'dark-crown': (c = '#3C3448', jewel = '#9B78E6') => [
    solid(
      'M-150 258L-190 120L-128 176L-96 70L-44 166L0 30L44 166L96 70L128 176L190 120L150 258C60 216 -60 216 -150 258Z',
      c,
      '',
      { by: 10 },
    ) + gem(0, 196, 16, jewel),
  ],
  'bone-crown': (c = '#F6EFE2') => [
    [-80, -50, -24, 24, 50, 80]
      .map(turn =>
        at(
          0,
          246,
          [104, 152]
            .map(y => line(`M0 ${-y}V${-y - 18}`, shade(c), 32) + line(`M-3 ${-y - 2}V${-y - 18}`, c, 23))
            .join('') + solid('M-17 -192C-18 -214 -10 -236 0 -250C10 -236 18 -214 17 -192Z', c, '', { by: 5 }),
          { turn },
        ),
      )
      .join('') +
      solid(
        'M-44 236C-96 216 -96 96 0 96C96 96 96 216 44 236V272C20 284 -20 284 -44 272Z',
        c,
        line('M-16 246V290M16 246V290', shade(c, 0.5), 6),
      ) +
      pair(m => fill(m(round(33, 182, 23, 27)), INK)) +
      fill('M0 208L12 230H-12Z', INK),
  ],
  // The five plumes share one root at 0, 196 and differ by turn alone. The base plate comes after
  // them because it hides the crowded roots: in the middle it spans about 181 to 231. The test on
  // 32 gives the second and fourth plumes jade and the others red. The drops need s, since they
  // are placed by numbers and not by a path.
  phoenix: (c = GOLD) => [
    [-58, -32, 0, 32, 58]
      .map(turn =>
        at(
          0,
          196,
          solid(
            'M-14 0C-40 -70 -26 -130 0 -160C26 -130 40 -70 14 0Z',
            c,
            ball(0, -116, 13, Math.abs(turn) === 32 ? JADE : '#E5484D'),
            { by: 7 },
          ),
          { turn },
        ),
      )
      .join('') +
      solid('M-90 216C-60 170 60 170 90 216C50 236 -50 236 -90 216Z', c, '', { by: 7 }) +
      gem(0, 206, 16, '#E5484D') +
      pair((m, s) => drops(158 * s, 250, 110) + drops(186 * s, 268, 130)),
  ],
  // One cluster on the side of negative x, not mirrored. The large flower is drawn first so that
  // the two small ones overlap it; the second colour belongs to them.
  flowers: (c = '#F28ABF', other = '#FFFFFF') => [
    flower(-128, 232, 62, c) + flower(-70, 182, 40, other, { turn: 20 }) + flower(-172, 300, 34, other, { turn: 40 }),
  ],
  // Two flowers on one centre: a darker one of radius 84 with 8 petals under one of 58 with 7. The
  // different count and the turn of 20 keep the petals from lining up, so the lower ones show
  // between the upper.
  peony: (c = '#F0788F') => [
    flower(120, 206, 84, shade(c, 0.08), { petals: 8 }) +
      flower(120, 206, 58, c, { petals: 7, turn: 20 }) +
      petal(172, 260, 130, '#5FAE7A', 70, 24),
  ],
  'many-flowers': () => [
    [
      [-150, 260, 54, '#E8554A'],
      [-104, 186, 62, '#F7A23B'],
      [-34, 138, 58, '#EE6FA4'],
      [44, 136, 60, '#E8554A'],
      [112, 186, 62, '#FFD45C'],
      [154, 262, 52, '#EE6FA4'],
      [0, 206, 48, '#FFFFFF'],
    ]
      .map(([x, y, r, c], i) => flower(x, y, r, c, { petals: 6, turn: i * 17, heart: i % 3 ? '#FFF0B8' : '#C95A3A' }))
      .join(''),
  ],
  // The branch is painted first and the blossoms over it, at points near its twigs. They shrink
  // and turn along the list: radius 30, 28, 26, 24 and turn 0, 30, 60, 90.
  plum: (c = '#E5484D') => [
    line('M-60 210C-130 190 -190 130 -230 60M-150 158C-150 120 -170 90 -160 50', '#6B4A4A', 10) +
      [
        [-126, 178],
        [-196, 104],
        [-160, 60],
        [-226, 56],
      ]
        .map(([x, y], i) => flower(x, y, 30 - i * 2, c, { turn: i * 30 }))
        .join(''),
  ],
  // The thread starts at 134, inside the gem's setting, which is centred at 120 and reaches 139,
  // so no gap shows between them. The jewel colour serves both the gem and the beads.
  pins: (c = GOLD, jewel = '#5FC9C0') => [
    pair((m, s) => line(m('M60 176L196 120'), c, 10) + gem(196 * s, 120, 13, jewel) + drops(196 * s, 134, 74, jewel)),
  ],
  // The loop and the tail come in mirrored pairs, while the knot lies on the middle line and is
  // drawn once, outside pair. The tails follow the loops and so cross over them. The row must give
  // the colour.
  ribbon: c => [
    pair(
      m =>
        solid(m('M40 176C90 130 140 130 150 156C150 190 100 200 44 190Z'), c, '', { by: 6 }) +
        solid(m('M70 190C130 220 190 300 206 420L172 410C160 320 110 250 56 200Z'), c, '', { by: 6 }),
    ) + ball(0, 182, 24, c),
  ],
  // The band is drawn after the cap to hide its lower edge: in the middle that edge lies at 261.5
  // and the band spans 257 to 287. Changing the band's y or width can uncover the seam.
  guanjin: (c = '#5A6E8C', trim = '#FFFFFF') => [
    solid(
      'M-172 296C-176 190 -150 60 -96 52C-40 44 40 44 96 52C150 60 176 190 172 296C110 250 -110 250 -172 296Z',
      c,
      line(
        'M-96 60C-108 130 -112 200 -104 262M-34 50C-40 120 -40 190 -36 252M34 50C40 120 40 190 36 252M96 60C108 130 112 200 104 262',
        light(c, 0.3),
        9,
      ),
    ) +
      band(trim, 296, 30) +
      gem(0, 272, 14, JADE),
  ],
  'scholar-cap': (c = '#4A5A86', trim = '#FFFFFF') => [
    solid(
      'M-168 300C-176 230 -176 160 -150 118L-60 92L0 112L60 92L150 118C176 160 176 230 168 300C110 252 -110 252 -168 300Z',
      c,
      line('M0 112V250', shade(c, 0.3), 7),
    ) +
      band(trim, 300, 22) +
      gem(0, 276, 11, JADE),
    pair(m => solid(m('M150 200C210 240 236 360 230 520L186 510C190 400 180 300 140 250Z'), shade(c, 0.16))),
  ],
  // The band covers the cloth's lower edge, which is at 282.5 in the middle, where the band spans
  // 278 to 298. The loose end is in the second item, behind the hair, and is not paired, so it
  // hangs on one side only.
  kerchief: (c = '#3F8F5A') => [
    solid(
      'M-178 326C-190 210 -120 120 0 120C120 120 190 210 178 326C110 268 -110 268 -178 326Z',
      c,
      line('M-150 250C-100 190 -40 160 20 150M-120 280C-60 220 20 190 90 190', shade(c, 0.3), 7),
    ) +
      solid('M-44 150C-70 90 -40 50 0 66C40 50 70 90 44 150C20 164 -20 164 -44 150Z', c) +
      band(GOLD, 312, 20),
    at(150, 260, fill('M0 0C70 30 110 130 104 260C70 200 30 130 -20 60Z', shade(c))),
  ],
  // The gold line follows the inner edge of the shell, the same curve written in the opposite
  // direction. Change both together or the trim leaves the face opening. The plume is in the
  // second item, so the hair and the shell lie over its root.
  helmet: (c = SILVER, plume = '#FFFFFF') => [
    solid(
      'M-190 400C-214 230 -130 120 0 120C130 120 214 230 190 400L150 420C160 330 130 290 90 276C40 262 -40 262 -90 276C-130 290 -160 330 -150 420Z',
      c,
      line('M0 124V262M-100 156C-120 200 -126 240 -120 276M100 156C120 200 126 240 120 276', shade(c, 0.3), 7),
    ) +
      line('M-150 420C-160 330 -130 290 -90 276C-40 262 40 262 90 276C130 290 160 330 150 420', GOLD, 13) +
      gem(0, 236, 18, '#E5484D') +
      solid('M-22 126L0 60L22 126Z', GOLD, '', { by: 5 }),
    solid(
      'M-20 100C-70 20 -10 -60 90 -40C190 -20 240 60 300 190C230 150 190 130 130 120C90 112 30 130 -20 100Z',
      plume,
      line('M0 70C70 20 150 50 230 130M10 90C70 60 120 70 180 110', shade(plume, 0.24), 6),
    ),
  ],
  // The long plumes are three strokes: dark, light and a dashed one for the bars. The dashes are 9
  // long with gaps of 34, and the butt caps matter: at width 25 a round cap would add 12.5 to both
  // ends, which makes bars of 34 with gaps of 9. The row's colour goes to the gems alone.
  pheasant: (c = '#8E5BC9') => [
    band('#D8402F', 304, 30) +
      gem(0, 280, 14, '#FFD45C') +
      solid('M-80 190L-112 96L-60 130L-34 56L0 112L34 56L60 130L112 96L80 190C30 172 -30 172 -80 190Z', GOLD, '', {
        by: 10,
      }) +
      gem(0, 150, 16, c) +
      ball(-34, 50, 12, c) +
      ball(34, 50, 12, c),
    pair(
      m =>
        line(m('M60 120C110 -40 230 -130 380 -60C440 -26 456 40 440 130'), shade('#B5562B', 0.2), 34) +
        line(m('M60 120C110 -40 230 -130 380 -60C440 -26 456 40 440 130'), '#E9A24A', 25) +
        line(
          m('M70 96C116 -40 230 -126 376 -58C436 -24 452 40 438 120'),
          '#7A3B2E',
          25,
          'stroke-dasharray="9 34" style="stroke-linecap:butt"',
        ),
    ),
  ],
  'official-cap': (c = '#3F3648') => [
    solid(
      'M-176 306C-186 230 -160 180 -120 176C-120 110 -60 84 0 84C60 84 120 110 120 176C160 180 186 230 176 306C110 258 -110 258 -176 306Z',
      c,
      line('M-120 178C-60 150 60 150 120 178', light(c, 0.24), 8),
    ) + gem(0, 214, 14, JADE),
    pair((m, s) => line(m('M150 236L240 226'), shade(c), 12) + solid(round(300 * s, 222, 84, 30), c)),
  ],
  'felt-hat': (c = '#EFE6D6', tassel = '#E5484D') => [
    solid('M-120 236C-120 130 -60 96 0 96C60 96 120 130 120 236Z', c) +
      hatBrim(250, 292, 54, c) +
      fill('M-120 236C-60 262 60 262 120 236L124 214C60 240 -60 240 -124 214Z', tassel) +
      solid(
        'M-16 104C-40 60 0 30 40 44C90 50 130 90 140 160C110 130 70 120 20 120Z',
        tassel,
        line('M0 80C50 70 90 90 120 130', shade(tassel), 6),
      ),
    line('M-150 290C-180 420 -120 600 0 660C120 600 180 420 150 290', '#6B4A4A', 7),
  ],
  'straw-hat': (c = '#E8C27A') => [
    solid(
      'M-300 280C-200 190 -90 70 0 60C90 70 200 190 300 280C160 316 -160 316 -300 280Z',
      c,
      line(
        'M0 60L-200 290M0 60L-100 300M0 60V304M0 60L100 300M0 60L200 290M-120 160C-60 180 60 180 120 160M-210 232C-90 262 90 262 210 232',
        shade(c, 0.3),
        6,
      ),
    ),
  ],
  'straw-back': (c = '#E8C27A') => [
    '',
    solid(
      round(0, 420, 330, 316),
      c,
      line(
        'M0 420L-330 420M0 420L330 420M0 420L-230 190M0 420L230 190M0 420L-230 650M0 420L230 650M0 420V100',
        shade(c, 0.2),
        7,
      ) + line('M-220 420C-220 130 220 130 220 420C220 710 -220 710 -220 420Z', shade(c, 0.2), 7),
    ),
  ],
  'third-crown': (c = SILVER) => [
    band(c, 290, 24) +
      solid(
        'M-84 190L-120 90L-62 130L0 40L62 130L120 90L84 190C30 172 -30 172 -84 190Z',
        c,
        line('M0 70V170', shade(c, 0.3), 8),
        { by: 10 },
      ) +
      gem(0, 154, 14, '#5AA4F2'),
  ],
  // The trim repeats the inner edge of the front piece in the opposite direction, so the two
  // curves must change together. It has no default and is left out when the row names one colour.
  // The brackets round the choice are needed: plus binds tighter than the question mark, so
  // without them the hood itself would become the condition and vanish from the result.
  hood: (c = '#F4F1F6', trim) => [
    solid(
      'M-196 600C-250 420 -240 120 0 110C240 120 250 420 196 600C180 610 160 600 156 580C180 440 170 300 100 262C50 240 -50 240 -100 262C-170 300 -180 440 -156 580C-160 600 -180 610 -196 600Z',
      c,
      line('M-190 420C-196 300 -150 200 -60 160M190 420C196 300 150 200 60 160', shade(c, 0.18), 7),
    ) +
      (trim
        ? line('M-156 580C-180 440 -170 300 -100 262C-50 240 50 240 100 262C170 300 180 440 156 580', trim, 14)
        : ''),
    solid('M-200 400C-290 620 -290 760 -300 900H300C290 760 290 620 200 400Z', shade(c, 0.14)),
  ],
  // Drawn by hand and not with band, because it slants: the left end is 14 lower than the right.
  // The light stroke is 10 higher and narrower, 40 against 54, which leaves 17 of the dark one
  // below it. Butt caps keep the ends cut flat.
  bandage: () => [
    line('M-180 330C-120 262 100 250 182 316', '#E6D9CC', 54, 'style="stroke-linecap:butt"') +
      line('M-180 320C-120 252 100 240 182 306', '#FBF4EA', 40, 'style="stroke-linecap:butt"') +
      ellipse(-60, 280, 24, 15, '#E5776B', 'opacity=".75"'),
  ],
  // The row's colour goes to the two side stars; the larger middle one is fixed.
  loops: (c = '#F4F7FF') => [star(0, 176, 34, '#FFE08A') + star(-86, 206, 20, c) + star(86, 206, 20, c)],
  'hair-bow': (c = '#3F4A7A') => [
    band(c, 266, 30) +
      pair(m =>
        solid(
          m('M8 196C50 130 130 110 150 140C164 180 150 230 126 244C80 240 40 220 8 206Z'),
          c,
          line(m('M30 196C60 180 90 170 116 168'), shade(c, 0.3), 7),
        ),
      ) +
      ball(0, 200, 26, c),
  ],
  'top-hat': (c = '#3F7A68', ribbon = '#D94F78') => [
    solid(
      'M-150 226C-140 130 -176 20 -190 -70C-80 -100 80 -100 190 -70C176 20 140 130 150 226Z',
      c,
      line('M-120 -60C-110 30 -96 120 -100 200', light(c, 0.3), 14, 'opacity=".5"'),
    ) +
      ellipse(0, -72, 190, 30, light(c, 0.16)) +
      solid('M-152 232C-60 262 60 262 152 232L146 160C60 190 -60 190 -146 160Z', ribbon) +
      hatBrim(250, 266, 46, c) +
      fill('M-150 236C-60 266 60 266 150 236L150 220C60 250 -60 250 -150 220Z', ribbon) +
      at(
        96,
        130,
        solid('M-42 -60H42V60H-42Z', '#FFF8E8', '', { by: 6, depth: 0.16 }) +
          line('M-20 -26V16M4 -26H22V16H4ZM-24 36H24', '#5A4350', 8),
        { turn: 13 },
      ),
  ],
  'silk-hat': (c = '#3A3644', ribbon = '#8E3B46') => [
    solid(
      'M-132 226C-128 130 -140 40 -148 -40C-60 -62 60 -62 148 -40C140 40 128 130 132 226Z',
      c,
      line('M-100 -30C-96 40 -90 120 -92 190', light(c, 0.3), 14, 'opacity=".5"'),
    ) +
      fill('M-134 226C-60 250 60 250 134 226L132 170C60 194 -60 194 -132 170Z', ribbon) +
      hatBrim(240, 226, 38, c) +
      fill('M-132 222C-60 248 60 248 132 222V204C60 230 -60 230 -132 204Z', ribbon),
  ],
  // The order is crown, ribbon, brim. The brim has to come last to cover the ribbon's lower edge:
  // in the middle the ribbon ends at 266.5 and the brim starts at 260.5.
  bowler: (c = '#5A4236', ribbon = '#2F2430') => [
    solid(
      'M-156 240C-170 110 -90 66 0 66C90 66 170 110 156 240Z',
      c,
      line('M-110 180C-100 130 -70 106 -30 98', light(c, 0.35), 13, 'opacity=".6"'),
    ) +
      fill('M-158 244C-60 274 60 274 158 244L156 196C60 228 -60 228 -156 196Z', ribbon) +
      solid(
        'M-236 236C-200 216 -170 232 -150 238C-60 268 60 268 150 238C170 232 200 216 236 236C220 286 120 306 0 306C-120 306 -220 286 -236 236Z',
        c,
      ),
  ],
  // The one entry of the hats with a full body besides the snakes, because its pattern is shared
  // by several pieces.
  deerstalker: (c = '#A9855C', check = '#7A5C40') => {
    // A fixed grid in head coordinates, made once and handed to the crown, the peak and the flaps,
    // so the checks run on from piece to piece. It is not passed through m and so is not mirrored;
    // its vertical lines, from -200 to 160, are not symmetrical.
    const weave = line(
      'M-200 110V330M-140 60V330M-80 60V330M-20 60V330M40 60V330M100 60V330M160 60V330M-240 130H240M-240 190H240M-240 250H240',
      check,
      9,
      'opacity=".55"',
    )
    // The front is stacked from the crown up to the tie. The ball of radius 17 comes after the
    // raised flaps because it covers their inner corners at 14 on both sides. The lower flaps go
    // in the second item, behind the hair.
    return [
      solid('M-186 286C-200 150 -110 84 0 84C110 84 200 150 186 286C100 250 -100 250 -186 286Z', c, weave) +
        solid(
          'M-196 270C-120 236 120 236 196 270C200 310 150 330 0 326C-150 330 -200 310 -196 270Z',
          shade(c, 0.1),
          weave,
        ) +
        pair(m =>
          solid(m('M14 92C60 60 110 100 150 150C170 180 160 200 130 190C80 170 40 130 14 92Z'), c, weave, { by: 8 }),
        ) +
        ball(0, 84, 17, check) +
        pair(m => solid(m('M4 70C30 46 62 50 64 72C62 92 34 94 4 80Z'), check, '', { by: 4 })),
      pair(m => solid(m('M150 240C216 260 226 360 200 430C176 420 160 400 156 360Z'), shade(c, 0.2), weave)),
    ]
  },
  // The small ball in the helmet's own colour lies over the middle of the star, so the badge looks
  // pierced; it must follow the star. The strap is in the second item, behind the hair.
  constable: (c = '#2F3A5C', badge = SILVER) => [
    solid(
      'M-164 262C-176 120 -90 10 0 10C90 10 176 120 164 262Z',
      c,
      line('M-110 200C-104 120 -76 70 -40 50', light(c, 0.34), 14, 'opacity=".5"'),
    ) +
      line('M-160 226C-60 254 60 254 160 226', shade(c, 0.5), 12) +
      solid('M-190 262C-60 232 60 232 190 262C180 300 100 296 0 290C-100 296 -180 300 -190 262Z', c) +
      ball(0, 6, 17, badge) +
      star(0, 160, 42, badge) +
      ball(0, 164, 17, c),
    line('M-176 290C-180 460 -100 650 0 660C100 650 180 460 176 290', '#2F2430', 11),
  ],
  'mob-cap': (c = '#FFFFFF', ribbon = '#9FB6DE') => [
    solid(
      'M-180 260C-200 130 -100 70 0 70C100 70 200 130 180 260Z',
      c,
      line('M-90 110C-110 150 -116 200 -110 240M90 110C110 150 116 200 110 240M0 80V230', shade(c, 0.12), 6),
      { depth: 0.14 },
    ) +
      line('M-184 250C-60 218 60 218 184 250', ribbon, 24) +
      Array.from({ length: 11 }, (_, i) => {
        // Eleven puffs from -200 to 200. They are 40 apart and the dark ones 58 wide, so
        // neighbours overlap by 18 and the frill has no holes.
        const x = -200 + i * 40
        // The cosine bends the row like the cap's edge. It is 1 at x 0, which lifts the puff by 22
        // to 266, and near 0 at x 200, where the puff stays at about 287. The light ellipse is
        // smaller and shifted up and left, so a dark rim shows at the lower right.
        return (
          ellipse(x, 288 - Math.cos(x / 130) * 22, 29, 25, shade(c, 0.14)) +
          ellipse(x - 3, 283 - Math.cos(x / 130) * 22, 25, 21, c)
        )
      }).join(''),
  ],
  'feather-hat': (c = '#5B3A86', plume = '#F4D9F0') => [
    feather(120, 200, 58, plume, 270) +
      solid('M-130 226C-140 130 -70 96 10 100C90 104 150 150 146 232Z', c) +
      at(0, 236, hatBrim(0, 262, 46, c), { turn: -8 }) +
      flower(-96, 222, 46, '#E0527A', { petals: 7 }),
  ],
  // The feather is drawn before the cap so that the cap hides its foot at -120, 190. The gem comes
  // last and marks that same place, so move both together.
  beret: (c = '#3D62A8', plume = '#FFFFFF') => [
    feather(-120, 190, -66, plume, 280) +
      solid(
        'M-200 240C-230 150 -120 86 20 96C150 104 226 160 200 250C110 222 -100 214 -200 240Z',
        c,
        line('M-150 200C-100 150 0 130 80 140', shade(c, 0.28), 7),
      ) +
      line('M-190 252C-100 222 110 228 192 260', shade(c, 0.4), 18) +
      gem(-124, 200, 16, '#E5484D'),
  ],
  'lawyer-cap': (c = '#A8323F') => [
    solid('M-176 270C-176 200 -120 166 0 164C120 166 176 200 176 270C100 236 -100 236 -176 270Z', shade(c, 0.2)) +
      solid('M-210 150L0 86L210 150L0 218Z', c, '', { by: 8 }) +
      line('M0 150C90 160 150 180 168 230V330', GOLD, 9) +
      fill('M150 324H186L192 384H144Z', GOLD),
  ],
  // The name inside is the helper above, not this entry. Wrapping it matters: the helper's second
  // parameter is a height, so a second colour in the row must not reach it, and the result has to
  // be a list.
  laurel: (c = '#E9B440') => [laurel(c)],
  'flower-crown': () => [
    [-160, -112, -60, 0, 60, 112, 160]
      .map((x, i) =>
        flower(x, 240 + (x * x) / 440, i % 2 ? 40 : 50, ['#FFB6CF', '#FFFFFF', '#E8527A', '#FFD98A'][i % 4], {
          turn: i * 23,
          petals: 6,
        }),
      )
      .join('') + pair((m, s) => petal(140 * s, 262, 70 * s, '#6DB07A', 66, 22)),
  ],
  // The two curves share their end points at 56 to either side, which gives the pointed tips. The
  // moon is 24 thick in the middle, from 231.5 to 255.5, and the ball at 178 hangs free between
  // the tips.
  crescent: (c = '#EEF3FF') => [
    band(SILVER, 300, 18) +
      solid('M-56 176C-30 250 30 250 56 176C40 282 -40 282 -56 176Z', c, '', { by: 6 }) +
      ball(0, 178, 13, '#BFD9FF'),
  ],
  'winged-cap': (c = '#E07A3A', wing = '#FFFFFF') => [
    solid(
      'M-180 290C-190 160 -100 116 0 116C100 116 190 160 180 290C100 250 -100 250 -180 290Z',
      c,
      line('M0 120V252', shade(c, 0.3), 7),
    ) +
      line('M-180 286C-100 246 100 246 180 286', GOLD, 15) +
      pair(m =>
        solid(
          m(
            'M150 220C190 150 260 96 350 84C340 112 330 124 312 134C330 136 336 140 340 146C318 168 300 174 280 176C294 182 300 186 302 194C260 226 210 244 164 250Z',
          ),
          wing,
          line(m('M180 214C220 176 260 150 306 132M190 230C220 210 250 196 280 182'), shade(wing, 0.24), 6),
        ),
      ),
  ],
  'crested-helmet': (c = '#E3B04A', crest = '#D5453A') => [
    solid(
      'M-196 330C-210 190 -120 112 0 112C120 112 210 190 196 330L130 300L92 226C60 262 40 268 0 270C-40 268 -60 262 -92 226L-130 300Z',
      c,
      ellipse(-62, 216, 26, 16, shade(c, 0.6)) +
        ellipse(62, 216, 26, 16, shade(c, 0.6)) +
        line('M0 200V262', shade(c, 0.4), 12),
    ) + line('M-130 300L-92 226M130 300L92 226', light(c, 0.4), 8),
    solid(
      'M-90 140C-130 20 -60 -60 0 -66C110 -56 230 40 250 200C256 300 246 400 226 470C200 380 180 300 150 240Z',
      crest,
      line(
        'M0 -40V120M50 -24L30 120M100 10L70 130M150 66L100 150M190 130L130 180M-44 -20L-30 120',
        shade(crest, 0.3),
        7,
      ),
    ),
  ],
  // The peak leans to x 10, so the two slopes are written out as different curves and cannot be
  // made by pair.
  pilos: (c = '#8A5A3C') => [
    solid(
      'M-172 288C-170 180 -70 60 10 20C70 80 170 180 172 288C100 246 -100 246 -172 288Z',
      c,
      line('M-110 220C-80 160 -40 110 0 80', light(c, 0.3), 12, 'opacity=".5"'),
    ) + band(GOLD, 292, 22),
  ],
  // Both layers are built from one list, so a head and its body stay joined.
  snakes: (c = '#4FA36A') => {
    // Rows hold x, y and turn, from left to right. A head points up at turn 0, and the turns run
    // from -100 to 102 so that the heads face outwards.
    const heads = [
      [-232, 330, -100],
      [-206, 176, -62],
      [-112, 62, -28],
      [10, 20, 4],
      [126, 66, 32],
      [214, 180, 64],
      [236, 336, 102],
    ]
    // The heads go in front and the bodies behind the hair. A body starts at 0.35 of its head's x,
    // at height 220, and ends exactly at the head's point: the first runs from -81.2, 220 to -232,
    // 330. Both maps pick the colour by whether i is odd, so the order of the list must be the
    // same for them. The lighter stroke is the same curve moved 3 left and 3 up.
    return [
      heads
        .map(([x, y, turn], i) =>
          at(
            x,
            y,
            solid('M0 -40C30 -36 40 0 24 26C10 40 -10 40 -24 26C-40 0 -30 -36 0 -40Z', i % 2 ? light(c, 0.22) : c, '', {
              by: 6,
            }) +
              ellipse(-12, -6, 6, 8, '#FFE08A') +
              ellipse(12, -6, 6, 8, '#FFE08A') +
              line('M0 -42V-60M0 -60L-8 -70M0 -60L8 -70', '#E5484D', 5),
            { turn },
          ),
        )
        .join(''),
      heads
        .map(
          ([x, y], i) =>
            line(
              `M${x * 0.35} 220C${x * 0.9 + 30} ${y * 0.5 + 120} ${x * 0.6 - 20} ${y * 0.6 + 60} ${x} ${y}`,
              shade(c),
              48,
            ) +
            line(
              `M${x * 0.35 - 3} 217C${x * 0.9 + 27} ${y * 0.5 + 117} ${x * 0.6 - 23} ${y * 0.6 + 57} ${x - 3} ${y - 3}`,
              i % 2 ? light(c, 0.22) : c,
              36,
            ),
        )
        .join(''),
    ]
  },
  'pearl-net': (c = '#F7E6C4') => [
    band(GOLD, 268, 13) +
      [-130, -86, -44, 0, 44, 86, 130].map(x => ball(x, 246 + (x * x) / 460, 12, c)).join('') +
      [-92, -32, 32, 92].map(x => ball(x, 196 + (x * x) / 420, 9, c)).join(''),
  ],
  'leaf-crown': (c = '#7FBF4F') => [
    laurel(c) +
      pair(m =>
        solid(
          m('M56 216C66 150 60 110 100 60C112 120 116 170 104 226Z'),
          '#B98A5A',
          line(m('M70 180L102 170M76 140L104 132'), '#8A6238', 6),
        ),
      ),
  ],
  'star-clip': (c = '#FFC94A') => [star(-126, 286, 32, '#FFFFFF') + star(-126, 286, 24, c) + star(-74, 250, 15, c)],
  // The glint is offset from the lens centre by plain numbers, with s applied to the centre alone.
  // It therefore sits at the left of both lenses, starting at -88 and 44, as if lit from one side,
  // and is not mirrored.
  goggles: (c = '#8A5A3C') => [
    band(c, 296, 34) +
      pair(
        (m, s) =>
          solid(round(66 * s, 262, 58, 52), GOLD) +
          ellipse(66 * s, 262, 42, 37, '#7CCBE8') +
          line(`M${66 * s - 22} 256C${66 * s - 18} 240 ${66 * s - 4} 234 ${66 * s + 6} 234`, '#fff', 8, 'opacity=".8"'),
      ),
  ],
  // The second parameter is a colour, named so as not to hide the band helper. The stripe and the
  // dots are passed as the inner drawing of the shell, and the knob is added after it to cover the
  // top edge at 106.
  lid: (c = '#F4F1EC', band2 = '#7FA6F2') => [
    solid(
      'M-176 262C-176 150 -90 106 0 106C90 106 176 150 176 262C90 290 -90 290 -176 262Z',
      c,
      line('M-170 216C-90 246 90 246 170 216', band2, 17) +
        [-110, -40, 40, 110].map(x => ellipse(x, 176, 15, 15, band2)).join(''),
    ) + ball(0, 92, 30, band2),
  ],
  'silver-snake': (c = '#EAF2FA') => [
    band(c, 284, 18) +
      solid('M-20 262C-60 200 -30 150 0 120C30 150 60 200 20 262Z', c, gem(0, 206, 12, '#5FC9C0'), { by: 7 }) +
      pair((m, s) => petal(52 * s, 250, 42 * s, c, 84, 24) + drops(176 * s, 300, 90, c)),
  ],
  'jade-hairpin': (c = JADE) => [
    line('M-116 128L122 152', shade(c), 16) + line('M-116 125L122 149', c, 11) + ball(-120, 126, 19, c),
  ],
  // The wings and body are drawn round the origin, where they meet, and at moves and tilts them as
  // one. The two lower wings are a single path in a lighter shade; the body comes last to cover
  // the joint.
  butterfly: (c = '#6FB4F0') => [
    at(
      -150,
      236,
      solid('M0 0C-30 -90 -110 -90 -104 -30C-100 10 -50 16 0 6Z', c, '', { by: 6 }) +
        solid('M0 0C20 -100 110 -110 112 -44C110 4 50 16 0 6Z', c, '', { by: 6 }) +
        solid('M0 4C-60 10 -80 60 -44 74C-20 80 0 40 0 4ZM0 4C60 6 86 50 54 72C28 84 4 44 0 4Z', light(c, 0.3), '', {
          by: 5,
        }) +
        line('M0 16V-20M0 -20L-16 -48M0 -20L18 -46', INK, 7),
      { turn: -20 },
    ),
  ],
  // A single feather in the front layer, with its foot in view since no cap is drawn over it. The
  // negative turn leans it to the left.
  feather: (c = '#D5453A') => [feather(-140, 250, -46, c, 210)],
  'tusk-band': (c = '#C63B30') => [
    band(c, 306, 34) +
      pair(m => solid(m('M30 268C50 230 80 220 110 226C90 250 80 270 70 290Z'), '#FBF3E4', '', { by: 4 })),
  ],
  'white-band': () => [
    band('#FFFFFF', 300, 38),
    at(176, 310, fill('M0 0C60 30 80 130 70 240C40 170 10 100 -20 40Z', '#E4E0EA')),
  ],
}

/**
 * Unlike the headwear, these are placed from head.w, so they follow the width of the head: with w
 * 180 the drops hang at 192 and -192. The heights are fixed.
 */
const earrings = {
  drop: (c, head) =>
    pair(
      (m, s) => ball((head.w + 12) * s, 512, 11, GOLD) + solid(round((head.w + 12) * s, 548, 13, 22), c, '', { by: 4 }),
    ),
  // A closed curve drawn with line and not solid, so that it is a ring of stroke width 8. The
  // width is worked into the path before m mirrors it.
  hoop: (c, head) =>
    pair(m =>
      line(
        m(
          `M${head.w + 10} 500C${head.w - 14} 520 ${head.w - 10} 560 ${head.w + 12} 560C${head.w + 34} 560 ${head.w + 36} 520 ${head.w + 10} 500Z`,
        ),
        c,
        8,
      ),
    ),
  // One bell on the side of negative x, hence the minus before head.w and no pair. The clapper is
  // drawn last, so it lies over the rim at 572.
  bell: (c, head) =>
    ball(-head.w - 10, 506, 9, c) +
    solid(`M${-head.w - 36} 572C${-head.w - 34} 520 ${-head.w + 12} 520 ${-head.w + 14} 572Z`, c, '', { by: 4 }) +
    ball(-head.w - 10, 578, 9, c),
}
/**
 * The row is a kind and an optional colour; a missing or null colour becomes jade. No earring
 * gives an empty string, but a kind that is not in the table throws, since undefined is called.
 */
export const earring = (look, head) => (look.earring ? earrings[look.earring[0]](look.earring[1] ?? JADE, head) : '')

/**
 * Spreads a row into its entry's parameters by position, so colours left out take the entry's
 * defaults: a crown with one colour keeps the default jewel. An undefined colour does the same,
 * but null does not. An unknown kind throws. Front and back both run this, so an entry is called
 * once for either layer.
 */
const worn = look => look.headwear.map(([kind, ...colours]) => headwear[kind](...colours))
/**
 * Rows are joined in order, so a later piece is painted over an earlier one.
 */
export const headwearFront = look =>
  worn(look)
    .map(([front]) => front)
    .join('')
/**
 * Entries with one item add nothing here. The order of the rows is the same as in front, so a
 * later piece also covers an earlier one behind the hair.
 */
export const headwearBack = look =>
  worn(look)
    .map(([, back = '']) => back)
    .join('')
