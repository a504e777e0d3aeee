import { shallowReactive, type CSSProperties } from 'vue'
import { loadPicture } from '@/host/drawing'
import inks from './bubble-inks.json'

/** The colours of a worn bubble's words: the message, and a line below it. They are made with the pictures. */
const colours = inks as unknown as Record<string, [text: string, second: string]>

/** The pieces around the centre, clockwise from the upper left corner, with their places and sizes. */
const pieces: [number: number, place: string, size: string][] = [
  [1, '0 0', 'corner'],
  [3, '100% 0', 'corner'],
  [5, '100% 100%', 'corner'],
  [7, '0 100%', 'corner'],
  [2, '50% 0', 'flat'],
  [6, '50% 100%', 'flat'],
  [4, '100% 50%', 'upright'],
  [8, '0 50%', 'upright'],
]
/** Edges reach under the corners, further than any phone rounds: seams would show. */
const sizes: Record<string, string> = {
  corner: 'calc(var(--rpx) * 48) calc(var(--rpx) * 40)',
  flat: 'calc(100% - var(--rpx) * 88) calc(var(--rpx) * 40)',
  upright: 'calc(var(--rpx) * 48) calc(100% - var(--rpx) * 72)',
}

const styles = new Map<string, CSSProperties>()

const addressOf = (name: string, isOutOfCharacter: boolean, number: number) =>
  `/static/bubble/${name}/bubble_${isOutOfCharacter ? 'skinoff_' : ''}bg_${number}.png`

/** The bubbles whose pictures are all there. They are held, or the browser would fetch them anew for the next message. */
const complete = shallowReactive(new Map<string, unknown[]>())
const loading = new Map<string, Promise<void>>()

function load(name: string, isOutOfCharacter: boolean) {
  const key = name + isOutOfCharacter
  if (!complete.has(key) && !loading.has(key)) {
    const numbers = [0, ...pieces.map(([number]) => number)]
    const pictures = numbers.map(number => loadPicture(addressOf(name, isOutOfCharacter, number)))
    const done = Promise.all(pictures)
      .then(loaded => void complete.set(key, loaded))
      .catch(() => {}) // the next message that wears it tries again
      .finally(() => loading.delete(key))
    loading.set(key, done)
  }
  return loading.get(key)
}

/** False while pictures are missing: a bubble in pieces is worse than a plain one. */
export function isSkinComplete(name: string, isOutOfCharacter: boolean) {
  void load(name, isOutOfCharacter)
  return complete.has(name + isOutOfCharacter)
}

/** Loads the pictures of a bubble before its wearer speaks, for in and out of character. */
export async function fetchSkin(name: string) {
  if (!Object.hasOwn(colours, name)) return
  for (const isOutOfCharacter of [false, true]) await load(name, isOutOfCharacter)
}

function styleOf(name: string, isOutOfCharacter: boolean) {
  const [text, second] = colours[name]!
  const piece = (number: number) => `url(${addressOf(name, isOutOfCharacter, number)})`
  return {
    '--bubble-centre': piece(0),
    '--bubble-second': second,
    color: text,
    backgroundImage: pieces.map(([number]) => piece(number)).join(),
    backgroundPosition: pieces.map(([, place]) => place).join(),
    backgroundSize: pieces.map(([, , size]) => sizes[size]).join(),
  }
}

/** The look of a worn bubble, drawn from nine pictures; undefined for the usual one and for bubbles of newer apps. */
export function bubbleSkin(name: string, isOutOfCharacter: boolean): CSSProperties | undefined {
  if (!Object.hasOwn(colours, name)) return undefined
  const key = name + isOutOfCharacter
  if (!styles.has(key)) styles.set(key, styleOf(name, isOutOfCharacter))
  return styles.get(key)
}
