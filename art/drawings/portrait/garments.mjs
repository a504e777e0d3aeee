/** Shoulders and what they wear, by the cut of each world. A garment has up to three colours: cloth, trimming and what shows below. */
import { palette as p } from '../palette.mjs'
import { skinShade } from './face.mjs'
import {
  ball,
  clipped,
  ellipse,
  fill,
  GOLD,
  light,
  line,
  outside,
  pair,
  round,
  shade,
  SILVER,
  solid,
} from './shapes.mjs'

/**
 * Returns path data, not an element. The outline mirrors about x 0, with w and neck as
 * half-widths: w 330 gives an edge at 370 either side at the bottom and a straight top edge from
 * -66 to 66 at y 704. It ends at y 1010, ten units below the ground rectangle in grounds.mjs, so
 * no lower edge shows inside the picture.
 */
const shoulders = (w = 330, neck = 66) =>
  `M${-w - 40} 1010C${-w - 36} 900 ${-w} 826 ${-w * 0.62} 790C${-w * 0.34} 768 ${-neck - 14} 756 ${-neck} 704H${neck}C${neck + 14} 756 ${w * 0.34} 768 ${w * 0.62} 790C${w} 826 ${w + 36} 900 ${w + 40} 1010Z`

/** The neck with the chin's shadow; bare shoulders where the garment leaves them free. */
export function neck(skin, { build = 330, bare = false } = {}) {
  // Half the neck's width grows with build but is held between 56 and 78: build 330 gives 62.7,
  // rounded to 63, while builds under about 295 or over about 410 hit the limits.
  const n = Math.round(Math.min(78, Math.max(56, build * 0.19)))
  // Bare skin is drawn 14 narrower than build, so its bottom edge at build + 26 stays within toga,
  // chiton, gown and leaves, which reach build + 40 or more. The covered version is just a base
  // 400 wide for the garment to hide.
  const path = bare
    ? shoulders(build - 14, n - 4)
    : `M${-n} 600V712C${-n} 760 -130 780 -200 800V1000H200V800C130 780 ${n} 760 ${n} 712V600Z`
  // Needed above all for bare shoulders, whose outline starts at y 704: the column fills the neck
  // from y 600 down to it. It is painted first, so the base goes over its rounded lower end.
  const column = `M${-n} 600V740C${-n} 780 ${n} 780 ${n} 740V600Z`
  return (
    fill(column, skin) +
    solid(path, skin, '', { depth: 0.14 }) +
    clipped(
      column + path,
      fill(`M${-n - 10} 590H${n + 10}V686C${n * 0.5} 730 ${-n * 0.5} 730 ${-n - 10} 690Z`, skinShade(skin)),
    ) +
    (bare
      ? line('M-60 812C-90 802 -130 806 -160 818M60 812C90 802 130 806 160 818', skinShade(skin), 6, 'opacity=".7"')
      : '')
  )
}

/** A robe whose collars cross on the breast, the wearer's left one above. */
function crossed(look, cloth, trim, inner) {
  // Here d is the centre line of a strip of cloth and width its full breadth, so 42 covers 21 on
  // either side. The calls below paint in order, so the trim band starting at x 116 has to stay
  // last to lie on top of the other three.
  const band = (d, colour, width) => `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}"/>`
  // The V at the throat, 180 wide at y 680 and closing to a point at y 862. The robe's top edge
  // runs straight across at y 704, so without this cut the cloth would cover the neck painted
  // before it.
  const opening = 'M-90 680C-84 776 -36 836 0 862C36 836 84 776 90 680Z'
  return (
    neck(look.skin, look) +
    outside(opening, solid(shoulders(look.build, 118), cloth, folds(cloth, look.build))) +
    band('M-116 694C-110 780 -72 852 -8 900', shade(trim, 0.18), 42) +
    band('M-88 684C-82 776 -34 838 26 880', shade(inner, 0.1), 24) +
    band('M88 684C82 776 34 842 -40 896', inner, 24) +
    band('M116 694C106 800 30 910 -150 1020', trim, 44) +
    line('M134 708C118 816 40 926 -120 1030', light(trim, 0.4), 4, 'opacity=".6"')
  )
}

/**
 * Both creases are written for positive x and sent through m, which lets pair place them on either
 * side. They are measured inward from build, so they follow the sleeve: build 330 puts the first
 * from x 270 to 240. There is no default for build, so it must be a number.
 */
const folds = (colour, build) =>
  pair(m =>
    line(
      m(
        `M${build - 60} 850C${build - 90} 900 ${build - 96} 950 ${build - 90} 1000M${build - 130} 880C${build - 150} 930 ${build - 150} 970 ${build - 146} 1000`,
      ),
      shade(colour, 0.36),
      6,
      'opacity=".55"',
    ),
  )

