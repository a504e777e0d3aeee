/** The app's own marks: its logo, the face of a role that is gone, the cloud of an update. */
import { lights, planet } from './details.mjs'
import { mascot, mascotDefs } from './mascot.mjs'
import { palette as p } from './palette.mjs'
import { linear, radial, sparkle, svg } from './svg.mjs'

/** The firefly looks over a cloud, its planet behind it. */
const logo = () =>
  svg(
    240,
    240,
    `<clipPath id="c"><rect width="240" height="240" rx="56"/></clipPath><g clip-path="url(#c)"><rect width="240" height="240" fill="url(#b)"/><circle cx="190" cy="40" r="120" fill="url(#g)"/>${planet(186, 58, 24, 'n', p.glow)}<g transform="translate(21 9) scale(.495)">${mascot({ eye: 'happy', mouth: 'open', headOnly: true })}</g><path d="M-10 250V206q0-26 28-26q10-26 40-20q14-16 40-8q28-16 50 6q30-6 40 20q34-4 62 26v50z" fill="#fff"/><path d="M-10 250V228q40-20 90-8q60-20 170 8v40z" fill="#FFE6DE"/></g><path d="${sparkle(44, 44, 15)}" fill="#fff"/>`,
    linear('b', 60, '#FFB58E', p.coral, '#C77FD0') +
      radial('g', ['#FFF0B8', 0.8], ['#FFF0B8', 0]) +
      linear('n', 60, '#FFE3A8', '#FFB060') +
      mascotDefs,
  )

/** Only the outline of the mascot's hood is left of a role that was deleted. */
const missingRole = (ground, figure) =>
  svg(
    192,
    192,
    `<rect width="192" height="192" fill="${ground}"/><g fill="${figure}"><path d="M96 44C132 44 154 66 154 93C154 121 130 136 96 136C62 136 38 121 38 93C38 66 60 44 96 44Z"/><path d="M32 192Q34 148 96 148Q158 148 160 192Z"/><circle cx="53" cy="29" r="10"/><circle cx="139" cy="29" r="10"/></g><path d="M76 51Q69 33 55 30M116 51Q123 33 137 30" fill="none" stroke="${figure}" stroke-width="5" stroke-linecap="round"/><path d="M70 96q8 8 16 0M106 96q8 8 16 0" fill="none" stroke="${ground}" stroke-width="6" stroke-linecap="round"/>`,
  )

/** The whole dialog of an update: a cloud above, paper below. */
const updateCloud = () =>
  svg(
    620,
    820,
    `<path d="M14 262C14 212 52 178 104 180C112 100 210 62 272 112C318 40 440 50 468 132C540 118 606 170 606 250V760Q606 800 566 800H54Q14 800 14 760Z" fill="url(#b)"/><path d="M134 170C146 136 178 116 212 120M316 116C342 90 382 84 412 102" fill="none" stroke="#fff" stroke-width="12" stroke-linecap="round"/><g opacity=".7" transform="translate(40 210)">${lights(530, 320, 9, 61, p.coralSoft)}</g>`,
    linear('b', 90, '#FFD9CE', '#FFF0EA', '#FFFFFF', '#FFFFFF'),
  )

export const pictures = {
  'common/login-logo.png': logo,
  'common/default_avatar.png': () => missingRole('#ECECF0', '#CDCED6'),
  'common/default_avatar_dark.png': () => missingRole('#37383C', '#5B5D65'),
  'common/update_cloud.png': updateCloud,
}
