/** The chat home's entries, labels and prompts of a conversation, and what moves while one waits. */
import { lights, placeMascot } from './details.mjs'
import { mascotDefs } from './mascot.mjs'
import { palette as p } from './palette.mjs'
import { icon, lettering, linear, radial, sparkle, svg } from './svg.mjs'

/** A round mark in the place of an avatar. */
const entry = (name, from, to) =>
  svg(
    112,
    112,
    `<circle cx="56" cy="56" r="56" fill="url(#b)"/><path d="M18 42Q28 16 56 13" fill="none" stroke="#fff" stroke-opacity=".45" stroke-width="6" stroke-linecap="round"/>${icon(`ph:${name}-fill`, 26, 26, 60, '#FFFFFF')}<path d="${sparkle(88, 26, 10)}" fill="${p.glowSoft}"/>`,
    linear('b', 60, from, to),
  )

/** "Speaks as oneself", beside what is said out of character. */
function outOfCharacter(ground, ink) {
  return svg(
    80,
    28,
    `<rect width="80" height="28" rx="14" fill="${ground}"/><path d="${lettering('本人说', 40, 20.5, 18, { font: 'bold' })}" fill="${ink}"/>`,
  )
}

/** Behind the messages while a conversation shows only its one half. */
const artWord = (text, ink) =>
  svg(
    300,
    160,
    `<g fill="${ink}" opacity=".16"><path d="${lettering(text, 168, 122, 116)}" transform="rotate(-6 168 90)"/><path d="${sparkle(30, 52, 24)}"/><path d="${sparkle(56, 116, 12)}"/></g>`,
  )

/** Under the title of a plot line. */
const synopsis = ink =>
  svg(200, 24, `<path d="${lettering('SYNOPSIS', 100, 18.5, 17, { spacing: 7 })}" fill="${ink}"/>`)

/** The card of a match: its upper edge carries the title picture, its lower half the words about the other role. */
function matchCard(theme) {
  const light = theme === 'light'
  return svg(
    686,
    640,
    `<rect width="686" height="640" rx="48" fill="url(#b)"/><clipPath id="c"><rect width="686" height="640" rx="48"/></clipPath><g clip-path="url(#c)"><circle cx="600" cy="20" r="330" fill="url(#r)"/><circle cx="40" cy="60" r="300" fill="url(#l)"/>${lights(686, 620, 14, 41, light ? p.coralSoft : p.pink)}</g><rect x="3" y="3" width="680" height="634" rx="45" fill="none" stroke="#fff" stroke-opacity="${light ? 0.9 : 0.14}" stroke-width="4"/>`,
    linear('b', 90, ...(light ? ['#FFE3DA', '#FFF7F2', '#FFFFFF'] : ['#40345C', '#2D2840', '#26262C'])) +
      radial('r', [light ? '#FFE6B0' : p.violet, light ? 0.9 : 0.5], [light ? '#FFE6B0' : p.violet, 0]) +
      radial('l', [light ? '#FFC9E0' : p.pinkDeep, light ? 0.8 : 0.3], [light ? '#FFC9E0' : p.pinkDeep, 0]),
  )
}

function matchTitle(theme) {
  const light = theme === 'light'
  const letters = lettering('遇见同好', 270, 104, 76)
  return svg(
    460,
    160,
    `${placeMascot('hello', -2, 14, 136)}<path d="${letters}" transform="translate(0 4)" fill="${light ? p.coralDeep : '#5E3F82'}" stroke="${light ? p.coralDeep : '#5E3F82'}" stroke-width="15" stroke-linejoin="round"/><path d="${letters}" fill="#fff" stroke="#fff" stroke-width="9" stroke-linejoin="round"/><path d="${letters}" fill="url(#t)"/><path d="${sparkle(438, 36, 18)}" fill="${p.glow}"/>`,
    mascotDefs + linear('t', 90, ...(light ? ['#FFB36B', p.coral] : [p.pinkDeep, p.violet])),
  )
}