const stud = (x, y, r, colour) => ball(x, y, r, colour)

/**
 * Fills a grid row by row with open arcs that hang from their two ends and share those ends with
 * their neighbours. The caller picks enough rows and columns to cover the plate; armour asks for 7
 * by 7 at size 60.
 */
const scales = (colour, x0, y0, columns, rows, size) =>
  Array.from({ length: rows * columns }, (_, i) => {
    // The running index becomes a cell: with 7 columns, i 9 is row 1, column 2.
    const [row, column] = [Math.floor(i / columns), i % columns]
    // Odd rows move half a scale sideways so that joints do not line up. For the armour, row 1,
    // column 2 starts at -210 + 120 + 30 = -60.
    const x = x0 + column * size + (row % 2 ? size / 2 : 0)
    // Row 1 of the armour has its ends at y 887.2 and its control points at about 932. The two
    // factors differ, 0.62 against 0.72, so arcs hang deeper with every row and overlap the row
    // beneath more.
    return line(
      `M${x} ${y0 + row * size * 0.62}C${x} ${y0 + (row + 0.9) * size * 0.72} ${x + size} ${y0 + (row + 0.9) * size * 0.72} ${x + size} ${y0 + row * size * 0.62}`,
      colour,
      4,
    )
  }).join('')

/**
 * Draws one shoulder plate, so it has to be called from inside pair, which supplies m. The trim
 * retraces the same path after the plate is painted, which keeps the edge on top of the metal.
 */
const pauldron = (m, s, colour, trim, build) => {
  // Scaled and offset from build so that the plate juts past the shoulder: build 330 starts it at
  // x 138.6 and takes it out to 396, while the cloth beneath ends at 370.
  const path = m(
    `M${build * 0.42} 772C${build * 0.7} 744 ${build + 30} 790 ${build + 66} 900C${build + 40} 940 ${build - 20} 950 ${build - 60} 930C${build - 70} 880 ${build * 0.56} 820 ${build * 0.42} 772Z`,
  )
  return (
    solid(
      path,
      colour,
      line(m(`M${build * 0.52} 800C${build * 0.8} 790 ${build + 10} 840 ${build + 30} 920`), shade(colour, 0.3), 6),
    ) + line(path, trim, 10)
  )
}

/**
 * The points at 176, 132 and 168 cut the notch. The inner edge runs from x 30 at y 830 to x 8 at
 * depth, so a greater depth leaves a wider gap at a given height, and buttons must fit in that
 * gap.
 */
const lapels = (cloth, depth = 960) =>
  pair(m => solid(m(`M64 694C110 730 150 760 176 790L132 838L168 862L8 ${depth}L30 830Z`), cloth, '', { by: 8 }))

/**
 * A white front tapering to a point at y 990. It has to be painted after the coat and before vest
 * and lapels, which cover its tip and its sides.
 */
const shirt = colour => fill('M-92 706L0 990L92 706C60 730 -60 730 -92 706Z', colour)
/**
 * Two folded points beside the throat. Suit and bowtie rely on the white default and paint them
 * after the lapels, so that the collar lies over the coat.
 */
const collarTips = (colour = '#FFFFFF') =>
  pair(m => solid(m('M8 756C30 742 56 720 66 684L100 722L58 796Z'), colour, '', { by: 6, depth: 0.16 }))

/**
 * Here w is the width of one loop, so a bow of 76 spans 152. Everything is drawn around 0,0 and
 * then moved to x, y. The knot comes last because the loops start 6 units from the middle and it
 * has to cover that gap.
 */
const bow = (x, y, w, colour) =>
  at2(
    x,
    y,
    pair(m =>
      solid(
        m(
          `M6 0C${w * 0.4} ${-w * 0.46} ${w} ${-w * 0.5} ${w} ${-w * 0.3}V${w * 0.34}C${w} ${w * 0.5} ${w * 0.4} ${w * 0.44} 6 0Z`,
        ),
        colour,
        '',
        { by: 7 },
      ),
    ) + ball(0, 0, w * 0.2, colour),
  )
/**
 * Moves a drawing made around 0,0 to its place. Like other helpers here it is declared after code
 * that uses it, which works because garments are built on call; calling one while the module loads
 * would throw.
 */
const at2 = (x, y, drawing) => `<g transform="translate(${x} ${y})">${drawing}</g>`

/**
 * Thirteen puffs hang in a half ellipse below the chin, painted from left to right so that a puff
 * overlaps the one before it.
 */
