/** Heads: their outline, eyes, brows, nose, mouth and beard. */
import { coversEars } from './hair.mjs'
import { clipped, ellipse, fill, flip, INK, light, line, mix, pair, shade, solid } from './shapes.mjs'

/** Half width at the temples, the corner of the jaw, half width and height of the chin, height of the eyes. */
const heads = {
  oval: { w: 168, jaw: [128, 536], chin: 56, y: 614, eyes: 446 },
  heart: { w: 170, jaw: [114, 540], chin: 34, y: 624, eyes: 446 },
  round: { w: 178, jaw: [152, 532], chin: 86, y: 606, eyes: 456 },
  child: { w: 184, jaw: [158, 530], chin: 84, y: 600, eyes: 466 },
  long: { w: 162, jaw: [132, 548], chin: 62, y: 638, eyes: 442 },
  square: { w: 172, jaw: [158, 548], chin: 98, y: 636, eyes: 440 },
  broad: { w: 184, jaw: [182, 538], chin: 128, y: 640, eyes: 444 },
  gaunt: { w: 160, jaw: [118, 548], chin: 64, y: 644, eyes: 442 },
}

/**
 * Mixed from the skin instead of being one fixed pink, so that the cheeks suit any skin colour.
 */
const blush = skin => mix(skin, '#F0527A', 0.42)
/**
 * The one shadow tone of the skin, shared by the edge of the face, the ears, the noses and several
 * marks, so a change here shows in all of them.
 */
export const skinShade = skin => mix(skin, '#A33E5E', 0.24)

/**
 * Builds a closed path around x = 0. The crown at y 190 and the temples at y 400 are the same for
 * every head; only the widths and the lower part vary. For oval the right side runs from 168 400
 * through the jaw at 128 536 to the chin at 0 614.
 */
export function outline({ w, jaw: [jx, jy], chin, y }) {
  // From the right temple to the jaw, then to the middle of the chin. The last control point lies
  // at the height of the chin itself, so a larger chin value makes a flatter, wider one: 34 for
  // heart, 128 for broad.
  const side = `C${w} 470 ${jx + (w - jx) * 0.5} ${jy - 34} ${jx} ${jy}C${jx - (w - jx) * 0.3 - 6} ${jy + (y - jy) * 0.62} ${chin} ${y} 0 ${y}`
  // The same two curves backwards with x negated, so the control points swap places too. For oval,
  // 148 502 and 110 584.36 on the right return as -110 584.36 and -148 502. A change to one side
  // must be made to the other, or the head turns lopsided.
  const back = `C${-chin} ${y} ${-jx + (w - jx) * 0.3 + 6} ${jy + (y - jy) * 0.62} ${-jx} ${jy}C${-jx - (w - jx) * 0.5} ${jy - 34} ${-w} 470 ${-w} 400`
  return `M${-w} 400C${-w} 268 ${-w * 0.62} 190 0 190C${w * 0.62} 190 ${w} 268 ${w} 400${side}${back}Z`
}

/**
 * Half width, height above and below the middle, how far the outer corner rises, thickness of the lashes, length of their wing,
 * and how much of the eye the iris fills.
 */
const eyeShapes = {
  round: { w: 37, up: 32, down: 27, rise: 4, lash: 9, wing: 9, iris: 1 },
  gentle: { w: 37, up: 25, down: 21, rise: 1, lash: 8, wing: 9, iris: 1 },
  almond: { w: 39, up: 23, down: 17, rise: 10, lash: 9, wing: 15, iris: 1.05 },
  fox: { w: 41, up: 18, down: 13, rise: 17, lash: 10, wing: 19, iris: 1.1 },
  calm: { w: 35, up: 18, down: 15, rise: 4, lash: 8, wing: 3, iris: 1.1 },
  keen: { w: 37, up: 15, down: 12, rise: 10, lash: 10, wing: 5, iris: 1.15 },
  phoenix: { w: 42, up: 9, down: 8, rise: 18, lash: 10, wing: 9, iris: 1.4 },
  fierce: { w: 38, up: 30, down: 24, rise: 7, lash: 11, wing: 3, iris: 0.62 },
  old: { w: 30, up: 12, down: 10, rise: -5, lash: 7, wing: 0, iris: 1.2 },
  sad: { w: 38, up: 24, down: 19, rise: -5, lash: 8, wing: 8, iris: 1 },
}

