import { canvas, toAddress } from './canvas'

const fonts = new Map<string, Promise<boolean>>()

async function addFont(family: string, source: string) {
  // A rule in a style sheet, since captures take fonts only from there.
  const style = document.createElement('style')
  style.textContent = `@font-face { font-family: ${JSON.stringify(family)}; src: url(${JSON.stringify(await toAddress(source))}) }`
  document.head.append(style)
  try {
    return (await document.fonts.load(`16px ${JSON.stringify(family)}`)).length > 0
  } catch {
    style.remove()
    return false
  }
}

/** Makes a font known to the whole app. Answers when the attempt has ended; a failed one may be repeated. */
export function loadFont(family: string, source: string) {
  const attempt = fonts.get(family) ?? addFont(family, source).catch(() => false)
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

const segmenter = new Intl.Segmenter('zh', { granularity: 'grapheme' })

/** The characters as people count them: an emoji of several code points is one. */
export const graphemes = (text: string) => Array.from(segmenter.segment(text), part => part.segment)
