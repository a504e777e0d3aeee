export interface DictionaryEntry {
  key: string
  value: string
}

export interface MarkedPiece {
  type: 'text' | 'term' | 'direction'
  text: string
  /** Of a term. */
  entry?: DictionaryEntry
}

interface Stretch {
  start: number
  end: number
  entry: DictionaryEntry
}

/** Where terms stand. What an earlier entry has taken stays its own. */
function findTerms(text: string, dictionary: DictionaryEntry[]): Stretch[] {
  const found: Stretch[] = []
  const lowered = text.toLowerCase()
  // A few letters of other scripts grow when lowered: their places would be off.
  const searched = lowered.length === text.length ? lowered : text
  for (const entry of dictionary) {
    const key = entry.key.toLowerCase()
    if (!key) continue
    for (let start = searched.indexOf(key); start >= 0; start = searched.indexOf(key, start + key.length)) {
      const end = start + key.length
      if (found.every(other => end <= other.start || start >= other.end)) found.push({ start, end, entry })
    }
  }
  return found.sort((a, b) => a.start - b.start)
}

const DIRECTION = /【[^】\n]*】/g

/** A text cut into the community's terms, stage directions in 【】 and what lies between. */
export function markTerms(text: string, dictionary: DictionaryEntry[]): MarkedPiece[] {
  const directions = text.includes('【')
    ? Array.from(text.matchAll(DIRECTION), ({ 0: { length }, index }) => ({ start: index, end: index + length }))
    : []
  const terms = dictionary.length ? findTerms(text, dictionary) : []
  const pieces: MarkedPiece[] = []
  let end = 0
  const add = (until: number, type: MarkedPiece['type'], entry?: DictionaryEntry) => {
    if (until > end) pieces.push({ type, text: text.slice(end, until), entry })
    end = Math.max(end, until)
  }
  const stretches: (Partial<Stretch> & { start: number; end: number })[] = [...terms, ...directions]
  for (const stretch of stretches.sort((a, b) => a.start - b.start)) {
    if (stretch.start < end) continue // whichever begins first takes its whole stretch
    add(stretch.start, 'text')
    add(stretch.end, stretch.entry ? 'term' : 'direction', stretch.entry)
  }
  add(text.length, 'text')
  return pieces
}