/** How much larger than life eyes are drawn, so that they still tell something in a list. */
const EYES = 1.14

/**
 * Draws around 0 0, the middle of the eye, with the outer corner at positive x before side is
 * applied. The lids, the lashes and the shadow are mirrored by side; the iris lies in the middle
 * and needs no mirroring.
 */
function openEye(side, shape, colour) {
  const { w, up, down, rise, lash, wing, iris } = shape
  // Takes x and y in turn and mirrors only the x values, which stand at even places: with side -1,
  // the pair 37 and -4 becomes "-37.0 -4.0". A call with an odd count would shift the pairs that
  // follow it in the path.
  const x = (...values) => values.map((v, i) => (i % 2 ? v : v * side).toFixed(1)).join(' ')
  // The upper lid without its starting point, so that both the white and the shadow below the lid
  // can use it. The control points lie at 1.3 times the wanted height because a curve rises only
  // about three quarters as far as they do: 0.75 × 1.3 is close to 1.
  const upper = x(-w * 0.5, -up * 1.3, w * 0.5, -up * 1.34 - rise * 0.5, w, -rise)
  const white = `M${x(-w, 5)}C${upper}C${x(w * 0.55, down * 1.3, -w * 0.5, down * 1.35, -w, 5)}Z`
  // A closed band instead of a stroke, so that it can swell over the lid and taper. The upper edge
  // runs past the corner by the wing, then the path turns back to the corner and follows the lid
  // home. With a wing of 0 it ends at the corner.
  const lashes = `M${x(-w - 3, 8)}C${x(-w * 0.6, -up * 1.34 - lash * 1.25, w * 0.5, -up * 1.4 - rise * 0.5 - lash * 1.3, w + wing, -rise - wing * 0.55)}C${x(w * 0.9, -rise * 0.9 - 2, w * 0.92, -rise * 0.9, w, -rise + 2)}C${x(w * 0.5, -up * 1.3 - rise * 0.5, -w * 0.5, -up * 1.25, -w - 3, 8)}Z`
  // Half the opening times 1.2 times iris, so with an iris of 1 the lids cut the iris at top and
  // bottom. At 0.62, as in fierce, it is smaller than the opening and white shows all around.
  const ry = (up + down) * 0.6 * iris
  // The second limit keeps white at the sides of a tall eye: for round, 35.4 × 0.86 would be 30.4,
  // but the width allows 24.4.
  const rx = Math.min(ry * 0.86, w * 0.66)
  // Moves the iris towards the taller lid, by half the distance to the middle of the opening:
  // -1.25 for round, which is upwards.
  const cy = (down - up) * 0.25
  // Painted from the dark rim inwards, then the pupil, then the shadow of the lid over all of
  // them. The pieces may reach past the eye, because they are cut to the white afterwards. The
  // shadow's lower edge is the lid's curve about 9 further down.
  const inside =
    ellipse(0, cy, rx, ry, shade(colour, 0.45)) +
    ellipse(0, cy + ry * 0.22, rx * 0.86, ry * 0.76, colour) +
    ellipse(0, cy + ry * 0.5, rx * 0.6, ry * 0.4, light(colour, 0.45)) +
    ellipse(0, cy, rx * 0.48, ry * 0.5, '#2B1D33') +
    fill(
      `M${x(-w - 9, 5)}C${upper}L${x(w, 9 - rise)}C${x(w * 0.5, 9 - up * 1.3, -w * 0.5, 9 - up * 1.25, -w, 12)}Z`,
      INK,
      'opacity=".2"',
    )
  // The two highlights come after the clipped part, so the lid's shadow does not dull them. Their
  // x is not multiplied by side: the large one sits on the left in both eyes, as if lit from one
  // place. The lashes go last and cover the upper edge of the white.
  return (
    fill(white, '#FFFDFB') +
    clipped(white, inside) +
    ellipse(
      (-rx * 0.38).toFixed(1),
      (cy - ry * 0.36).toFixed(1),
      (rx * 0.3).toFixed(1),
      (rx * 0.34).toFixed(1),
      '#fff',
    ) +
    ellipse(
      (rx * 0.36).toFixed(1),
      (cy + ry * 0.4).toFixed(1),
      (rx * 0.15).toFixed(1),
      (rx * 0.15).toFixed(1),
      '#fff',
      'opacity=".85"',
    ) +
    fill(lashes, INK)
  )
}

