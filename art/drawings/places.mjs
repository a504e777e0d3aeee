/** Places that the operator's own web pages show over the whole screen, by day and by night. */
import { at, beginPortrait } from './portrait/shapes.mjs'
import { placeMascot } from './details.mjs'
import { mascotDefs } from './mascot.mjs'
import {
  bank,
  cloud,
  dusk,
  fireflies,
  glow,
  H,
  house,
  lightDefs,
  moon,
  night,
  rect,
  stars,
  tree,
  W,
} from './opening.mjs'
import { svg } from './svg.mjs'

const day = {
  wall: '#F6E6D8',
  panel: '#ECD3BF',
  floor: '#C99A77',
  board: '#B98A68',
  wood: '#8E5F45',
  darkWood: '#714936',
  sky: '#BFE0EE',
  far: '#8FBFB0',
  near: '#6DA594',
  star: 'none',
  sun: '#FFF3C9',
  glow: 0,
}
const evening = {
  wall: '#39344A',
  panel: '#302B40',
  floor: '#4D3D46',
  board: '#43343D',
  wood: '#5D4440',
  darkWood: '#453230',
  sky: '#1D2547',
  far: '#2C3A5E',
  near: '#222E4E',
  star: '#FFF',
  sun: '#F7EDC8',
  glow: 0.34,
}

/** A room whose owner is out; the cat is not. */
const room = c => () =>
  svg(
    W,
    H,
    `<rect width="${W}" height="${H}" fill="${c.wall}"/><g transform="scale(${W / 390}) translate(0 110)">
  <rect y="330" width="390" height="100" fill="${c.panel}"/>
  <path d="M0 330h390M65 330v100M130 330v100M195 330v100M260 330v100M325 330v100" stroke="${c.wall}" stroke-width="3"/>
  <rect y="430" width="390" height="320" fill="${c.floor}"/>
  <path d="M0 470h390M0 520h390M0 578h390M0 644h390M90 430v40M250 430v40M40 470v50M190 470v50M330 470v50M120 520v58M280 520v58M60 578v66M220 578v66M350 578v66M150 644v100M300 644v100" stroke="${c.board}" stroke-width="3"/>
  <g transform="translate(118 108)">
    <rect x="-10" y="-10" width="174" height="196" rx="88" fill="${c.wood}"/>
    <clipPath id="pane"><rect width="154" height="176" rx="77"/></clipPath>
    <g clip-path="url(#pane)">
      <rect width="154" height="176" fill="${c.sky}"/>
      <circle cx="106" cy="52" r="19" fill="${c.sun}"/>
      <g fill="${c.star}">
        <circle cx="40" cy="44" r="1.6"/>
        <circle cx="62" cy="26" r="1.2"/>
        <circle cx="30" cy="80" r="1.3"/>
        <circle cx="78" cy="74" r="1.7"/>
        <circle cx="128" cy="92" r="1.2"/>
      </g>
      <path d="M-8 138q38-48 76-14 34-40 94 10v60H-8z" fill="${c.far}"/>
      <path d="M-8 160q52-34 96-6 38-18 74 2v40H-8z" fill="${c.near}"/>
    </g>
    <path d="M77 0v176M0 92h154" stroke="${c.wood}" stroke-width="6"/>
    <rect x="-18" y="178" width="190" height="13" rx="4" fill="${c.darkWood}"/>
    <path d="M16 178v-22h24v22z" fill="#d9776a"/>
    <path d="M28 158c-16-8-15-26-9-33 3 10 8 14 9 22 0-16 4-27 14-30 1 16-4 32-14 41z" fill="#5f9c6d"/>
  </g>
  <linearGradient id="light" x2="0" y2="1">
    <stop stop-color="#FFD87E" stop-opacity="${c.glow}"/>
    <stop offset="1" stop-color="#FFD87E" stop-opacity="0"/>
  </linearGradient>
  <path d="M348 270 420 500H226l72-230z" fill="url(#light)"/>
  <path d="M323 262v190" stroke="${c.darkWood}" stroke-width="6"/>
  <ellipse cx="323" cy="454" rx="30" ry="8" fill="${c.darkWood}"/>
  <path d="M296 268q4-44 16-48h22q12 4 16 48z" fill="#f2b872"/>
  <path d="M296 268h54v6h-54z" fill="#d99a54"/>

  <g>
    <ellipse cx="182" cy="520" rx="160" ry="32" fill="#d9776a"/>
    <ellipse cx="182" cy="520" rx="132" ry="24" fill="none" stroke="#f4cdb8" stroke-width="4"/>
  </g>
  <path d="M152 498v24M268 498v24" stroke="${c.darkWood}" stroke-width="10" stroke-linecap="round"/>
  <path d="M150 330q60-26 120 0l6 150H144z" fill="#7b9fb5"/>
  <rect x="130" y="408" width="34" height="92" rx="17" fill="#6a8da3"/>
  <rect x="256" y="408" width="34" height="92" rx="17" fill="#6a8da3"/>
  <rect x="154" y="440" width="112" height="62" rx="14" fill="#8fb2c6"/>
  <g fill="#4b3f46">
    <path d="M176 440q-4-34 34-36 38-2 40 30 0 8-6 8h-62q-6 0-6-2z"/>
    <path d="M182 410l2-22 16 12q8-2 14 0l14-12 4 22q2 26-25 26t-25-26z"/>
    <path d="M246 436q26 2 22-22" fill="none" stroke="#4b3f46" stroke-width="9" stroke-linecap="round"/>
  </g>
  <path
    d="M192 414q5 5 10 0M212 414q5 5 10 0"
    fill="none"
    stroke="#f4dcc4"
    stroke-width="2.4"
    stroke-linecap="round"
   />
  <path d="M205 422h5l-2.5 3z" fill="#e8a1a1"/>
  <path d="M50 462h74M60 462v44M114 462v44" stroke="${c.darkWood}" stroke-width="8" stroke-linecap="round"/>
  <path d="M62 438h22v12q0 8-8 8h-6q-8 0-8-8z" fill="#fff5ea"/>
  <path d="M94 442h18v9q0 7-7 7h-4q-7 0-7-7z" fill="#f2b872"/>
  <path
    d="M70 430q-5-7 0-13t0-13M78 430q-5-7 0-13"
    fill="none"
    stroke="#fff5ea"
    stroke-width="2.6"
    stroke-linecap="round"
    opacity=".8"
   /></g>`,
  )

