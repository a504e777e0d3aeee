import type { Database } from '../database'
import { recordId } from '../ids'

const FOR_TWO = 1
const FOR_ONESELF = 2

interface Content {
  /** As it was seeded: 'item angel', 'gift rose'. */
  item: string
  forFriend?: boolean
  blessings?: string
}

/** Name and words of each pack, the box it comes in, whom it is for, and what lies in it. */
const packs: Record<string, [name: string, descr: string, box: string, type: number, contents: Content[]]> = {
  'side-by-side': [
    '比翼礼盒',
    '一对翅膀，分你一只。',
    'purple',
    FOR_TWO,
    [{ item: 'item angel' }, { item: 'item angel', forFriend: true, blessings: '隔着屏幕，也算并肩。' }],
  ],
  'moon-festival': ['月圆礼盒', '月亮替你说话，记得抬头。', 'orange', FOR_ONESELF, [{ item: 'item MoonRabbit' }]],
  'new-year': [
    '岁岁平安',
    '一盒小心意，拆开就有。',
    'green',
    FOR_ONESELF,
    [{ item: 'gift osmanthus-cake' }, { item: 'gift tanghulu' }],
  ],
}

const packId = (key: string) => recordId(`festive pack ${key}`)

export function seedFestivePacks(database: Database) {
  for (const [position, [key, [name, descr, box, type, contents]]] of Object.entries(packs).entries()) {
    const imageUrl = `/static/appearance_gift/giftbox_${box}.png`
    database.insert('festivePacks', { id: packId(key), name, descr, type, imageUrl, position })
    for (const [place, { item, forFriend, blessings = '' }] of contents.entries()) {
      const content = { packId: packId(key), position: place, itemId: recordId(item) }
      database.insert('festivePackItems', { ...content, recipientType: forFriend ? 2 : 1, blessings })
    }
  }
}

/** Whoever lives here has one of each. */
export const firstFestivePacks = Object.keys(packs).map(packId)