/**
 * These need only the side and no colour, since no iris shows. The curves are strokes around the
 * same middle as an open eye, so both kinds can be mixed in one face.
 */
const shutEyes = {
  happy: side => line(`M${-36 * side} 10C${-20 * side} -22 ${20 * side} -24 ${38 * side} 6`, INK, 10),
  // The short second stroke is a lash below the outer corner; side keeps it on the outside of both
  // eyes.
  shut: side =>
    line(`M${-36 * side} -2C${-18 * side} 18 ${20 * side} 18 ${40 * side} -6M${30 * side} 8L${40 * side} 16`, INK, 9),
}

/** One word for both eyes, or "left/right". */
function eyes(kinds, colour, y, size = EYES, spread = 84) {
  // "happy" alone serves both eyes, while "happy/fox" shuts the left one and opens the right. Left
  // is the left of the picture, at negative x.
  const [left, right = left] = kinds.split('/')
  // A shut kind is tried first, and anything else must be a key of eyeShapes, or openEye throws.
  // The scale stands after the shift, so a larger size lets an eye grow around its own middle and
  // leaves the distance between the two as it is.
  const eye = (kind, side) =>
    `<g transform="translate(${side * spread} ${y}) scale(${size})">${shutEyes[kind]?.(side) ?? openEye(side, eyeShapes[kind], colour)}</g>`
  return eye(left, -1) + eye(right, 1)
}

/** Paths of the right brow, from its inner end, around 0 at the height of the brows. */
const browShapes = {
  soft: 'M-38 6C-14 -12 16 -14 44 4C16 -6 -12 -2 -36 14Z',
  thin: 'M-36 2C-10 -14 20 -14 46 0C18 -8 -10 -7 -35 8Z',
  level: 'M-38 -4C-12 -12 18 -13 46 -2C40 4 -10 4 -37 10Z',
  strong: 'M-42 -2C-16 -16 20 -22 50 -10C46 0 -6 4 -40 16Z',
  bold: 'M-46 2C-20 -22 24 -34 58 -18C48 -4 2 2 -42 24Z',
  angry: 'M-44 16C-18 -2 18 -24 54 -26C44 -10 2 10 -38 32Z',
  worried: 'M-38 -16C-14 -16 18 -4 42 12C14 2 -12 -4 -38 -5Z',
  raised: 'M-38 -4C-14 -30 20 -30 46 -8C18 -20 -10 -18 -36 6Z',
  old: 'M-40 2C-16 -20 26 -20 56 6C66 18 66 34 58 44C54 26 34 10 -38 20Z',
}

/**
 * Noses are drawn at fixed heights in the coordinates of the head and do not follow its eyes,
 * which lie between 440 and 466. A new one has to fit every head.
 */
const noses = {
  small: skin => line('M-3 498C-1 504 7 505 11 500', skinShade(skin), 6),
  soft: skin => fill('M4 466C14 482 20 496 12 504C4 508 -4 506 -8 501C2 502 8 498 4 466Z', skinShade(skin)),
  straight: skin => fill('M6 448C16 478 26 498 16 510C6 514 -6 512 -12 505C0 506 10 500 6 448Z', skinShade(skin)),
  broad: skin =>
    fill('M8 452C18 476 38 496 26 512C12 520 -14 520 -26 511C-8 512 12 506 8 452Z', skinShade(skin)) +
    line('M-28 502C-34 508 -32 514 -27 516', skinShade(skin), 5),
  snout: skin =>
    solid('M-58 500C-58 462 58 462 58 500C58 536 -58 536 -58 500Z', mix(skin, '#F0808A', 0.4), '', { by: 7 }) +
    ellipse(-20, 500, 10, 14, mix(skin, '#7A2A3E', 0.7)) +
    ellipse(20, 500, 10, 14, mix(skin, '#7A2A3E', 0.7)),
  // Beak and animal ignore the skin that face passes in and bring their own colours.
  beak: () =>
    solid(
      'M-26 462C-10 446 10 446 26 462C34 500 16 540 0 556C-16 540 -34 500 -26 462Z',
      '#F2B03D',
      line('M0 470V540', '#C97B22', 5),
      { by: 7 },
    ),
  animal: () =>
    fill('M-17 486C-8 480 8 480 17 486C18 498 8 506 0 508C-8 506 -18 498 -17 486Z', INK) + line('M0 508V526', INK, 5),
  hooked: skin => fill('M4 440C22 464 34 498 18 520C10 518 0 514 -8 508C6 508 14 500 4 440Z', skinShade(skin)),
}

