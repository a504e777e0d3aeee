import { drawnWidth } from '@/host/drawing'
import { toPx } from '@/host/layout'
import { TextMeasureKey, useTextMeasureStore } from '@/stores/text-measure'

/** In rpx: the size of the texts that are estimated. */
const FONT_SIZE = 30

/** In px. */
export function baseCharWidth() {
  const { getCharWidth, setCharWidth } = useTextMeasureStore()
  const key = TextMeasureKey.BASE_CHAR_FS30
  if (!getCharWidth(key)) setCharWidth(key, drawnWidth('中', FONT_SIZE))
  return getCharWidth(key) || toPx(FONT_SIZE)
}

/** How wide other characters are, as a share of a Chinese one. */
const shares: [RegExp, number][] = [
  [/\d/, 0.6],
  [/[a-z]/i, 0.53],
  [/\s/, 0.25],
  [/[,.!?;:'"()[\]]/, 0.4],
]
const shareOf = (character: string) => shares.find(([kind]) => kind.test(character))?.[1] ?? 1

/** The width of a text's longest line, unbroken, in Chinese characters. */
export const widestLine = (text: string) =>
  Math.max(...text.split('\n').map(line => Array.from(line).reduce((sum, character) => sum + shareOf(character), 0)))

/** For the ellipsis and the word behind it, in Chinese characters. */
const TAIL = 7.3

/**
 * What stands on the first lines of a text, each of which has room for so many Chinese characters, when the last one must
 * also have room for a tail. All of it when nothing follows them.
 */
export function firstLines(text: string, lines: number, room: number) {
  let [line, used, shown] = [1, 0, '']
  for (const character of text) {
    const isFeed = character === '\n'
    const share = isFeed ? 0 : shareOf(character)
    if (isFeed || used + share > (line === lines ? room - TAIL : room)) {
      if (line === lines) return shown.trimEnd()
      line++
      used = 0
    }
    shown += character
    used += share
  }
  return text
}
