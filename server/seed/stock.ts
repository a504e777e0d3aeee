/*
 * Brings the store's items and gifts in line with the lists in the code, inside one transaction.
 * `put` finds a row by an id made from its name, inserts it if it is missing and otherwise
 * overwrites its columns. Nothing is deleted: what leaves the lists stays in the database as it
 * was.
 */
import { ItemType } from '@/base/enums'
import type { Database, SqlValue } from '../database'
import { recordId } from '../ids'
import { picture } from './catalogue'
import { apprenticeCards, bondCards, gifts } from './goods'
import { bubbles, frames, homeThemes, homeWelcomes, outfits } from './outfits'

/** Everything for sale. At each start: worlds that are older than a thing, or its price, get it too. */
export function stockStore(database: Database) {
  function put(table: 'items' | 'gifts', name: string, record: Record<string, SqlValue>) {
    const id = recordId(name)
    if (!database.one(`select 1 from ${table} where id = ?`, id)) return database.insert(table, { id, ...record })
    // Overwriting `soldSince` would make an item marked as new look a day old again at each start.
    const { soldSince, ...rest } = record // it is new but once
    const changes = Object.keys(rest).map(column => `${column} = ?`)
    database.run(`update ${table} set ${changes.join(', ')} where id = ?`, ...Object.values(rest), id)
  }

  database.transaction(() => {
    for (const { key, item } of outfits(ItemType.AVATAR_FRAME, frames)) {
      const imageUrl = picture('frames', key)
      put('items', `item ${key}`, { imageUrl, resource: imageUrl, ...item })
    }
    // Frames, bubbles and both kinds of cards share the prefix `item`, so a key must not occur in
    // two of these lists, or the later one would overwrite the earlier. Themes and welcomes have
    // prefixes of their own.
    for (const { key, item } of outfits(ItemType.CHAT_BUBBLE, bubbles)) {
      put('items', `item ${key}`, { imageUrl: picture('bubbles', key), resource: key, ...item })
    }
    for (const { key, item } of outfits(ItemType.HOME_THEME, homeThemes)) {
      put('items', `item theme ${key}`, { imageUrl: picture('themes', key), resource: key, ...item })
    }
    for (const { key, item } of outfits(ItemType.HOME_WELCOME, homeWelcomes)) {
      put('items', `item welcome ${key}`, { imageUrl: picture('welcomes', key), resource: key, ...item })
    }
    for (const { key, ...card } of bondCards) {
      const looks = { type: ItemType.RELATIONSHIP_CARD, imageUrl: `/content/bonds/${key}.webp`, resource: key }
      put('items', `item ${key}`, { ...looks, ...card })
    }
    for (const { key, ...card } of apprenticeCards) {
      const looks = { type: ItemType.APPRENTICESHIP, imageUrl: `/content/apprentices/${key}.webp`, resource: key }
      put('items', `item ${key}`, { ...looks, ...card })
    }
    for (const [position, { key, ...gift }] of gifts.entries()) {
      // Posts and the season build their `giftId` from the same `gift` and key, so this name must
      // not change on its own.
      put('gifts', `gift ${key}`, { ...gift, icon: picture('gifts', key), position })
    }
  })
}