/**
 * An empty colour counts as none, and the lips are then mixed from the skin.
 */
const lips = (skin, colour) => colour || mix(skin, '#C23A52', 0.55)
/**
 * All mouths take the colour of the lips and keep to the middle of the face around y 550. Open
 * ones mix it with a dark tone for the inside.
 */
const mouths = {
  smile: c => line('M-30 546C-14 564 14 564 30 545', c, 7),
  slight: c => line('M-24 550C-8 559 12 558 25 547', c, 7),
  flat: c => line('M-24 553C-8 550 10 550 24 552', c, 7),
  smirk: c => line('M-26 553C-4 560 18 556 34 540', c, 7),
  frown: c => line('M-26 558C-10 546 12 546 27 558', c, 7),
  // The order matters here: the dark inside first, then the teeth and the tongue on top of it.
  laugh: c =>
    fill('M-40 536C-16 544 16 544 40 535C40 570 22 588 0 588C-22 588 -40 570 -40 536Z', mix(c, '#3A1028', 0.6)) +
    fill(
      'M-34 538C-14 545 14 545 34 538C34 546 32 550 30 553C10 557 -10 557 -30 553C-32 550 -34 546 -34 538Z',
      '#fff',
    ) +
    fill('M-22 578C-10 566 12 566 22 578C14 586 -14 586 -22 578Z', '#F58B92'),
  // The teeth follow the inside a few units within its edge, so the dark shows as a thin outline.
  // The three strokes on top divide them.
  grin: c =>
    fill('M-48 532C-20 546 20 546 48 531C44 562 24 574 0 574C-24 574 -44 562 -48 532Z', mix(c, '#3A1028', 0.5)) +
    fill('M-42 536C-18 547 18 547 42 535C38 558 20 567 0 567C-20 567 -38 558 -42 536Z', '#fff') +
    line('M-18 544V564M0 546V566M18 544V564', '#E4D9E2', 3),
  shout: c =>
    fill('M-30 536C-12 528 12 528 30 536C38 566 22 590 0 590C-22 590 -38 566 -30 536Z', mix(c, '#3A1028', 0.6)) +
    fill('M-25 538C-10 532 10 532 25 538C26 544 26 546 25 548C8 544 -8 544 -25 548Z', '#fff') +
    fill('M-19 580C-8 568 8 568 19 580C12 587 -12 587 -19 580Z', '#F58B92'),
  small: c => ellipse(1, 552, 10, 8, mix(c, '#3A1028', 0.4)),
  // The lower edge of the upper lip and the upper edge of the lower one are the same curve in
  // opposite directions, so no skin shows between them. Change both together; the darker line then
  // lies over the seam.
  lips: c =>
    fill('M-27 547C-16 541 -8 536 0 541C8 536 16 541 27 546C14 549 -12 550 -27 547Z', shade(c, 0.12)) +
    fill('M-27 547C-12 550 14 549 27 546C18 562 8 565 0 565C-8 565 -18 562 -27 547Z', c) +
    line('M-30 546C-14 550 14 550 30 545', shade(c, 0.5), 4) +
    ellipse(-4, 556, 9, 3, '#fff', 'opacity=".45"'),
  sulk: c =>
    fill('M-22 552C-14 544 -6 541 0 545C6 541 14 544 22 552C12 550 -12 550 -22 552Z', shade(c, 0.12)) +
    fill('M-22 552C-12 550 12 550 22 552C14 563 -14 563 -22 552Z', c) +
    line('M-25 555C-10 548 10 548 25 555', shade(c, 0.5), 4),
}