const ruff = colour => {
  const rim = Array.from({ length: 13 }, (_, i) => {
    // The angle runs from 0.02 to 0.98 of a half turn, which keeps the end puffs slightly below
    // the level of the ellipse's centre.
    const a = Math.PI * (0.02 + (i / 12) * 0.96)
    // The minus before the cosine makes the row start on the left: i 0 lands at -168, 721 and i 6,
    // the middle, at 0, 790.
    return [Math.round(-Math.cos(a) * 168), Math.round(716 + Math.sin(a) * 74)]
  })
  // Shadow, puff and crease are finished together before the next puff starts, so the dark rims
  // remain visible between neighbours. The crease points towards the neck: for the middle puff it
  // runs from y 736 to 776.5.
  return rim
    .map(
      ([x, y]) =>
        ellipse(x, y, 30, 27, shade(colour, 0.2)) +
        ellipse(x - 3, y - 4, 26, 23, colour) +
        line(`M${x * 0.5} ${700 + (y - 700) * 0.4}L${x * 0.86} ${700 + (y - 700) * 0.85}`, shade(colour, 0.24), 5),
    )
    .join('')
}

/**
 * Unlike the ruff, this paints all dark tufts first and all light ones after, so shadow shows only
 * along the outer edges and the light tufts merge into one pelt.
 */
const fur = colour => {
  const tufts = Array.from({ length: 17 }, (_, i) => {
    // With 17 tufts, dividing by 16 makes t reach exactly 1, so the collar ends evenly at -230 and
    // 230.
    const t = i / 16
    const x = Math.round(-230 + t * 460)
    // The sine hangs the row in a curve, and odd tufts drop 10 more for a ragged edge: i 8 lands
    // at 0, 802 and i 9 at 29, 810.
    return [x, Math.round(716 + Math.sin(t * Math.PI) * 86 + (i % 2) * 10)]
  })
  return (
    tufts.map(([x, y]) => ellipse(x, y + 6, 42, 38, shade(colour, 0.2))).join('') +
    tufts.map(([x, y]) => ellipse(x - 4, y, 38, 33, colour)).join('')
  )
}

/**
 * Takes the colours as a list and uses the first alone. It draws no neck, so callers paint that
 * beforehand.
 */
const plain = (look, [cloth]) => solid(shoulders(look.build), cloth, folds(cloth, look.build))

/**
 * Each entry takes the look and its list of colours, read by position, and returns SVG text. The
 * order of the joined parts is the order of painting, so moving one changes what covers what.
 * Defaults in the lists replace a colour that is undefined but not one that is null.
 */
