import type { BondCard } from './bond'
import type { Flag } from './common'

/** What a card that seals a bond has beside other items; its `desc1` and `desc2` are titles. */
type BondLook = Pick<
  BondCard,
  'bondQuality' | 'bondTitleConfigs' | 'titlePositionX1' | 'titlePositionX2' | 'titlePositionY1' | 'titlePositionY2'
>

/** A prop or decoration in the shop, the bag or the wardrobe. */
export interface Item extends BondLook {
  id: string
  itemId: string
  /** The id in the shop's catalogue, as bag entries carry it. */
  shopItemId: string
  /** An `ItemType`. */
  type: number
  subType: number
  /** House furniture: 0 cannot be bound. */
  propType: number
  name: string
  imageUrl: string
  /** Of an apprenticeship's card, in whose middle `imageUrl` stands. */
  backgroundUrl?: string
  animationName: string
  animalName: string
  /** The skin of a chat bubble. */
  resourceCall: string
  desc1: string
  desc2: string
  remark: string
  /** An `ItemQuality`. */
  rarity: number
  label: string
  price: number
  /** What is charged, unless 0. */
  discountPrice: number
  /** A `CurrencyType`. */
  currencyType: number
  isActivity: Flag
  linkUrl: string
  canGive: Flag
  isUse: Flag
  isCanUse: Flag
  num: number
  hasNew: Flag
  expireDay: string
  deadlineTime: string
  countdown: string
  bondType: number
  bondValue: number
  masterValue: number
}

export interface ItemTypeTab {
  type: number
  typeName: string
}

/** An item that runs out. */
export interface ExpiringItem {
  shopItemId: string
  type: number
  name: string
  imageUrl: string
  usableItemNum: number
  itemPrice: number
}

export interface ItemGiving {
  id: string
  giveItemLogId: string
  roleName: string
  pid: string
  itemName: string
  num: number
  itemTime: string
  status: number
}

export interface ItemGivingDetail {
  itemType: number
  itemName: string
  itemIcon: string
  resourceCall: string
  blessings: string
  countdown: string
  fromRoleName: string
  fromHead: string
  toRoleName: string
  toHead: string
  itemTime: string
  /** 2: claimed. */
  status: number
}

/** Several items that are bought, and given away, as one. */
export interface FestivePack {
  /** Requests name it `packId`. */
  id: string
  packName: string
  packDesc: string
  /** 1: an item for a role of one's own and one for a friend's; 2: one for oneself. */
  packType: number
  discountImageUrl: string
  num: number
  hasNew: Flag
  items: FestivePackItem[]
}

export interface FestivePackItem {
  itemId: string
  /** 1 avatar frame, 2 chat bubble, 3 anything else. */
  itemType: number
  itemName: string
  itemIcon: string
  /** 1 the own role, 2 the friend's. */
  recipientType: number
  countdown: string
  giveQuality: string
  blessings: string
  /** The skin of a chat bubble. */
  resourceCall: string
}