/** Beards lie between face and mouth, moustaches above the mouth; both get the head's own jaw. */
const beards = {
  // The outer edge follows the given jaw and chin and starts 8 outside the jaw, while the opening
  // around the mouth has fixed numbers. It is a faint fill, so the skin shows through.
  stubble: (c, { jaw: [jx, jy], y }) =>
    fill(
      `M${-jx - 8} ${jy - 36}C${-jx + 26} ${jy + 10} -76 572 -58 540C-40 520 40 520 58 540C76 572 ${jx - 26} ${jy + 10} ${jx + 8} ${jy - 36}C${jx} ${y - 16} 70 ${y} 0 ${y}C-70 ${y} ${-jx} ${y - 16} ${-jx - 8} ${jy - 36}Z`,
      c,
      'opacity=".15"',
    ),
  // The top is fixed at 576 and the tip hangs 72 below the chin: at 686 for oval, at 716 for
  // gaunt.
  goatee: (c, { y }) =>
    solid(
      `M-30 576C-14 566 14 566 30 576C34 ${y + 6} 14 ${y + 54} 0 ${y + 72}C-14 ${y + 54} -34 ${y + 6} -30 576Z`,
      c,
    ) + moustache(c),
  wisps: (c, { y }) =>
    solid(
      `M-16 586C-6 580 6 580 16 586C18 ${y + 20} 12 ${y + 90} 2 ${y + 130}C-8 ${y + 90} -18 ${y + 20} -16 586Z`,
      c,
    ) + pair(m => fill(m('M8 528C30 526 52 540 58 574C62 600 58 626 52 640C50 604 40 560 6 540Z'), c)),
  // Three points hang from the chin: the middle one 280 below it, the outer ones 210, with notches
  // at 160 between them. For oval the longest ends at 894, far below the head, so it needs room
  // there.
  long: (c, { jaw: [jx, jy], y }) =>
    solid(
      `M${-jx - 6} ${jy - 36}C${-jx + 26} ${jy + 12} -62 562 -36 526C-16 516 16 516 36 526C62 562 ${jx - 26} ${jy + 12} ${jx + 6} ${jy - 36}C${jx + 14} ${jy + 60} 108 ${y + 120} 70 ${y + 210}C50 ${y + 196} 44 ${y + 180} 40 ${y + 160}C32 ${y + 220} 14 ${y + 262} 0 ${y + 280}C-14 ${y + 262} -32 ${y + 220} -40 ${y + 160}C-44 ${y + 180} -50 ${y + 196} -70 ${y + 210}C-108 ${y + 120} ${-jx - 14} ${jy + 60} ${-jx - 6} ${jy - 36}Z`,
      c,
      line(
        `M-54 600C-50 ${y + 60} -46 ${y + 120} -40 ${y + 170}M0 610C4 ${y + 90} 2 ${y + 190} 0 ${y + 250}M54 600C50 ${y + 60} 46 ${y + 120} 40 ${y + 170}`,
        shade(c, 0.3),
        5,
      ),
    ) + moustache(c, 1.25),
  // Starts at the full width of the head at y 462 and swells about the jaw, so unlike the goatee
  // it depends on the temples as well as on jaw and chin.
  full: (c, { jaw: [jx, jy], y, w }) =>
    solid(
      `M${-w} 462C${-jx - 8} ${jy - 10} -80 556 -50 522C-20 510 20 510 50 522C80 556 ${jx + 8} ${jy - 10} ${w} 462C${w + 14} ${jy + 50} 110 ${y + 62} 0 ${y + 68}C-110 ${y + 62} ${-w - 14} ${jy + 50} ${-w} 462Z`,
      c,
    ) + moustache(c, 1.2),
  // Lists the curls of the left side and mirrors them. The middle one has x = 0, which counts as
  // false and is kept single, so five entries give nine curls. The fill afterwards closes the gaps
  // between them, and the moustache lies on top.
  curly: (c, { jaw: [jx, jy], y, w }) =>
    [
      [-w + 2, 478, 30],
      [-jx - 6, jy - 14, 40],
      [-jx + 24, jy + 40, 44],
      [-64, y - 4, 46],
      [0, y + 14, 50],
    ]
      .flatMap(([x, cy, r]) =>
        x
          ? [
              [x, cy, r],
              [-x, cy, r],
            ]
          : [[x, cy, r]],
      )
      .map(([x, cy, r]) => ball2(x, cy, r, c))
      .join('') +
    fill(
      `M${-jx} ${jy - 10}C-80 556 -50 530 -50 526C-20 514 20 514 50 526C50 530 80 556 ${jx} ${jy - 10}L80 ${y}H-80Z`,
      c,
    ) +
    moustache(c, 1.15),
  tiger: (c, { jaw: [jx, jy], w }) => {
    // Tips and notches of the left side, from the cheek down to the middle. Only the x of the
    // upper ones follows the head; the heights are fixed. The entry at x = 0 has to stay last,
    // because the mirroring relies on it.
    const spikes = [
      [-w - 34, 500],
      [-w - 2, 512],
      [-w - 30, 556],
      [-jx - 4, 562],
      [-jx - 26, 618],
      [-jx + 34, 606],
      [-96, 672],
      [-58, 640],
      [-34, 700],
      [0, 660],
    ]
    // The left points, then their mirror images in reverse order, so that the line runs on from
    // the chin up to the right cheek without crossing itself. slice drops the middle point, which
    // would otherwise come twice, and makes the copy that reverse may turn around: 10 points
    // become 19.
    const rim = [
      ...spikes,
      ...spikes
        .slice(0, -1)
        .reverse()
        .map(([x, cy]) => [-x, cy]),
    ]
    // The path goes along the spikes from left to right and returns above the mouth, which leaves
    // the middle of the face free.
    return (
      solid(
        `M${-w + 2} 446L${rim.map(point => point.join(' ')).join('L')}L${w - 2} 446C${jx + 2} ${jy - 6} 84 560 54 524C20 508 -20 508 -54 524C-84 560 ${-jx - 2} ${jy - 6} ${-w + 2} 446Z`,
        c,
      ) + moustache(c, 1.3)
    )
  },
  moustache: c => moustache(c, 1.1),
  walrus: c =>
    solid('M0 516C22 506 62 514 74 558C50 552 24 552 0 546C-24 552 -50 552 -74 558C-62 514 -22 506 0 516Z', c),
  twirl: c =>
    pair(m =>
      solid(m('M2 522C20 514 38 528 54 532C68 534 76 524 72 514C88 524 82 546 58 546C34 546 18 538 2 536Z'), c),
    ),
  thin: c => pair(m => fill(m('M5 527C24 524 42 534 52 546C36 540 18 538 4 536Z'), c)),
  // Strips at the temples that start just outside the head and end 34 inside its width, so they
  // move with w but not with the jaw.
  sideburns: (c, { w }) =>
    pair(m =>
      solid(m(`M${w + 2} 400C${w + 8} 450 ${w} 510 ${w - 34} 548C${w - 46} 520 ${w - 32} 480 ${w - 26} 410Z`), c),
    ),
}