const garments = {
  /** Crossed collar, of scholars and common people. */
  robe: (look, [cloth, trim, inner = '#FFFFFF']) => crossed(look, cloth, trim, inner),
  /** The same with a cloak of another colour over it. */
  mantle: (look, [cloth, trim, inner, over]) =>
    garments.robe(look, [cloth, trim, inner]) +
    pair(
      m =>
        solid(
          m(
            `M130 740C${look.build * 0.7} 760 ${look.build + 30} 830 ${look.build + 60} 1010H150C190 920 190 820 130 740Z`,
          ),
          over ?? trim,
          folds(over ?? trim, look.build),
        ) + line(m('M130 740C190 820 190 920 150 1010'), light(over ?? trim, 0.4), 8),
    ),
  /** Round collar of officials, with the square on the breast. */
  official: (look, [cloth, trim, badge = GOLD]) =>
    neck(look.skin, look) +
    plain(look, [cloth]) +
    line('M-92 704C-80 776 80 776 92 704', trim, 30) +
    line('M-70 700C-60 748 60 748 70 700', '#FFFFFF', 14) +
    solid('M-84 856H84V1010H-84Z', shade(cloth, 0.4)) +
    line('M-84 856H84V1010H-84Z', badge, 9) +
    fill(
      'M-50 960C-60 920 -20 910 -10 930C0 896 50 900 46 936C66 940 62 976 40 974H-36C-56 976 -62 964 -50 960Z',
      badge,
    ),
  /** Bare shoulders under a band, with a shawl: of fairies and dancers. */
  ruqun: (look, [cloth, trim, shawl]) =>
    neck(look.skin, { ...look, bare: true }) +
    solid(
      'M-236 880C-120 858 120 858 236 880L262 1010H-262Z',
      cloth,
      line('M-150 900V1000M-76 900V1000M0 900V1000M76 900V1000M150 900V1000', shade(cloth, 0.3), 5, 'opacity=".5"'),
    ) +
    line('M-238 884C-120 862 120 862 238 884', trim, 32) +
    line('M-238 884C-120 862 120 862 238 884', light(trim, 0.45), 5) +
    pair(m =>
      solid(
        m(
          `M118 752C240 760 ${look.build + 40} 820 ${look.build + 70} 1010H${look.build - 110}C${look.build - 90} 900 220 800 118 752Z`,
        ),
        shawl,
        folds(shawl, look.build),
      ),
    ),
  // The base coat is the metal darkened, which makes the plate stand out. The smaller ellipse on
  // the trimmed disc, radius 30 on 52, leaves a ring 22 wide. The neckcloth comes after the
  // shoulder plates so that it lies over the armour.
  armour: (look, [metal, trim, cloth]) =>
    neck(look.skin, look) +
    plain(look, [shade(metal, 0.3)]) +
    solid('M-190 800C-120 840 120 840 190 800L210 1010H-210Z', metal, scales(shade(metal, 0.34), -210, 850, 7, 7, 60)) +
    ball(0, 930, 52, trim) +
    ellipse(0, 930, 30, 30, shade(metal, 0.2)) +
    pair((m, s) => pauldron(m, s, metal, trim, look.build)) +
    solid(
      'M-92 716C-60 752 60 752 92 716C136 744 136 796 84 812C30 826 -30 826 -84 812C-136 796 -136 744 -92 716Z',
      cloth,
      line('M-96 740C-50 780 50 780 96 740', shade(cloth, 0.3), 6),
    ),
  // The colours are reordered for armour: cloth becomes the metal, clasp its trim and under the
  // neckcloth, while the cape's own colour stays here. Within pair, paths go through m, whereas
  // the clasp is a single point and has its x multiplied by s.
  cape: (look, [cloth, cape, clasp = GOLD, under = '#FFFFFF']) =>
    garments.armour(look, [cloth, clasp, under]) +
    pair(
      (m, s) =>
        solid(
          m(
            `M96 716C${look.build * 0.7} 734 ${look.build + 50} 800 ${look.build + 90} 1010H${look.build - 70}C${look.build - 60} 900 220 800 96 716Z`,
          ),
          cape,
        ) + ball(130 * s, 764, 20, clasp),
    ),
  /** The patched robe of a monk, over one shoulder. */
  kasaya: (look, [cloth, seams, under]) =>
    crossed(look, under, shade(under, 0.14), '#FFFFFF') +
    solid(
      `M-150 770C-60 900 80 980 160 1010H${-look.build - 50}C${-look.build - 40} 890 ${-look.build * 0.8} 800 -150 770Z`,
      cloth,
      line(
        'M-330 860L-40 1010M-380 930L-200 1020M-240 790L10 1000M-190 840L-290 1010M-110 870L-190 1010M-280 800L-370 980',
        seams,
        8,
      ),
    ) +
    line('M-150 770C-60 900 80 980 160 1010', seams, 16) +
    ball(-96, 858, 24, seams),
  /** A monk's or servant's plain coat. */
  coat: (look, [cloth, trim]) => garments.robe(look, [cloth, trim, light(trim, 0.5)]) + patches(cloth),
  /** The apron of small boys, with bare arms. */
  dudou: (look, [cloth, trim]) =>
    neck(look.skin, { ...look, bare: true }) +
    line('M-120 840C-110 780 -90 740 -70 716M120 840C110 780 90 740 70 716', trim, 14) +
    solid('M-130 836C-60 856 60 856 130 836L236 940V1010H-236V940Z', cloth) +
    line('M-130 836C-60 856 60 856 130 836', trim, 14) +
    flowerMark(0, 930, 44, trim),
  /** An open vest over a bare chest, tied with a sash. */
  vest: (look, [cloth, trim, sash = trim]) =>
    neck(look.skin, { ...look, bare: true }) +
    line(
      'M0 830V960M-70 872C-46 892 -22 892 -4 880M70 872C46 892 22 892 4 880',
      skinShade(look.skin),
      6,
      'opacity=".7"',
    ) +
    pair(
      m =>
        solid(m('M92 742C150 762 206 786 250 806C262 880 262 950 256 1010H52C76 930 104 840 92 742Z'), cloth) +
        line(m('M92 742C104 840 76 930 52 1010'), trim, 18),
    ) +
    solid('M-256 968C-120 990 120 990 256 968V1010H-256Z', sash),
  // The upper edge falls from x -190, y 792 to y 920 on the far side, leaving that shoulder bare.
  // The trim repeats this curve, so change both together. The pin falls back to gold for null as
  // well as undefined.
  toga: (look, [cloth, trim, cord]) =>
    neck(look.skin, { ...look, bare: true }) +
    solid(
      `M-190 792C-100 850 90 930 ${look.build - 10} 920L${look.build + 50} 1010H${-look.build - 44}C${-look.build - 34} 900 ${-look.build} 830 -190 792Z`,
      cloth,
      line(
        'M-250 830C-170 920 -40 970 120 1010M-300 880C-230 950 -150 990 -80 1010M-216 806C-110 890 60 950 260 960',
        shade(cloth, 0.26),
        7,
      ),
    ) +
    line(`M-190 792C-100 850 90 930 ${look.build - 10} 920`, trim, 16) +
    ball(-196, 806, 26, cord ?? GOLD),
  // The neckline dips from y 800 at the pins to 875 in the middle. Its curve appears in both cloth
  // and trim and must match; the pins at 218 either side cover the trim's ends.
  chiton: (look, [cloth, trim, pin]) =>
    neck(look.skin, { ...look, bare: true }) +
    solid(
      `M-216 800C-130 900 130 900 216 800C${look.build} 830 ${look.build + 30} 900 ${look.build + 40} 1010H${-look.build - 40}C${-look.build - 30} 900 ${-look.build} 830 -216 800Z`,
      cloth,
      line(
        'M-200 850C-120 930 120 930 200 850M-230 900C-130 980 130 980 230 900M-120 960V1010M0 980V1010M120 960V1010',
        shade(cloth, 0.26),
        7,
      ),
    ) +
    line('M-216 800C-130 900 130 900 216 800', trim, 16) +
    pair((_, s) => ball(218 * s, 806, 24, pin ?? GOLD)),
  // Three slashes per sleeve step 40 outward and 34 down, following the shoulder: with build 330
  // they start at x 234, 274 and 314. The ruff is last so that its middle puff hides the seam's
  // start at y 790.
  doublet: (look, [cloth, trim, collar = '#FFFFFF']) =>
    neck(look.skin, look) +
    plain(look, [cloth]) +
    pair(m =>
      [0, 1, 2]
        .map(i =>
          solid(
            m(
              `M${look.build - 96 + i * 40} ${812 + i * 34}C${look.build - 76 + i * 40} ${870 + i * 30} ${look.build - 90 + i * 40} ${940 + i * 20} ${look.build - 116 + i * 40} 1010C${look.build - 140 + i * 40} ${940} ${look.build - 130 + i * 40} ${870 + i * 30} ${look.build - 96 + i * 40} ${812 + i * 34}Z`,
            ),
            trim,
            '',
            { by: 6 },
          ),
        )
        .join(''),
    ) +
    line('M0 790V1010', shade(cloth, 0.4), 7) +
    [850, 906, 962].map(y => stud(0, y, 13, GOLD)).join('') +
    ruff(collar),
  /** A low square neckline over a bodice. */
  gown: (look, [cloth, trim, panel]) =>
    neck(look.skin, { ...look, bare: true }) +
    solid(
      `M-206 796L-150 812L-132 900C-60 918 60 918 132 900L150 812L206 796C${look.build} 826 ${look.build + 30} 900 ${look.build + 40} 1010H${-look.build - 40}C${-look.build - 30} 900 ${-look.build} 826 -206 796Z`,
      cloth,
      folds(cloth, look.build) +
        fill('M-90 900H90L60 1010H-60Z', panel ?? light(cloth, 0.4)) +
        line('M-60 930L60 960M60 930L-60 960M-54 970L54 1000M54 970L-54 1000', trim, 6),
    ) +
    line('M-206 796L-150 812L-132 900C-60 918 60 918 132 900L150 812L206 796', trim, 14),
  // Frills, bib and collar share the apron's colour, while the bow takes the dress's colour to
  // stand out against them. It comes last because it covers the place where the collar halves
  // meet.
  pinafore: (look, [cloth, apron]) =>
    neck(look.skin, look) +
    plain(look, [cloth]) +
    pair(m =>
      solid(m('M150 772C220 770 270 800 286 850C250 862 190 850 150 830Z'), apron, '', { by: 8, depth: 0.16 }),
    ) +
    solid(
      'M-160 776L-112 772L-92 880H92L112 772L160 776L170 1010H-170Z',
      apron,
      line('M-92 892H92', shade(apron, 0.2), 6),
      { depth: 0.14 },
    ) +
    pair(m =>
      solid(m('M4 746C40 740 78 716 84 690C118 704 130 740 110 776C70 796 30 784 4 746Z'), apron, '', {
        by: 7,
        depth: 0.16,
      }),
    ) +
    bow(0, 772, 46, cloth),
  // An absent vest colour is derived from the cloth, so cloth must stay first in the list. The
  // buttons start below the tie's tip at y 880. At y 950 the lapels stand about 9.7 from the
  // middle, just clear of a button of radius 9.
  suit: (look, [cloth, tie, vest = shade(cloth, 0.3)]) =>
    neck(look.skin, look) +
    plain(look, [cloth]) +
    shirt('#FFFFFF') +
    fill('M-64 850L0 812L64 850V1010H-64Z', vest) +
    solid('M-16 768H16L26 830L0 880L-26 830Z', tie, '', { by: 6 }) +
    [900, 950].map(y => stud(0, y, 9, light(vest, 0.5))).join('') +
    lapels(shade(cloth, 0.1)) +
    collarTips(),
  // The lapels run to y 1000 here, so at the lower button they stand about 13 from the middle and
  // leave room for its radius of 11. The scarf is painted over them.
  cravat: (look, [cloth, scarf, vest]) =>
    neck(look.skin, look) +
    plain(look, [cloth]) +
    fill('M-92 740L-70 1010H70L92 740Z', vest) +
    [910, 962].map(y => stud(0, y, 11, GOLD)).join('') +
    lapels(shade(cloth, 0.1), 1000) +
    solid(
      'M-78 690C-40 720 40 720 78 690C90 730 76 770 50 782C64 820 40 870 0 884C-40 870 -64 820 -50 782C-76 770 -90 730 -78 690Z',
      scarf,
      line('M-50 782C-20 796 20 796 50 782M0 800C-10 820 -10 840 -4 866', shade(scarf, 0.26), 6),
    ),
  // The bow follows the collar tips so that its loops lie over them. The vest has no fallback,
  // unlike the suit's, so its colour must be given.
  bowtie: (look, [cloth, tie, vest]) =>
    neck(look.skin, look) +
    plain(look, [cloth]) +
    shirt('#FFFFFF') +
    fill('M-70 870L0 826L70 870V1010H-70Z', vest) +
    [910, 962].map(y => stud(0, y, 11, GOLD)).join('') +
    lapels(shade(cloth, 0.1)) +
    collarTips() +
    bow(0, 778, 76, tie),
  /** A coat with a short cape, in a woven check. */
  tweed: (look, [cloth, check, scarf]) => {
    // One path holds 15 upright and 4 level lines, 60 apart. It is built once and used for coat
    // and collar alike. It spans -420 to 420, which covers the coat's bottom edge at build + 64 up
    // to a build of 356.
    const checks =
      Array.from({ length: 15 }, (_, i) => `M${-420 + i * 60} 690V1010`).join('') +
      [770, 830, 890, 950].map(y => `M-420 ${y}H420`).join('')
    return (
      neck(look.skin, look) +
      solid(shoulders(look.build + 24), cloth, line(checks, check, 7, 'opacity=".55"')) +
      pair(m =>
        solid(m('M70 696C130 716 176 748 196 792L96 900L8 830Z'), cloth, line(m(checks), check, 7, 'opacity=".55"')),
      ) +
      solid(
        'M-82 692C-40 724 40 724 82 692C104 740 80 796 0 812C-80 796 -104 740 -82 692Z',
        scarf,
        line('M-66 736C-30 764 30 764 66 736', shade(scarf, 0.26), 6),
      ) +
      [880, 940].map(y => stud(10, y, 13, shade(check, 0.2))).join('')
    )
  },
  // The trim retraces the lower edge of the standing collar, so the two curves must change
  // together. That edge dips to about y 794, above the first button's top at 826.
  uniform: (look, [cloth, trim]) =>
    neck(look.skin, look) +
    plain(look, [cloth]) +
    solid('M-92 694C-50 724 50 724 92 694L100 774C50 800 -50 800 -100 774Z', cloth, '', { by: 8 }) +
    line('M-100 774C-50 800 50 800 100 774', trim, 8) +
    [840, 896, 952].map(y => stud(0, y, 14, trim)).join(''),
  // The hood's inner edge dips to about y 743 and leaves the throat open. The cords are painted
  // after the hood so that they hang over its lower edge.
  hoodie: (look, [cloth, cord]) =>
    neck(look.skin, look) +
    plain(look, [cloth]) +
    solid(
      'M-176 770C-190 700 -120 664 -76 690C-60 760 60 760 76 690C120 664 190 700 176 770C120 850 -120 850 -176 770Z',
      cloth,
      line('M-130 760C-80 812 80 812 130 760', shade(cloth, 0.3), 7),
    ) +
    pair((m, s) => line(m('M50 810V900'), cord, 10) + ball(50 * s, 908, 11, cord)),
  // The first colour is the bib and the second the shirt, although the shirt is painted first. A
  // strap 34 wide centred at x 110 reaches 127, just inside the bib's corner at 130, and the gold
  // button covers the join.
  overalls: (look, [cloth, shirtColour]) =>
    neck(look.skin, look) +
    plain(look, [shirtColour]) +
    pair(m =>
      solid(m('M70 702C110 730 140 740 150 770C110 800 60 790 20 760Z'), light(shirtColour, 0.25), '', { by: 7 }),
    ) +
    solid('M-130 886H130L160 1010H-160Z', cloth, line('M-60 930H60V1010M-60 930V1010', shade(cloth, 0.3), 6)) +
    pair((m, s) => line(m('M110 890C130 850 150 810 160 780'), cloth, 34) + ball(108 * s, 900, 16, GOLD)),
  leaves: (look, [cloth, leaf]) =>
    neck(look.skin, { ...look, bare: true }) +
    solid(
      `M-220 830C-100 900 100 900 220 830C${look.build} 850 ${look.build + 30} 920 ${look.build + 40} 1010H${-look.build - 40}C${-look.build - 30} 920 ${-look.build} 850 -220 830Z`,
      cloth,
    ) +
    Array.from({ length: 9 }, (_, i) => {
      // Dividing by 8 spreads nine leaves from end to end, with i 4 in the middle.
      const t = i / 8
      // Leaves stand 62 apart along a hanging curve: i 0 at -248, 790 and i 4 at 0, 864.
      const [x, y] = [Math.round(-248 + t * 496), Math.round(790 + Math.sin(t * Math.PI) * 74)]
      // A leaf is about 66 wide, slightly more than the spacing, so neighbours overlap;
      // alternating the two shades keeps them apart.
      return at2(
        x,
        y,
        solid(
          'M0 -30C44 -10 44 50 0 92C-44 50 -44 -10 0 -30Z',
          i % 2 ? leaf : shade(leaf, 0.14),
          line('M0 -10V70', shade(leaf, 0.34), 5),
        ),
      )
    }).join(''),
  // The inner collar is fixed to white, so the third colour is free for the pelt, which is painted
  // over the robe's collars.
  furs: (look, [cloth, trim, pelt]) => garments.robe(look, [cloth, trim, '#FFFFFF']) + fur(pelt),
  // The bands arch upward: the one for y 760 starts at 790 and rises to 745 in the middle. At 36
  // wide and 80 apart they leave 44 of cloth between them.
  stripes: (look, [cloth, band]) =>
    neck(look.skin, look) +
    solid(
      shoulders(look.build),
      cloth,
      [760, 840, 920, 1000]
        .map(y => line(`M-420 ${y + 30}C-200 ${y - 30} 200 ${y - 30} 420 ${y + 30}`, band, 36))
        .join(''),
    ),
}

