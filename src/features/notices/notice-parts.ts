import { readExtra } from '@/base/read-extra'

/** The place of the bracket that closes the first one, or -1. */
function closing(text: string, start: number) {
  let depth = 0
  for (let place = start; place < text.length; place++) {
    if (text[place] === '[') depth++
    if (text[place] === ']' && --depth === 0) return place
  }
  return -1
}

/** A system notice as paragraphs: what stands in brackets is one of its own. Structured ones tell their `descr`. */
export function noticeParts(text: string) {
  const { type, descr } = readExtra(text) as { type?: unknown; descr?: string }
  if (type) return [descr || text]
  const square = text.indexOf('[')
  const end = square < 0 ? -1 : closing(text, square)
  const [from, to] = end > 0 ? [square, end] : [text.indexOf('('), text.lastIndexOf(')')]
  return from >= 0 && to > from ? [text.slice(0, from), text.slice(from + 1, to), text.slice(to + 1)] : [text]
}
