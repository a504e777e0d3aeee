import type { Database } from '../database'
import { recordId } from '../ids'
import { addToBag } from '../items/bag'
import { levels } from '../roles/levels'
import { claimed, claimOnce } from './rewards'

/** Cards for a bond or a master, by the level that brings them: an account gets each once, with its first role there. */
const cards: Record<number, string> = {
  5: 'acquaintance',
  10: 'classmates',
  15: 'study',
  20: 'partners',
  30: 'childhood',
  40: 'confidants',
  50: 'sworn',
  60: 'destined',
}

const cardOf = (database: Database, level: number) =>
  cards[level] &&
  database.one<{ id: string; name: string; imageUrl: string }>(
    'select id, name, imageUrl from items where id = ?',
    recordId(`item ${cards[level]}`),
  )

/** What comes with the levels that one of an account's roles has just reached; gives the last one of it. */
export function giveLevelGifts(database: Database, userId: string, from: number, to: number) {
  const had = claimed(database, userId)
  let last: { cardName: string; cardIcon: string } | undefined
  for (let level = from + 1; level <= to; level++) {
    const card = cardOf(database, level)
    const name = `level ${level}`
    if (!card || had.has(name)) continue
    claimOnce(database, userId, name)
    addToBag(database, userId, card.id, 1, `升到${level}级`)
    last = { cardName: card.name, cardIcon: card.imageUrl }
  }
  return last
}

/** The levels with all that they bring. */
export const levelTable = (database: Database) =>
  levels.map(({ description, ...level }) => {
    const card = cardOf(database, level.level)
    return { ...level, description: card ? `${description}，送「${card.name}」` : description }
  })
