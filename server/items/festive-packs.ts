/*
 * Keeps the number of festive packs per account and describes what is in them. givePack raises the
 * count, takePack lowers it, and takeStock lists what is left, each pack with the contents that
 * contentsOf reads. The row in heldFestivePacks stays when its count reaches 0, so takeStock has
 * to filter by count, and a pack given later adds to the old row.
 */
import type { FestivePack, FestivePackItem } from '@/api/records/item'
import { ItemType } from '@/base/enums'
import { flag } from '../arguments'
import type { Database } from '../database'
import { boxOf } from './items'

/**
 * These are compared with different columns: FOR_TWO with the type of a pack, FOR_FRIEND with the
 * recipientType of one thing in it.
 */
export const FOR_TWO = 1
export const FOR_FRIEND = 2

/** What a pack holds, of `items` or `gifts`. */
interface PackContent {
  itemId: string
  /** An `ItemType`. */
  type: number
  rarity: number
  name: string
  imageUrl: string
  resource: string
  recipientType: number
  /** How long it lasts on a role. */
  days: number | null
  blessings: string
}

/**
 * An id that isn't among the items is read as a gift: name and picture come from `gifts`, the type
 * is ItemType.GIFT, the rarity 0 and the resource empty.
 */
export const contentsOf = (database: Database, packId: string) =>
  database.all<PackContent>(
    `select itemId, recipientType, days, blessings, ifnull(items.type, ${ItemType.GIFT}) as type,
       ifnull(rarity, 0) as rarity,
       ifnull(items.name, giftName) as name, ifnull(imageUrl, icon) as imageUrl, ifnull(resource, '') as resource
     from festivePackItems left join items on items.id = itemId left join gifts on gifts.id = itemId
     where packId = ? order by festivePackItems.position`,
    packId,
  )

/** The app tells apart only what it can show on a role. */
const kinds: Record<number, number> = { [ItemType.AVATAR_FRAME]: 1, [ItemType.CHAT_BUBBLE]: 2 }
const OTHER = 3

const contentRecord = (content: PackContent): Partial<FestivePackItem> => ({
  itemId: content.itemId,
  itemType: kinds[content.type] ?? OTHER,
  itemName: content.name,
  itemIcon: content.imageUrl,
  recipientType: content.recipientType,
  countdown: content.days ? `${content.days}天` : '',
  giveQuality: boxOf(content),
  blessings: content.blessings,
  resourceCall: content.type === ItemType.CHAT_BUBBLE ? content.resource : '',
})

/** What an account holds; from then on it is no longer new. */
export function takeStock(database: Database, userId: string) {
  const held = database.all(
    `select festivePacks.*, count, isNew from heldFestivePacks join festivePacks on id = packId
     where userId = ? and count > 0 order by position`,
    userId,
  )
  // Has to run after the select: `held` keeps the old mark, so this answer still says hasNew 1 and
  // the next one says 0.
  database.run('update heldFestivePacks set isNew = 0 where userId = ? and isNew', userId)
  return held.map(({ id, name, descr, type, imageUrl, count, isNew }): Partial<FestivePack> => ({
    id,
    packName: name,
    packDesc: descr,
    packType: type,
    discountImageUrl: imageUrl,
    num: count,
    hasNew: flag(isNew),
    items: contentsOf(database, id).map(contentRecord) as FestivePackItem[],
  }))
}

/**
 * With 1 held, giving 1 more makes 2 and marks the pack as new again, even if it had been seen.
 */
export const givePack = (database: Database, userId: string, packId: string, count = 1) =>
  database.run(
    `insert into heldFestivePacks (userId, packId, count) values (?, ?, ?)
     on conflict do update set count = count + excluded.count, isNew = 1`,
    userId,
    packId,
    count,
  )

/** False when the account has none left. */
export const takePack = (database: Database, userId: string, packId: string) =>
  database.run(
    'update heldFestivePacks set count = count - 1 where userId = ? and packId = ? and count > 0',
    userId,
    packId,
  ) > 0
