import { graphemes } from '@/host/drawing'
import { splitText } from '@/messages/emoji'

/** A text and the place of its cursor. */
export interface Draft {
  text: string
  cursor: number
}

/** A text with what is selected of it; both ends are the same where only the cursor stands. */
export interface Selection {
  text: string
  start: number
  end: number
}

export function replaceSelection({ text, start, end }: Selection, piece: string): Draft {
  return { text: text.slice(0, start) + piece + text.slice(end), cursor: start + piece.length }
}

/** The letters behind the "@" that is being typed in front of the cursor; undefined where there is none. */
export const typedName = ({ text, cursor }: Draft) => /@([^\s@]*)$/.exec(text.slice(0, cursor))?.[1]

/** Puts a mention in place of the selection, and of the "@" and the letters of this name that were typed for it. */
export function insertMention({ text, start, end }: Selection, mention: string) {
  const typed = typedName({ text, cursor: start })
  const isForThis = typed !== undefined && mention.includes(typed)
  return replaceSelection({ text, start: isForThis ? start - typed.length - 1 : start, end }, mention)
}

/** The selection, widened to whole mentions and emoji codes: cut in two they would mean nothing. */
function wholeTokens({ text, start, end }: Selection): Selection {
  const whole = { text, start, end }
  let from = 0
  for (const { type, text: token } of splitText(text)) {
    const to = from + token.length
    if (type !== 'text' && from < end && to > start) {
      whole.start = Math.min(whole.start, from)
      whole.end = Math.max(whole.end, to)
    }
    from = to
  }
  return whole
}

/** What is left after the field has deleted something: a mention or an emoji that lost a part goes as a whole. */
export function afterDeletion(before: string, left: Draft): Draft {
  const deleted = { text: before, start: left.cursor, end: left.cursor + before.length - left.text.length }
  const isDeletion = deleted.end > deleted.start && replaceSelection(deleted, '').text === left.text
  return isDeletion ? replaceSelection(wholeTokens(deleted), '') : left
}

/** Deletes the selection, or what stands before the cursor: one character as readers count, or one token. */
export function deleteBackward({ text, start, end }: Selection): Draft {
  const last = start === end ? (graphemes(text.slice(0, start)).at(-1) ?? '') : ''
  return replaceSelection(wholeTokens({ text, start: start - last.length, end }), '')
}

/** The text after a composition. Some input methods lose what stood around the composed part; it is put back. */
export function afterComposition(before: Selection, result: Draft, composed: string): Draft {
  const head = before.text.slice(0, before.start)
  const tail = before.text.slice(before.end)
  const isWhole = result.text.startsWith(head) && result.text.slice(head.length).endsWith(tail)
  return isWhole ? result : replaceSelection(before, composed)
}
