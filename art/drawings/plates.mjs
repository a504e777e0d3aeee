/** Small plates behind a few words or digits. */
import { palette as p } from './palette.mjs'
import { icon, lettering, linear, sparkle, svg } from './svg.mjs'

/** A pill with a bright edge and a sparkle at its end; the app writes on it. */
const pill = (width, height, from, to) =>
  svg(
    width,
    height,
    `<rect x="1" y="1" width="${width - 2}" height="${height - 2}" rx="${height / 2 - 1}" fill="url(#b)" stroke="#fff" stroke-opacity=".55" stroke-width="1.500"/><path d="${sparkle(width - height * 0.5, height * 0.36, height * 0.2)}" fill="#fff" opacity=".85"/>`,
    linear('b', 0, from, to),
  )

/** The badge of a public number: a small "ID" in front, the rest is left for the digits. */
const numberBadge = (tint, from, to) =>
  svg(
    122,
    28,
    `<rect width="122" height="28" rx="14" fill="${tint}"/><path d="M14 0H42L35 28H14A14 14 0 0 1 14 0Z" fill="url(#b)"/><path d="${lettering('ID', 22, 20.5, 19, { font: 'number' })}" fill="#fff"/>`,
    linear('b', 0, from, to),
  )

/** The mark of a praised comment: a faint laurel around its name. */
const praised = () =>
  svg(
    160,
    160,
    `${icon('ph:medal-fill', 28, 2, 104, p.amber)}<path d="${lettering('神评', 80, 150, 42)}" fill="${p.amber}"/>`,
  )

const inReview = () =>
  svg(
    200,
    200,
    `${icon('ph:hourglass-medium-duotone', 52, 22, 96, '#FFFFFF')}<path d="${lettering('审核中', 100, 166, 36)}" fill="#fff"/>`,
  )

export const pictures = {
  'common/background-pid.png': () => numberBadge('#FFF1E2', '#FFB77A', p.coral),
  'dark_theme/common/background-pid.png': () => numberBadge('#4A3D49', p.pinkDeep, p.lilac),
  'role/oc_role.png': () => pill(132, 40, '#FFC9BC', p.coral),
  'role/oc_role-1.png': () => pill(132, 40, p.pink, p.pinkDeep),
  'role/derivative_role.png': () => pill(132, 40, p.lilac, p.violet),
  'star/bg_shenping.png': praised,
  'common/in-review.png': inReview,
}
