/** Planets, each a small world below the one thing that it is known by. */
import { landmarks } from './landmarks.mjs'
import { beginPortrait, clipped, ellipse, fill, light, line, mix, round, shade, solid } from './portrait/shapes.mjs'
import { svg } from './svg.mjs'
import { readTable } from './table.mjs'

/**
 * The globe spans x 50 to 142 and y 68 to 160. Grounds, ring and meadow are written in fixed
 * numbers that fit this circle, so a change here would not move them along.
 */
const [X, Y, R] = [96, 114, 46]
const globe = round(X, Y, R, R)

/** What the ground is like, kept within the globe. */
const grounds = {
  hills: c =>
    fill('M40 116C60 96 76 124 96 110S136 100 152 118V170H40Z', shade(c, 0.16)) +
    fill('M40 134C62 122 84 144 108 130S140 126 152 136V170H40Z', shade(c, 0.3)),
  sea: c =>
    [104, 120, 136]
      .map(y =>
        line(`M40 ${y}C52 ${y - 8} 62 ${y + 8} 74 ${y}S98 ${y + 8} 110 ${y}S134 ${y + 8} 150 ${y}`, light(c, 0.5), 4),
      )
      .join(''),
  lawn: c =>
    fill('M40 60H152V92C130 108 110 92 92 102C72 112 56 96 40 104Z', light(c, 0.34)) +
    [
      [70, 126],
      [104, 136],
      [122, 118],
    ]
      .map(([x, y]) => ellipse(x, y, 6, 4, shade(c, 0.2)))
      .join(''),
  craters: c =>
    [
      [74, 118, 12],
      [112, 130, 9],
      [118, 98, 7],
      [88, 146, 6],
    ]
      .map(
        ([x, y, r]) =>
          ellipse(x, y, r, r * 0.72, shade(c, 0.2)) + ellipse(x + 1, y + 1.5, r * 0.8, r * 0.52, shade(c, 0.1)),
      )
      .join(''),
  // A band sags by 9, three quarters of the 12 by which its control points lie lower. It is 10
  // thick, so 10 of the plain globe shows before the next.
  bands: c =>
    [92, 112, 132]
      .map((y, i) =>
        fill(
          `M40 ${y}C70 ${y + 12} 120 ${y + 12} 152 ${y}V${y + 10}C120 ${y + 22} 70 ${y + 22} 40 ${y + 10}Z`,
          i % 2 ? light(c, 0.4) : shade(c, 0.14),
        ),
      )
      .join(''),
  // Column and row are added before the parity test, since a row has six squares and i alone would
  // give upright stripes: i = 6 is column 0 of row 1 and stays empty, i = 7 is filled.
  checks: c =>
    Array.from({ length: 30 }, (_, i) =>
      ((i % 6) + Math.floor(i / 6)) % 2
        ? ''
        : `<path d="M${42 + (i % 6) * 18} ${58 + Math.floor(i / 6) * 20}h18v20h-18z" fill="${shade(c, 0.2)}"/>`,
    ).join(''),
  fog: c =>
    [98, 114, 130, 144]
      .map((y, i) => line(`M${i % 2 ? 60 : 44} ${y}H${i % 2 ? 146 : 118}`, light(c, 0.55), 6, 'opacity=".8"'))
      .join(''),
}

/**
 * Both halves meet at 28 142 and 166 112. The back one is left open between x 50 and 144, where
 * the globe lies over it.
 */
const ringHalf = (c, isFront) =>
  line(
    isFront ? 'M28 142C40 160 146 140 166 112' : 'M28 142C22 132 34 122 50 114M166 112C170 102 158 100 144 100',
    isFront ? c : mix(c, '#FFFFFF', 0.3),
    7,
  )

/** Grass, sand or cloud that the landmark stands in; it hides the foot. */
const meadow = c =>
  solid(
    'M42 104C40 88 56 84 66 88C74 80 88 84 94 90C102 82 116 80 124 88C136 82 152 90 150 104C140 120 124 112 114 120C104 112 92 124 80 116C66 122 50 116 42 104Z',
    c,
    line('M58 98L60 93M64 99L66 93M126 99L128 93M132 98L134 92M94 102L96 96', light(c, 0.5), 2.4),
    { by: 4 },
  )

/**
 * The order is the depth: far half of the ring, globe, landmark, meadow over its foot, near half
 * of the ring. The closing replace needs the viewBox exactly as svg writes it; on any difference
 * it would change nothing and raise no error.
 */
function planet({ colour, ground, ring, soil, landmark }) {
  beginPortrait()
  const drawing = svg(
    192,
    192,
    `<g filter="url(#lit)">${ring ? ringHalf(ring, false) : ''}${solid(globe, colour, grounds[ground](colour), { by: 8 })}${clipped(globe, ellipse(72, 128, 8, 16, '#FFFFFF', 'opacity=".3" transform="rotate(18 72 128)"'))}<g transform="translate(96 55.5) scale(.96)">${landmarks[landmark]()}</g><g transform="translate(0 8)">${meadow(soil)}</g>${ring ? ringHalf(ring, true) : ''}</g>`,
    '<filter id="lit" x="-5%" y="-5%" width="110%" height="110%"><feGaussianBlur in="SourceAlpha" stdDeviation="2.2"/><feSpecularLighting surfaceScale="2.4" specularConstant=".5" specularExponent="50" lighting-color="#FFF8E2"><feDistantLight azimuth="230" elevation="42"/></feSpecularLighting><feComposite in2="SourceAlpha" operator="in" result="rim"/><feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="rim"/></feMerge></filter>',
  )
  // Close up, since it mostly shows as a small icon.
  return drawing.replace('viewBox="0 0 192 192"', 'viewBox="18 4 156 158"')
}

/**
 * The table is read on import, but a planet is drawn only when its function is called. Of two rows
 * with one name, the later wins.
 */
export const content = Object.fromEntries(
  readTable('planets').map(row => [`planets/${row.name}.png`, () => planet(row)]),
)
