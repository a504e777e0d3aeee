import { DAY } from '@/base/durations'
import { GIFT_TYPE, ItemQuality, ItemType } from '@/base/enums'
import { textUpTo } from '../arguments'
import { cardLook } from '../bonds/cards'
import type { Database } from '../database'
import { Refusal, type Call } from '../handler'
import { countOf, pay } from '../payment/purse'
import { addToBag } from './bag'
import { decorationTypes, timeLeft } from './decorations'

export interface ItemRow {
  id: string
  type: number
  name: string
  imageUrl: string
  /** What the app draws when it is worn: a picture's address, or the name of a skin, a theme or an animation. */
  resource: string
  descr: string
  rarity: number
  /** How long it lasts once it is bound to a role. */
  days: number | null
  currencyType: number
  /** Nothing: it isn't sold. */
  currencyValue: number | null
  bondValue: number
  bondQuality: string
  bondTitles: string
  masterValue: number
}

/** What stands in the middle of an apprenticeship's card. */
export const apprenticeSign = ({ resource }: Pick<ItemRow, 'resource'>) => `/content/apprentices/${resource}-sign.png`

/** The colour of the box that something to wear is given in: that of its ribbon in the store, where it has one. */
const boxes: Record<number, string> = {
  [ItemQuality.UNCOMMON]: 'green',
  [ItemQuality.RARE]: 'blue',
  [ItemQuality.EPIC]: 'purple',
  [ItemQuality.LEGENDARY]: 'orange',
}
export const boxOf = ({ rarity }: Pick<ItemRow, 'rarity'>) => boxes[rarity] ?? ''

/** What is written to whoever gets something to wear. */
export const letterIn = (value: unknown) => textUpTo(200, value, '祝福语')

/** As store, bag and wardrobe show it. */
export const itemRecord = (item: ItemRow) => ({
  id: item.id,
  itemId: item.id,
  shopItemId: item.id,
  type: item.type,
  name: item.name,
  imageUrl: item.imageUrl,
  animationName: item.type === ItemType.HOME_WELCOME ? item.resource : '',
  resourceCall: item.resource,
  desc1: item.descr,
  desc2: '',
  remark: item.descr,
  rarity: item.rarity,
  price: item.currencyValue ?? 0,
  discountPrice: item.currencyValue ?? 0,
  currencyType: item.currencyType,
  countdown: item.days && decorationTypes.includes(item.type) ? timeLeft(item.days * DAY) : '',
  bondValue: item.bondValue,
  masterValue: item.masterValue,
  ...(item.type === ItemType.RELATIONSHIP_CARD && cardLook(item)),
  ...(item.type === ItemType.APPRENTICESHIP && { backgroundUrl: item.imageUrl, imageUrl: apprenticeSign(item) }),
})

export interface GiftRow {
  id: string
  giftName: string
  icon: string
  descr: string
  currencyType: number
  currencyValue: number
  friendship: number
}

/** A gift as it stands among items. */
export const giftRecord = (gift: GiftRow) => ({
  id: gift.id,
  itemId: gift.id,
  type: ItemType.GIFT,
  subType: GIFT_TYPE.GIFT_SHOP,
  name: gift.giftName,
  imageUrl: gift.icon,
  desc1: gift.descr,
  desc2: `送出后增加 ${gift.friendship} 星光值`,
  price: gift.currencyValue,
  discountPrice: gift.currencyValue,
  currencyType: gift.currencyType,
})

interface Good {
  id: string
  name: string
  currencyType: number
  price: number
}

/** At the price of today; gifts are sold like everything else. */
function goodOf(database: Database, id: string, type: number) {
  const good =
    type === ItemType.GIFT
      ? database.one<Good>('select *, giftName as name, currencyValue as price from gifts where id = ?', id)
      : database.one<Good>(
          'select *, currencyValue as price from items where id = ? and type = ? and currencyValue is not null',
          id,
          type,
        )
  if (!good) throw new Refusal('该商品已下架')
  return good
}

export function buyForBag(call: Call, id: string, type: number, wanted: unknown) {
  const { database, account } = call
  const count = countOf(wanted)
  const good = goodOf(database, id, type)
  database.transaction(() => {
    pay(call, good.price * count, good.currencyType, `购买${good.name}`)
    addToBag(database, account.id, good.id, count, '商城购买')
  })
}