/** A village asleep on the clouds, and who watches over it. */
const dream = (sky, clouds) => () => {
  beginPortrait()
  return svg(
    W,
    H,
    `${rect(0, H, `url(#${sky.id})`)}${stars(900, 61)}${moon(548, 330, 92)}
    <g opacity=".7">${cloud(160, 520, 1, clouds[0])}${cloud(640, 640, 0.8, clouds[0])}</g>
    ${bank(900, 170, clouds[0], 29, { bottom: H })}
    ${tree(120, 960, 0.9)}${house(226, 968, 1.1, '#E0705F')}${tree(330, 952, 0.7)}${house(560, 960, 0.95, '#4F8F9C')}${tree(656, 968, 1)}
    ${bank(1020, 190, clouds[1], 33, { bottom: H })}
    ${glow(375, 1060, 300, 'warm', 0.5)}${placeMascot('sleepy', 225, 880, 300)}
    ${at(375, 1196, cloud(0, 0, 2.1, clouds[0]))}
    ${bank(1270, 210, clouds[2], 37, { bottom: H })}
    ${fireflies([
      [80, 800, 24],
      [664, 820, 28],
      [110, 1120, 26],
      [640, 1100, 22],
      [330, 700, 16],
    ])}`,
    sky.drawn + lightDefs + mascotDefs,
  )
}

const rosy = [
  ['#FFE6D0', '#EFB0BC', '#B886B8'],
  ['#FFDCC0', '#E29DB0', '#A87CB4'],
  ['#D9A0C8', '#9670B4', '#54448C'],
]
const blue = [
  ['#B9B2E6', '#7C80C6', '#5E69B4'],
  ['#A3A4DE', '#656DB6', '#46509A'],
  ['#7C80C6', '#4C56A2', '#27306C'],
]

export const content = {
  'places/house.webp': room(day),
  'places/house-dark.webp': room(evening),
  'places/dream.webp': dream({ id: 'sky', drawn: dusk }, rosy),
  'places/dream-dark.webp': dream({ id: 'night', drawn: night }, blue),
}