const invitation = (shine, ...colours) =>
  svg(
    686,
    260,
    `<rect width="686" height="260" rx="40" fill="url(#b)"/><clipPath id="c"><rect width="686" height="260" rx="40"/></clipPath><g clip-path="url(#c)"><circle cx="610" cy="20" r="150" fill="#fff" opacity="${shine}"/><g opacity=".22">${icon('ph:game-controller-fill', 500, 110, 190, p.violet)}</g>${lights(686, 250, 9, 43, p.lilac)}</g>`,
    linear('b', 30, ...colours),
  )

/** Waves of a voice, white for the dark box they show in; drawn at two pixels a unit. */
function voiceWaves(step, steps) {
  const bars = Array.from({ length: 15 }, (_, i) => {
    const swell = Math.sin((i / 14) * Math.PI)
    const height = 12 + swell * 88 * (0.35 + 0.65 * Math.abs(Math.sin((step / steps) * Math.PI * 2 + i * 0.9)))
    return `<rect x="${12 + i * 26}" y="${60 - height / 2}" width="12" height="${height}" rx="6" fill="#fff"/>`
  })
  return svg(400, 120, bars.join(''))
}

/** Eight dots in a ring, the brightest running round. */
function waiting(step) {
  const shades = ['#F57B66', '#F78F7D', '#F9A394', '#FAB5A9', '#FBC5BB', '#FCD3CB', '#FDDED8', '#FDE5E0']
  const dots = shades.map((colour, i) => {
    const a = ((step - i) / 8) * Math.PI * 2
    return `<circle cx="${60 + Math.cos(a) * 38}" cy="${60 + Math.sin(a) * 38}" r="${11 - i * 0.7}" fill="${colour}"/>`
  })
  return svg(120, 120, dots.reverse().join(''))
}

const frames = (count, draw) => () => Array.from({ length: count }, (_, i) => draw(i, count))

export const moving = {
  'chat/recording_waves.gif': { delay: 80, frames: frames(12, voiceWaves) },
  'common/loading.gif': { delay: 90, frames: frames(8, waiting) },
  'gif/loading.gif': { delay: 90, frames: frames(8, waiting) },
}

export const pictures = {
  'chat/home-shortcuts/new_friend_2x.png': () => entry('user-plus', '#FFB28F', p.coral),
  'chat/home-shortcuts/partner_square_2x.png': () => entry('handshake', '#D5BEFF', '#9B78E6'),
  'chat/home-shortcuts/interaction_message_2x.png': () => entry('chat-circle-dots', '#FFB9D6', '#EE6FA4'),
  'chat/home-shortcuts/system_message_2x.png': () => entry('bell-ringing', '#A8D8FF', '#5AA4F2'),
  'chat/artwords_skinon.png': () => artWord('皮上', p.coral),
  'chat/artwords_skinoff.png': () => artWord('皮下', p.violet),
  'chat/artwords_synopsis.png': () => synopsis('#E9C3B8'),
  'chat/artwords_synopsis_dark.png': () => synopsis('#6E6478'),
  'chat/activity_icon.png': () => entry('confetti', '#FFD694', '#F79A3E'),
  'chat/group_icon.png': () => entry('megaphone', '#A9E8D2', '#4DBE9F'),
  'chat/benren_shuo.png': () => outOfCharacter('#ECECEF', '#8C8A8D'),
  'chat/benren_shuo_dark.png': () => outOfCharacter('#454954', '#D5D7DD'),
  'chat/match/bg_match_modal.png': () => matchCard('light'),
  'chat/match/bg_match_modal_dark.png': () => matchCard('dark'),
  'chat/match/icon_matchtips.png': () => matchTitle('light'),
  'chat/match/icon_matchtips_dark.png': () => matchTitle('dark'),
  'yousay-iguess/nswc_invite_bg.png': () => invitation(0.4, '#FFF1EA', '#F3EAFF', '#E2D6FF'),
  'yousay-iguess/nswc_invite_bg_dark.png': () => invitation(0.06, '#3A2F3C', '#352F4C', '#40376A'),
}
