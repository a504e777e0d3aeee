import { graphemes } from '@/host/drawing'
import { splitText } from '@/messages/emoji'
import type { Palette } from './palette'

export interface PosterPicture {
  image: CanvasImageSource
  width: number
  height: number
}

/** All that the layout asks of the device. Lengths are in units: the poster is 750 of them wide. */
export interface PosterContext {
  width(text: string, size: number, isBold?: boolean): number
  /** Undefined while it has not been fetched, or can't be. */
  picture(address: string | undefined): PosterPicture | undefined
  /** The address of an emoji by its code. */
  emoji(code: string): string | undefined
  colours: Palette
}

export type Pen = CanvasRenderingContext2D

/** Something of a known size that can be drawn anywhere. */
export interface Box {
  width: number
  height: number
  paint(pen: Pen, x: number, y: number): void
}

export const fontOf = (size: number, isBold = false) =>
  `${isBold ? '600 ' : ''}${size}px -apple-system, BlinkMacSystemFont, 'PingFang SC', 'Microsoft YaHei', sans-serif`

type Corners = number | [number, number, number, number]

export function fillBox(pen: Pen, [x, y, width, height]: number[], radius: Corners, fill: string | CanvasGradient) {
  pen.fillStyle = fill
  pen.beginPath()
  pen.roundRect(x!, y!, width!, height!, radius)
  pen.fill()
}

/** A gradient from the upper left corner of an area to its lower right one. */
export function shade(pen: Pen, [x, y, width, height]: number[], colours: readonly string[]) {
  const gradient = pen.createLinearGradient(x!, y!, x! + width!, y! + height!)
  colours.forEach((colour, index) => gradient.addColorStop(index / (colours.length - 1), colour))
  return gradient
}

/** Fills the area without bending the picture: what is too much at its edges goes. */
export function paintPicture(
  pen: Pen,
  { image, ...size }: PosterPicture,
  [x, y, width, height]: [number, number, number, number],
  radius: Corners,
) {
  const scale = Math.max(width / size.width, height / size.height)
  const [seenWidth, seenHeight] = [width / scale, height / scale]
  pen.save()
  pen.beginPath()
  pen.roundRect(x, y, width, height, radius)
  pen.clip()
  const [left, top] = [(size.width - seenWidth) / 2, (size.height - seenHeight) / 2]
  pen.drawImage(image, left, top, seenWidth, seenHeight, x, y, width, height)
  pen.restore()
}

interface Look {
  size: number
  colour: string
  isBold?: boolean
  /** Of a line, as a multiple of the size. */
  leading?: number
  /** The last line ends in "…" when there are more. */
  lines?: number
  centred?: boolean
}

interface Token {
  text: string
  width: number
  picture?: PosterPicture
}

/** Words that are written in letters stay whole, addresses and the like do not. */
const LETTERS = /^[\w'’-]$/
const LONGEST_WORD = 16
/** They begin no line. */
const CLOSING = /^[!),.:;?}…、。〉》」』】〕！），．：；？～’”]$/

function wordsOf(text: string) {
  const words: string[] = []
  let isWord = false
  for (const character of graphemes(text)) {
    const continues = isWord && LETTERS.test(character)
    const closes = CLOSING.test(character) && words.at(-1)?.length === 1
    if (continues || closes) words[words.length - 1] += character
    else words.push(character)
    isWord = LETTERS.test(character)
  }
  return words.flatMap(word => (word.length > LONGEST_WORD ? graphemes(word) : word))
}

const EMOJI_SIZE = 1.3

function tokensOf(text: string, { size, isBold }: Look, { width, picture, emoji }: PosterContext): Token[] {
  return splitText(text).flatMap((piece): Token[] => {
    const shown = piece.type === 'emoji' ? picture(emoji(piece.text)) : undefined
    if (shown) return [{ text: piece.text, width: size * EMOJI_SIZE, picture: shown }]
    return wordsOf(piece.text).map(word => ({ text: word, width: width(word, size, isBold) }))
  })
}

const widthOf = (line: Token[]) => line.reduce((sum, token) => sum + token.width, 0)

function breakLines(text: string, limit: number, look: Look, context: PosterContext) {
  const lines: Token[][] = []
  for (const paragraph of text.split('\n')) {
    let line: Token[] = []
    let filled = 0
    lines.push(line)
    for (const token of tokensOf(paragraph, look, context)) {
      if (line.length && filled + token.width > limit) {
        lines.push((line = []))
        filled = 0
        if (token.text === ' ') continue
      }
      line.push(token)
      filled += token.width
    }
  }
  return lines
}

function shorten(line: Token[], limit: number, look: Look, context: PosterContext) {
  const end = { text: '…', width: context.width('…', look.size, look.isBold) }
  const kept = [...line]
  while (kept.length > 1 && widthOf(kept) + end.width > limit) kept.pop()
  return [...kept, end]
}

/** A text in lines of at most this width, with its emoji as pictures. */
export function textBox(text: string, limit: number, look: Look, context: PosterContext): Box {
  const { size, colour, isBold, leading = 1.5, lines: most = Infinity, centred } = look
  let lines = breakLines(text, limit, look, context)
  if (lines.length > most) lines = [...lines.slice(0, most - 1), shorten(lines[most - 1]!, limit, look, context)]
  const pitch = size * leading
  const width = Math.min(limit, Math.max(...lines.map(widthOf)))
  return {
    width,
    height: pitch * lines.length,
    paint(pen, x, y) {
      pen.font = fontOf(size, isBold)
      pen.fillStyle = colour
      pen.textBaseline = 'middle'
      for (const [index, line] of lines.entries()) {
        const middle = y + pitch * (index + 0.5)
        let left = x + (centred ? (width - widthOf(line)) / 2 : 0)
        let run = ''
        let start = left
        const write = () => run && pen.fillText(run, start, middle)
        for (const token of line) {
          if (token.picture) {
            write()
            run = ''
            const side = token.width * 0.92
            const offset = (token.width - side) / 2
            pen.drawImage(token.picture.image, left + offset, middle - side / 2, side, side)
          } else {
            if (!run) start = left
            run += token.text
          }
          left += token.width
        }
        write()
      }
    },
  }
}

/** Boxes below each other, with the same space between. */
export function column(boxes: Box[], gap = 0): Box {
  return {
    width: Math.max(0, ...boxes.map(({ width }) => width)),
    height: boxes.reduce((sum, { height }) => sum + height, 0) + gap * Math.max(0, boxes.length - 1),
    paint(pen, x, y) {
      for (const box of boxes) {
        box.paint(pen, x, y)
        y += box.height + gap
      }
    },
  }
}
