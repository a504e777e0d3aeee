/** The hand that holds a character's thing, with its sleeve. */
import { at, light, line, shade, solid } from './shapes.mjs'

/** Where each thing is held. */
const grips = {
  ...Object.fromEntries(
    ['snake-spear', 'halberd', 'guandao', 'trident', 'bident', 'crescent-staff'].map(kind => [kind, [212, 800]]),
  ),
  staff: [212, 800],
  spear: [212, 800],
  rake: [212, 800],
  'monk-staff': [212, 800],
  'feather-fan': [222, 950],
  'silk-fan': [206, 970],
  magnifier: [300, 930],
  teacup: [300, 900],
  lantern: [330, 720],
  book: [160, 970],
  watch: [300, 960],
}

/**
 * Takes the first prop that has an entry in grips, so props that are not held are skipped, and
 * with two held things the earlier one wins. The result is undefined when none is held.
 */
const gripOf = ({ props }) => props.map(([kind]) => grips[kind]).find(Boolean)

/** Who holds something turns to it; of the others some look the other way. */
export const wayOf = look => (gripOf(look) || look.props.length || look.name.length % 2 ? 1 : -1)

/**
 * Everything is drawn around the grip point as origin, with sleeve, trim, palm and then fingers,
 * so later parts lie over earlier ones. The fingers stand 22 apart and are 25 high, so neighbours
 * overlap by 3 and leave no gap.
 */
export function hand(look) {
  const { skin, cloth } = look
  const grip = gripOf(look)
  if (!grip) return ''
  const [x, y] = grip
  // The default for trim reads sleeve, so sleeve must come first in this pattern. It applies when
  // cloth lists one colour.
  const [sleeve, trim = light(sleeve, 0.4)] = cloth
  return at(
    x,
    y,
    solid(
      'M10 30C60 10 110 30 130 70L250 330H-30C-40 220 -30 110 10 30Z',
      sleeve,
      line('M60 90C70 160 60 230 40 300M110 110C140 180 150 240 150 300', shade(sleeve, 0.3), 7),
      { by: 12 },
    ) +
      line('M4 52C50 22 100 36 132 76', trim, 24) +
      solid('M-44 -22C-48 -48 -20 -56 6 -52C44 -50 78 -34 84 0C90 34 60 60 24 58C-14 58 -42 40 -44 -22Z', skin, '', {
        by: 7,
        depth: 0.2,
      }) +
      [-30, -8, 14, 36]
        .map((top, i) =>
          solid(
            `M-40 ${top - 12}C-60 ${top - 12} -60 ${top + 13} -40 ${top + 13}L${8 - i * 3} ${top + 13}C24 ${top + 12} 24 ${top - 12} ${8 - i * 3} ${top - 12}Z`,
            skin,
            '',
            { by: 4, depth: 0.26 },
          ),
        )
        .join(''),
  )
}
