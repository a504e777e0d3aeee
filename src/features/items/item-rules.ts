import type { Item } from '@/api/records/item'
import { ItemQuality, ItemQualityLabel, ItemType } from '@/base/enums'

/** The free 云栖币 of a day stand among the gifts, though they are none. */
export const DAILY_COINS = 'daily-qib'

export type Thing = Partial<Item> & {
  /** Of the daily 云栖币. */
  isClaimed?: boolean
  isClaiming?: boolean
}

const {
  GIFT,
  AVATAR_FRAME,
  CHAT_BUBBLE,
  RELATIONSHIP_CARD,
  APPRENTICESHIP,
  HOME_WELCOME,
  HOME_THEME,
  HOUSE_FURNITURE,
} = ItemType

const isOneOf =
  (...types: number[]) =>
  ({ type }: Thing) =>
    types.includes(Number(type))

/** What a role or its home is dressed in. */
export const isAppearance = isOneOf(AVATAR_FRAME, CHAT_BUBBLE, HOME_WELCOME, HOME_THEME)
/** What seals something between two roles. */
export const isCard = isOneOf(RELATIONSHIP_CARD, APPRENTICESHIP)
/** Its picture is a whole page. */
export const isOfHome = isOneOf(HOME_WELCOME, HOME_THEME)

export const isDailyCoins = ({ itemId }: Thing) => itemId === DAILY_COINS

/** What the ribbon of the better things says. */
export const qualityOf = ({ rarity = ItemQuality.COMMON, label }: Thing) =>
  rarity > ItemQuality.COMMON ? label || ItemQualityLabel[rarity] : undefined

/** What can be done with a thing in the bag: the grid offers the same as the thing's own dialog. */
export function bagAction({ type, num = 0, isCanUse, isActivity, propType }: Thing) {
  const kind = Number(type)
  if (num > 0) {
    if (kind === RELATIONSHIP_CARD) return 'give'
    if (kind === GIFT || kind === APPRENTICESHIP || (kind === HOUSE_FURNITURE && Number(propType) === 0))
      return undefined
    if (isCanUse) return kind === HOUSE_FURNITURE ? 'bind' : 'use'
  }
  return isActivity ? 'activity' : 'get'
}

/** What the wearer can do with a thing that hangs in the wardrobe, or might. */
export function wardrobeAction({ isUse, isCanUse, num = 0, isActivity }: Thing) {
  if (Number(isUse)) return 'worn'
  if (isCanUse) return 'use'
  if (num > 0) return 'bind'
  return isActivity ? 'activity' : 'get'
}

export const actionTexts = {
  give: '赠送',
  bind: '绑定',
  use: '使用',
  worn: '使用中',
  activity: '活动获取',
  get: '去获取',
}
