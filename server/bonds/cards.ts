import type { BondCard } from '@/api/records/bond'

export const PAIR = 1
export const GROUP = 2

/** A card that seals a bond, as the table of items has it. */
export interface CardRow {
  bondQuality: string
  bondTitles: string
}

/** Where heads stand on the pictures, by their number: the left and upper edge in percent. */
const places: Record<number, [x: number, y: number][]> = {
  2: [
    [12, 11],
    [70, 72],
  ],
  4: [
    [12, 20],
    [72.6, 20],
    [16.5, 68.7],
    [68, 68.7],
  ],
}

/** The picture of a card with so many stars lies beside its first one: `lovers.webp`, `lovers-1.webp`, and on. */
export const faceImage = (imageUrl: string, stars: number) =>
  stars ? imageUrl.replace(/(?=\.\w+$)/, `-${stars}`) : imageUrl

export const titlesOf = ({ bondTitles }: Pick<CardRow, 'bondTitles'>) => bondTitles.split(' ').filter(Boolean)

/** What the app draws on a card beside its picture. */
export function cardLook(card: CardRow) {
  const titles = titlesOf(card)
  const bondTitleConfigs = titles.map((desc, index) => {
    const [titlePositionX, titlePositionY] = places[titles.length]?.[index] ?? []
    return { desc, titlePositionX, titlePositionY }
  })
  const [one, other] = bondTitleConfigs
  return {
    bondQuality: card.bondQuality as BondCard['bondQuality'],
    bondType: titles.length > 2 ? GROUP : PAIR,
    bondTitleConfigs,
    desc1: one?.desc ?? '',
    titlePositionX1: one?.titlePositionX,
    titlePositionY1: one?.titlePositionY,
    desc2: other?.desc ?? '',
    titlePositionX2: other?.titlePositionX,
    titlePositionY2: other?.titlePositionY,
  }
}