/**
 * A single patch at x 170 to 262, on the side away from the lower end of the upper collar. Its
 * place is fixed and does not move with build.
 */
const patches = cloth =>
  solid('M170 900L250 888L262 966L180 980Z', light(cloth, 0.2), '', { by: 6 }) +
  line('M180 908L242 900M190 968L252 958', shade(cloth, 0.34), 5, 'stroke-dasharray="8 10"')
/**
 * One petal above the centre is turned in steps of 72 degrees about x, y. With r 44 a petal
 * reaches from about 2 to 46 units out, and the coral middle covers the gap between the inner
 * ends.
 */
const flowerMark = (x, y, r, colour) =>
  [0, 72, 144, 216, 288]
    .map(
      a =>
        `<ellipse cx="${x}" cy="${y - r * 0.55}" rx="${r * 0.36}" ry="${r * 0.5}" transform="rotate(${a} ${x} ${y})" fill="${colour}"/>`,
    )
    .join('') + ellipse(x, y, r * 0.24, r * 0.24, p.coral)

/** Things worn over the garment. */
const necklaces = {
  beads: () =>
    Array.from({ length: 15 }, (_, i) => {
      // Fifteen beads divided by 14 cover the full half turn, so both ends sit at the same height.
      const a = Math.PI * (i / 14)
      // From -150, 752 the string sinks to 0, 922 at i 7.
      return ball(Math.round(-Math.cos(a) * 150), Math.round(752 + Math.sin(a) * 170), 19, '#8A4B2E')
    }).join(''),
  skulls: () =>
    Array.from({ length: 9 }, (_, i) => {
      // Stops short of the half turn at both ends, so the outermost skulls hang a little below the
      // curve's centre line.
      const a = Math.PI * (0.04 + (i / 8) * 0.92)
      // The first skull lands at -189, 768 and the middle one at 0, 908; the face is then placed
      // relative to this point.
      const [x, y] = [Math.round(-Math.cos(a) * 190), Math.round(748 + Math.sin(a) * 160)]
      return (
        solid(round(x, y, 32, 32), '#FBF3E4', '', { by: 6 }) +
        ellipse(x - 10, y + 2, 8, 9, '#42304A') +
        ellipse(x + 12, y + 2, 8, 9, '#42304A') +
        line(`M${x - 7} ${y + 21}H${x + 9}`, '#42304A', 5)
      )
    }).join(''),
  // A dark ring 28 wide lies under a gold one 20 wide, shifted up and left, so that the shadow
  // shows along the lower right.
  ring: () =>
    line('M-118 724C-130 850 130 850 118 724', shade(GOLD), 28) +
    line('M-120 720C-132 844 128 844 116 720', GOLD, 20) +
    ball(0, 822, 16, '#E8554A'),
  locket: () =>
    line('M-118 724C-120 830 120 830 118 724', GOLD, 16) +
    solid(
      'M-56 826C-40 808 40 808 56 826C76 850 50 890 0 890C-50 890 -76 850 -56 826Z',
      GOLD,
      line('M-30 846H30M-22 864H22', shade(GOLD, 0.4), 6),
    ),
  // The red cord bridges the gap between the chain's lowest point, near y 804, and the stone
  // centred at 864.
  jade: () =>
    line('M-118 724C-120 830 120 830 118 724', GOLD, 16) +
    line('M0 806V830', '#E8554A', 10) +
    solid(round(0, 864, 38, 32), '#BDF0DA', ellipse(-8, 858, 13, 10, '#fff', 'opacity=".7"')) +
    line('M-12 900C-14 930 -10 950 -14 976M0 902V986M12 900C14 930 10 950 14 976', '#E8554A', 6),
  pearls: () =>
    Array.from({ length: 11 }, (_, i) => {
      const a = Math.PI * (0.06 + (i / 10) * 0.88)
      // A tighter curve than the beads, with its middle pearl at 0, 796.
      return ball(Math.round(-Math.cos(a) * 86), Math.round(736 + Math.sin(a) * 60), 13, '#FFF8F0')
    }).join(''),
  // The colour may be left out here; scarf and sash have no fallback and need one in their entry.
  choker: c => line('M-60 706C-30 728 30 728 60 706', c ?? '#3A2A3F', 20) + ball(0, 726, 13, GOLD),
  // The hanging end is a second piece painted after the wrap, so its top covers the wrap's lower
  // edge.
  scarf: c =>
    solid(
      'M-112 690C-60 746 60 746 112 690C150 730 140 800 80 814C30 828 -30 828 -80 814C-140 800 -150 730 -112 690Z',
      c,
      line('M-100 736C-50 780 50 780 100 736', shade(c, 0.3), 7),
    ) + solid('M50 800C90 840 100 920 80 990L20 970C40 920 40 860 20 812Z', c),
  sash: c => solid('M-300 800C-180 850 60 900 330 1000L280 1020C60 960 -160 910 -330 850Z', c),
  // Seven links descend to the right, 50 across and 14 down at a time. The outlines are 44 wide
  // and leave gaps of 6, which the stroke of 9 closes, so the links touch.
  chain: () =>
    [-160, -110, -60, -10, 40, 90, 140]
      .map((x, i) =>
        line(
          `M${x - 18} ${846 + i * 14}C${x - 18} ${826 + i * 14} ${x + 26} ${826 + i * 14} ${x + 26} ${846 + i * 14}C${x + 26} ${866 + i * 14} ${x - 18} ${866 + i * 14} ${x - 18} ${846 + i * 14}Z`,
          SILVER,
          9,
        ),
      )
      .join(''),
  stethoscope: () =>
    line('M-96 730C-110 820 -70 880 -30 900M96 730C100 800 80 860 40 890', '#4A5A70', 13) + ball(-20, 912, 26, SILVER),
  // The marks have fixed places and do not move with build.
  tattoo: () =>
    [
      [-302, 862, 40],
      [-338, 934, 32],
      [302, 862, 40],
      [338, 934, 32],
    ]
      .map(([x, y, r]) => flowerMark(x, y, r, '#3E7FA8'))
      .join(''),
}

/**
 * The name in look.garment must be a key of the table, otherwise the call throws.
 */
export const garment = look => garments[look.garment](look, look.cloth)
/**
 * Entries are pairs of kind and optional colour, and later ones are painted over earlier ones. An
 * empty list gives an empty string, but the list itself must exist.
 */
export const necklace = look => look.necklaces.map(([kind, colour]) => necklaces[kind](colour)).join('')
/**
 * Taken from the table, so a new garment appears here by itself, in order of declaration.
 */
export const garmentKinds = Object.keys(garments)
