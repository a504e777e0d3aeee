import { rpx } from '../layout'
import { canvas, toAddress } from './canvas'

const fonts = new Map<string, Promise<boolean>>()

async function addFont(family: string, source: string, characters: string) {
  // A rule in a style sheet, since captures take fonts only from there.
  const style = document.createElement('style')
  // Browsers remember by the text of a style sheet that its file did not come.
  const attempt = `/* ${performance.now()} */`
  const address = JSON.stringify(await toAddress(source))
  style.textContent = `${attempt} @font-face { font-family: ${JSON.stringify(family)}; src: url(${address}); unicode-range: ${characters} }`
  document.head.append(style)
  // An older rule of that name whose file once did not come stays without it.
  const faces = [...document.fonts].filter(face => face.family.replaceAll('"', '') === family)
  const loads = await Promise.allSettled(faces.map(face => face.load()))
  const isLoaded = loads.some(({ status }) => status === 'fulfilled')
  if (!isLoaded) style.remove()
  return isLoaded
}

/** Makes a font known to the whole app, for some characters. Answers when the attempt has ended; a failed one may be repeated. */
export function loadFont(family: string, source: string, characters = 'U+0-10FFFF') {
  const attempt = fonts.get(family) ?? addFont(family, source, characters).catch(() => false)
  fonts.set(family, attempt)
  void attempt.then(loaded => loaded || fonts.delete(family))
  return attempt
}

/** Fetches a font of the stylesheets before a text uses it. Never fails. */
export const fetchFont = (family: string) => document.fonts.load(`16px ${JSON.stringify(family)}`).catch(() => [])

let ruler: CanvasRenderingContext2D | undefined

/** In px; `font` as in style sheets: "bold 14px sans-serif". */
export function textWidth(text: string, font: string) {
  ruler ??= canvas(document.createElement('canvas'), 1, 1)
  ruler.font = font
  return ruler.measureText(text).width
}

/** In px, as pages draw it at a size in rpx: some phones enlarge all texts. */
export function drawnWidth(text: string, size: number) {
  const sample = document.createElement('span')
  sample.style.cssText = `position: absolute; visibility: hidden; white-space: nowrap; font-size: ${rpx(size)}`
  sample.textContent = text
  document.body.append(sample)
  const { width } = sample.getBoundingClientRect()
  sample.remove()
  return width
}

export const segmenter = new Intl.Segmenter('zh', { granularity: 'grapheme' })

/** The characters as people count them: an emoji of several code points is one. */
export const graphemes = (text: string) => Array.from(segmenter.segment(text), part => part.segment)
