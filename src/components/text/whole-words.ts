import { h, type FunctionalComponent } from 'vue'

const words = new Intl.Segmenter('zh', { granularity: 'word' })
/** Brackets and quotes that belong to what follows them. */
const OPENS = /^[([{（【「『《〈“‘]$/

/** The pieces of a text that a line may end behind. */
export function linePieces(text: string) {
  const pieces: string[] = []
  let before = ''
  for (const { segment, isWordLike } of words.segment(text)) {
    // Names that no dictionary has fall apart into single characters: these stay together.
    const isOneName = /^\p{L}\p{L}$/u.test(before + segment)
    const isNext = OPENS.test(segment) || (isWordLike && !OPENS.test(before) && !isOneName)
    if (isNext || !pieces.length) pieces.push(segment)
    else pieces[pieces.length - 1] += segment
    before = segment
  }
  return pieces
}

/** A text for narrow places, such as dialogs: its lines end between words, which in Chinese nothing else tells. */
export const WholeWords: FunctionalComponent<{ text: string }> = ({ text }) =>
  h(
    'span',
    { style: 'word-break: keep-all; overflow-wrap: anywhere' },
    linePieces(text).flatMap(piece => [h('wbr'), piece]),
  )
WholeWords.props = ['text']
