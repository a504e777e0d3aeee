import type { RoleFace } from './role'

export interface Gift {
  id: string
  type: number
  giftName: string
  icon: string
  descr: string
  /** Its worth in 云栖币. */
  qib: number
  /** A `CurrencyType`. */
  currencyType: number
  currencyValue: number
  friendship: number
  animationName: string
  usableGiftCount: number
  /** What is left: "3天", "12:34:56" on the last day, or "已过期". */
  expireDay: string
  bondValue: number
  masterValue: number
}

/** The answer to a gift, with the balances left. */
export interface GivenGift {
  giftLogId: string
  animationName: string
  icon: string
  usableQib?: number | null
  usableStar?: number | null
  /** Gifts of the batch that counted `critMultiple` times for a bond: their places from 1, joined by commas. */
  critGiftIndexes?: string
  critMultiple?: number
}

/** A row of the gift store's ledger. */
export interface GiftLog {
  descr: string
  createdAt: string
  giftName: string
  giftCount: number
}

interface Giver {
  userRoleIdA: string
  roleHeadIconA: string
  roleNameA: string
  pidA: string
}

/** A role that gave to another, in the order of what it gave. */
export interface Guardian extends Giver {
  id: string
  userRoleIdB: string
  costTotal: number
  messageBoard: string
}

export interface ReceivedGift extends Giver {
  icon: string
  giftName: string
  giftCount: number
  createdAt: string
}

export interface ReceivedGiftTotal {
  icon: string
  giftName: string
  totalGiftCount: number
}

/** An announcement to the whole app: a gift (type 0), a bond (1) or an apprenticeship (2). */
export interface MarqueeInfo {
  giftType?: number
  marqueeStyleType?: number
  /** Seconds. */
  stayTime?: number
  /** Pixels a second. */
  scrollSpeed?: number
  defaultCopy?: string
  defaultCopyList?: string[]
  icon?: string
  giftName?: string
  giftCount?: number
  fromRoleHead?: string
  fromRoleName?: string
  fromPid?: string
  toRoleHead?: string
  toRoleName?: string
  toPid?: string
  bondName?: string
  applicantRoleName?: string
  applicantPid?: string
  applicantHead?: string
  receiverRoleName?: string
  receiverPid?: string
  receiverHead?: string
  receiverList?: (Pick<RoleFace, 'roleName' | 'pid'> & { head: string })[]
}