/**
 * The upper disc is 6 smaller and moved up and left by about 6.4, so the darker rim shows at the
 * lower right and vanishes at the upper left. curly may use this constant from above, as it runs
 * only after the module has loaded.
 */
const ball2 = (x, y, r, c) => ellipse(x, y, r, r, shade(c)) + ellipse(x - 5, y - 4, r - 6, r - 6, c)

/**
 * Draws one half and its mirror image; the half starts at x = -2, so the two overlap and leave no
 * seam. Scaling alone would also move it down, so the shift keeps y 530 in place: with 1.2 it is
 * -106, and 530 × 1.2 - 106 is 530 again.
 */
function moustache(c, size = 1) {
  return pair(m =>
    fill(
      m('M-2 520C20 510 48 522 60 550C42 541 22 538 -2 538Z'),
      shade(c, 0.06),
      size === 1 ? '' : `transform="translate(0 ${530 - 530 * size}) scale(${size})"`,
    ),
  )
}

/**
 * These get the skin and the measures of the head, and lie on the face without being cut to it.
 * Eyes and brows are drawn later and cover what passes below them, such as the middle of the scar.
 */
const marks = {
  // The lines on the forehead are fixed, while those around the eyes move with the head: for oval
  // the folds below the eyes start at 480, for child at 500.
  wrinkles: (skin, { eyes: y }) =>
    line(`M-58 322C-24 314 24 314 58 322M-44 344C-18 338 18 338 44 344`, skinShade(skin), 4, 'opacity=".8"') +
    pair(m =>
      line(
        m(
          `M46 ${y + 34}C68 ${y + 46} 96 ${y + 46} 116 ${y + 32}M44 508C56 524 62 540 60 558M126 ${y - 6}L140 ${y - 16}M126 ${y + 6}L142 ${y + 6}`,
        ),
        skinShade(skin),
        4,
        'opacity=".8"',
      ),
    ),
  freckles: skin =>
    [
      [-100, 500],
      [-82, 510],
      [-64, 500],
      [64, 500],
      [82, 510],
      [100, 500],
    ]
      .map(([x, y]) => ellipse(x, y, 4, 4, skinShade(skin)))
      .join(''),
  mole: () => ellipse(36, 530, 4.5, 4.5, INK),
  flame: () =>
    solid('M0 296C18 316 26 332 18 350C14 364 -14 364 -18 350C-26 334 -6 326 0 296Z', '#E8412F') +
    fill('M0 328C8 338 10 346 6 353C2 358 -4 358 -7 353C-10 344 -2 340 0 328Z', '#FFD45C'),
  // Each petal is turned around its own centre, so its place and its angle can be changed
  // separately.
  petals: () =>
    [
      [0, 318, 0],
      [-15, 336, -52],
      [15, 336, 52],
    ]
      .map(
        ([x, y, a]) =>
          `<ellipse cx="${x}" cy="${y}" rx="7" ry="14" transform="rotate(${a} ${x} ${y})" fill="#E2405C"/>`,
      )
      .join(''),
  dot: () => ellipse(0, 336, 9, 11, '#D83A3A'),
  'third-eye': () =>
    fill('M0 296C20 316 20 346 0 368C-20 346 -20 316 0 296Z', '#FFF3C8') +
    ellipse(0, 332, 9, 14, '#D9822B') +
    ellipse(0, 332, 4, 8, '#2B1D33') +
    line('M0 292C24 314 24 348 0 372C-24 348 -24 314 0 292Z', '#B5562B', 5),
  scar: skin => line('M96 372L118 496M92 410L112 404M100 452L122 446', skinShade(skin), 6),
  soot: () =>
    ellipse(4, 494, 26, 9, '#6B5560', 'opacity=".45" transform="rotate(-12 4 494)"') +
    ellipse(112, 512, 18, 6, '#6B5560', 'opacity=".4" transform="rotate(-30 112 512)"'),
  whiskers: () => pair(m => line(m('M96 512L176 500M96 526L178 530'), '#fff', 5)),
  // Hangs from 34 below the middle of the right eye, so it moves with the eyes of the head.
  tear: (_, { eyes: y }) =>
    fill(`M96 ${y + 34}C112 ${y + 60} 108 ${y + 76} 96 ${y + 76}C84 ${y + 76} 80 ${y + 60} 96 ${y + 34}Z`, '#A9DDFF'),
}
/**
 * The lenses have fixed heights around 448 and do not follow the eyes of the head. The colour
 * comes from the mark itself, and face supplies a brown when it has none.
 */
