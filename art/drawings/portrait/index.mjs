/** Portraits of characters, each put together from the parts that its row in tables/portraits.tsv names. */
import { face, headOf } from './face.mjs'
import { garment, necklace } from './garments.mjs'
import { ground, groundDefs } from './grounds.mjs'
import { frontPath, hairBack, hairFront, hairLocks, hairTop } from './hair.mjs'
import { earring, headwearBack, headwearFront } from './headwear.mjs'
import { hand, wayOf } from './hand.mjs'
import { propsAround, propsBehind, propsHeld, propsInFront } from './props.mjs'
import { beginPortrait, shade } from './shapes.mjs'
import { turned } from './turned.mjs'

/** The width of a phone's screen in its own pixels. */
const WIDTH = 1170

/** How much larger the head is drawn than the body, and where its chin comes to lie. */
const HEAD = 1.2
const CHIN = 676

/** How high above the skull tall hair and hats reach, in the head's own units, where lower ones end at about 60. */
const TOPS = {
  loops: 6,
  cloud: 22,
  tall: 8,
  spike: 44,
  phoenix: 20,
  guanjin: 34,
  kerchief: 44,
  coronet: 22,
  'dragon-horns': 30,
  horns: 10,
  helmet: -10,
  pheasant: -110,
  'dark-crown': 18,
  crown: 30,
  'felt-hat': 22,
  'bone-crown': 10,
  'third-crown': 26,
  'fox-ears': 46,
  'cat-ears': 46,
  'rabbit-ears': 0,
  'hare-ears': 0,
  'top-hat': -110,
  'silk-hat': -66,
  bowler: 50,
  deerstalker: 50,
  constable: -10,
  'feather-hat': 10,
  beret: 40,
  'crested-helmet': -76,
  pilos: 10,
  snakes: -50,
  'leaf-crown': 40,
  'monk-crown': 90,
}

/** The whole figure is drawn smaller where its top would leave the picture. */
const zoomFor = ({ top, headwear }, y) => {
  const highest = Math.min(60, ...[top, ...headwear.map(([kind]) => kind)].map(kind => TOPS[kind] ?? 60))
  return Math.min(1, 978 / (1000 - y(highest)))
}

const words = text => text.split(' ').filter(Boolean)
/** "spear:#E5484D feather-fan" as lists of a kind and its colours. */
const parts = text => words(text).map(part => part.split(':'))

/** A row of the table as the drawing functions want it. */
export function readLook(row) {
  const [hairColour, beardColour] = row.hairColour.split(':')
  const [front, back = 'none', top = 'none', locks = 'none'] = words(row.hair)
  const [eyes, brows, nose, mouth, beard = ''] = words(row.features)
  const [cut, ...cloth] = row.garment.split(':')
  const [face, build = '330'] = row.face.split(':')
  const [skin, lips] = row.skin.split(':')
  return {
    name: row.name,
    planet: row.planet,
    face,
    build: Math.round(Number(build) * 1.12),
    skin,
    lips,
    iris: row.iris,
    hairColour,
    beardColour,
    front,
    back,
    top,
    locks,
    eyes,
    brows,
    nose,
    mouth,
    beard,
    marks: parts(row.marks),
    garment: cut,
    cloth,
    necklaces: parts(row.worn).filter(([kind]) => !kind.startsWith('earring-')),
    earring: parts(row.worn)
      .filter(([kind]) => kind.startsWith('earring-'))
      .map(([kind, colour]) => [kind.slice('earring-'.length), colour])[0],
    headwear: parts(row.headwear),
    props: parts(row.props),
    ground: row.ground,
    moods: words(row.moods),
  }
}

/** A shadow on the ground behind a figure, and soft light from the upper left. */
const lit = ground =>
  `<filter id="lit" x="-5%" y="-5%" width="110%" height="110%"><feGaussianBlur in="SourceAlpha" stdDeviation="16"/><feOffset dx="14" dy="12" result="under"/><feFlood flood-color="${shade(ground, 0.7)}" flood-opacity=".5"/><feComposite in2="under" operator="in" result="shadow"/><feGaussianBlur in="SourceAlpha" stdDeviation="12" result="soft"/><feSpecularLighting in="soft" surfaceScale="7" specularConstant=".42" specularExponent="60" lighting-color="#FFF3DC"><feDistantLight azimuth="225" elevation="40"/></feSpecularLighting><feComposite in2="SourceAlpha" operator="in" result="rim"/><feMerge><feMergeNode in="shadow"/><feMergeNode in="SourceGraphic"/><feMergeNode in="rim"/></feMerge></filter>`

/** A head with its hair and hat in units of its own: what lies behind the shoulders, and what lies before them. */
export const headDrawing = (look, head = headOf(look)) => [
  headwearBack(look) + hairBack(look),
  hairTop(look) +
    face(look, frontPath(look)) +
    hairFront(look) +
    hairLocks(look) +
    earring(look, head) +
    headwearFront(look),
]

/**
 * `onGround` is false for a figure that stands in another picture. One that `isPosed` stands half turned, a hand on its
 * thing, in a light of its own; the others face front, for small pictures with several of them.
 */
export function portrait(look, { width = WIDTH, onGround = true } = {}) {
  beginPortrait()
  const head = headOf(look)
  const size = HEAD * (look.face === 'child' ? 0.98 : 1)
  const shift = Math.round(CHIN - head.y * size)
  const turn = look.tilt ? ` rotate(${look.tilt} 0 ${head.y})` : ''
  const { isPosed } = look
  const way = wayOf(look)
  const onHead = drawing =>
    `<g transform="translate(0 ${shift}) scale(${size})${turn}">${isPosed ? turned(drawing, 46 * way, 215) : drawing}</g>`
  const onBody = drawing =>
    isPosed ? `<g transform="translate(0 24) skewY(${-3 * way})">${turned(drawing, 60 * way, 460)}</g>` : drawing
  const whole = zoomFor(look, y => shift + y * size)
  const zoom = (isPosed ? 1.08 * Math.max(0.92, whole) : whole).toFixed(3)
  const [behind, before] = headDrawing(look, head)
  const figure = [
    isPosed ? propsAround(look) : propsBehind(look),
    onHead(behind),
    onBody(garment(look) + necklace(look)),
    onHead(before),
    isPosed ? propsHeld(look) : '',
    propsInFront(look),
    isPosed ? hand(look) : '',
  ]
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${width}" viewBox="-500 0 1000 1000"><defs>${groundDefs(look.ground)}${isPosed ? lit(look.ground) : ''}</defs>${onGround ? ground(look) : ''}<g transform="translate(0 1000) scale(${zoom}) translate(0 -1000)"${isPosed ? ' filter="url(#lit)"' : ''}>${figure.join('')}</g>${look.air ?? ''}</svg>`
}
