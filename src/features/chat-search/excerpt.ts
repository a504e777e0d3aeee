import { graphemes } from '@/host/drawing'

interface ExcerptPiece {
  text: string
  isHit: boolean
}

/** So many characters before the first hit are shown with it. */
const LEAD = 12
/** More than two lines can hold. */
const LONGEST = 120

function cutAround(text: string, hit: number, length: number) {
  const before = graphemes(text.slice(0, hit))
  const lead = before.length > LEAD ? `…${before.slice(-LEAD).join('')}` : text.slice(0, hit)
  return lead + text.slice(hit, hit + Math.max(length, LONGEST))
}

/** The part of a text in which the keyword stands, cut where the keyword begins and ends. Letters match in any case. */
export function excerpt(text: string, keyword: string): ExcerptPiece[] {
  const escaped = keyword.replace(/[$()*+.?[\\\]^{|}]/g, '\\$&')
  const pattern = new RegExp(`(${escaped})`, 'gi')
  const hit = keyword ? text.search(pattern) : -1
  const shown = hit < 0 ? text.slice(0, LONGEST) : cutAround(text, hit, keyword.length)
  if (hit < 0) return [{ text: shown, isHit: false }]
  // A pattern with a group keeps the hits: every second piece is one.
  return shown.split(pattern).flatMap((piece, index) => (piece ? { text: piece, isHit: index % 2 === 1 } : []))
}