const glasses = {
  'round-glasses': c =>
    pair(m => line(m('M36 448C36 404 136 404 136 448C136 494 36 494 36 448ZM136 436L168 424'), c, 8)) +
    line('M-36 442C-18 430 18 430 36 442', c, 8) +
    pair((_, s) => ellipse(86 * s, 448, 46, 38, '#fff', 'opacity=".16"')),
  'half-glasses': c =>
    pair(m => line(m('M38 470H134C132 508 42 508 38 470ZM134 470L166 436'), c, 7)) +
    line('M-38 472C-18 462 18 462 38 472', c, 7),
  // Covers only the right eye. The cord runs down to 720, below the chin of every head.
  monocle: c =>
    ellipse(86, 448, 52, 52, '#fff', 'opacity=".2"') +
    line('M34 448C34 380 138 380 138 448C138 516 34 516 34 448ZM126 488C150 560 150 640 138 720', c, 8),
}

/** What covers a part of the skin: it is kept within the outline of the head. */
const paints = {
  // The rectangle is far larger than the head, since the outline cuts it. The bare face is then
  // laid back on top twice, first in the shadow tone and then slightly smaller in the skin's own,
  // which leaves a soft edge against the fur.
  fur: (c, skin) =>
    fill('M-300 150H300V700H-300Z', c) +
    fill(
      'M0 344C-46 296 -136 306 -146 396C-152 470 -118 520 -96 570C-70 624 70 624 96 570C118 520 152 470 146 396C136 306 46 296 0 344Z',
      skinShade(skin),
    ) +
    fill(
      'M-6 346C-50 304 -134 314 -142 396C-148 468 -116 514 -96 562C-70 612 62 612 88 562C112 514 142 468 136 396C128 314 40 304 -6 346Z',
      skin,
    ),
  // Colours the side at positive x. The line repeats the wavy border of the fill in the other
  // direction, so both have to be changed together.
  half: c =>
    fill('M0 150H300V700H0C-14 640 14 600 -4 560C-20 520 16 480 0 440C-14 400 14 350 0 300C-12 250 10 200 0 150Z', c) +
    line(
      'M0 150C10 200 -12 250 0 300C14 350 -14 400 0 440C16 480 -20 520 -4 560C14 600 -14 640 0 700',
      shade(c, 0.4),
      6,
    ),
  stripes: c =>
    fill(
      'M-40 180L-20 250L0 190L20 250L40 180ZM-190 420L-110 440L-186 462ZM-190 490L-120 500L-176 526ZM190 420L110 440L186 462ZM190 490L120 500L176 526Z',
      c,
    ),
  war: c => fill('M-170 400L-40 440L-20 300L-100 180H-200ZM170 400L40 440L20 300L100 180H200Z', c, 'opacity=".5"'),
}

/**
 * Starts 14 inside the width of the head and is drawn before it, so the face covers the root and
 * no gap shows.
 */
const ear = (m, skin, y, w) =>
  solid(
    m(
      `M${w - 14} ${y - 30}C${w + 4} ${y - 52} ${w + 34} ${y - 40} ${w + 30} ${y - 2}C${w + 28} ${y + 30} ${w + 8} ${y + 46} ${w - 14} ${y + 34}Z`,
    ),
    skin,
  ) + line(m(`M${w + 2} ${y - 18}C${w + 18} ${y - 22} ${w + 18} ${y + 2} ${w + 6} ${y + 10}`), skinShade(skin), 5)

/**
 * Everything of a head but its hair. `under` is what casts a shadow on the forehead, such as the fringe.
 */
export function face(look, under = '') {
  const head = heads[look.face]
  // The beard takes the colour of the hair only when its own is undefined; an empty string would
  // be kept.
  const { skin, hairColour, beardColour = hairColour } = look
  const shape = outline(head)
  const lip = lips(skin, look.lips)
  // Brows are the hair with 0.3 of the ink mixed in, so they stand out from it. White hair keeps
  // white brows, but only when it is written exactly as here: "#fff" would be darkened.
  const brow = mix(hairColour, INK, hairColour === '#FFFFFF' ? 0 : 0.3)
  const browKind = browShapes[look.brows]
  // Brows keep a distance of 62 above the eyes, 384 for oval, also when the eyes are drawn larger
  // for a posed look.
  const browY = head.eyes - 62
  // Marks are pairs of a name and perhaps a colour. They all share one list, and each table picks
  // out its own by its keys, so a name that stood in two tables would be drawn twice. A name in
  // none of them is passed over.
  const named = table => look.marks.filter(([name]) => table[name])
  // The order is the depth, from the ears to the glasses. The head is filled in the shadow tone
  // and then in skin moved up and left, which leaves a shaded edge at the lower right. Fringe
  // shadow, blush and paints are cut to the outline. A mouth moves down by 6 on heads with low
  // eyes and by 9 with a beard, so by 15 with both. An unknown beard is left out, but an unknown
  // nose or mouth throws.
  return (
    (coversEars(look) || look.marks.some(([name]) => name === 'no-ears')
      ? ''
      : pair(m => ear(m, skin, head.eyes + 8, head.w))) +
    fill(shape, skinShade(skin)) +
    clipped(
      shape,
      fill(shape, skin, 'transform="translate(-12 -8)"') +
        (under && fill(under, skinShade(skin), 'transform="translate(8 20)" opacity=".75"')) +
        pair((_, s) =>
          ellipse(
            112 * s,
            head.eyes + 58,
            36,
            20,
            blush(skin),
            `opacity="${named({ rosy: true }).length ? 0.66 : look.beard || look.nose === 'straight' ? 0.16 : 0.34}"`,
          ),
        ) +
        named(paints)
          .map(([name, colour]) => paints[name](colour, skin))
          .join(''),
    ) +
    named(marks)
      .map(([name]) => marks[name](skin, head))
      .join('') +
    (beards[look.beard]?.(beardColour, head) ?? '') +
    noses[look.nose](skin) +
    `<g transform="translate(0 ${(head.eyes > 450 ? 6 : 0) + (look.beard ? 9 : 0)})">${mouths[look.mouth](lip)}</g>` +
    eyes(look.eyes, look.iris, head.eyes, look.isPosed ? 1.38 : EYES) +
    `<g transform="translate(84 ${browY})">${fill(browKind, brow)}</g><g transform="translate(-84 ${browY})">${fill(flip(browKind), brow)}</g>` +
    named(glasses)
      .map(([name, colour = '#5A4350']) => glasses[name](colour))
      .join('')
  )
}

/**
 * Hands out the shared entry itself, so a caller that changed it would change every later head of
 * that kind. An unknown face gives undefined.
 */
export const headOf = look => heads[look.face]
