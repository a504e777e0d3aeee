import type { Gift, GivenGift } from '@/api/records/gift'
import type { Item } from '@/api/records/item'
import type { UserRole } from '@/api/records/role'
import { createPrompt, type Asker } from '@/core/prompts/prompt'
import type { RoleRef } from '@/messages/roles'
import type { SendContext } from '@/messaging/send/context'

// What pages do with gifts. Each opens above the page in front; `overlays.ts` names the views.

export type GiftTab = '礼物' | '背包' | '羁绊' | '红包'

/** Who gives, as gifts tell of a role. */
export type Giver = Pick<UserRole, 'id' | 'roleHeadIcon' | 'roleName' | 'pid'>

/** A member of a group. */
export type GiftReceiver = Pick<UserRole, 'id' | 'roleName' | 'pid' | 'userId'>

export interface GiftPanelOptions {
  /** A `GiveType`, and what it is about: goes to the back end as it is. */
  occasion: {
    giveType: number
    /** In groups the user chooses the receiver. */
    userRoleIdTo?: string
    postId?: string
    bondRelationId?: string
    masterDiscipleRelationType?: number
    masterDiscipleRelationId?: string
  }
  /** Who gives, else the current role. */
  meRole?: RoleRef
  /** The user may give as another of their roles. */
  enableRoleSwitch?: boolean
  /** In their order; "礼物" and "背包" unless told otherwise. */
  tabOptions?: GiftTab[]
  /** What the receiver gains, where that is not "星光值". */
  tipsText?: string
  /** The chat in which a message tells of the gift. */
  chat?: SendContext & { roleType?: number }
  /** In a chat between two roles, whose other tabs need both. */
  peer?: { role: RoleRef; userId: string }
  /** In a group. */
  group?: { id: string; receiver?: GiftReceiver; chooseReceiver(): Promise<GiftReceiver | undefined> }
}

/** A gift that has been given. */
export interface GiftPanelChoice {
  gift: Pick<Gift, 'id' | 'giftName' | 'icon' | 'descr' | 'qib' | 'friendship' | 'animationName'>
  giftCount: number
  /** 1: bought, 2: from the bag. */
  tabType: 1 | 2
  userRole: Giver
  /** In groups. */
  receiver?: GiftReceiver
  given: GivenGift
}

export const giftPanel = createPrompt<GiftPanelOptions, GiftPanelChoice>()
/**
 * Lets the user choose a gift and gives it: the panel asks for what is short, pays, and stays until the back end has
 * answered. Answers what was given, nothing when the user has thought better of it or went on to a bond or a red packet.
 */
export const openGiftPanel = (options: GiftPanelOptions, asker?: Asker) => giftPanel.raise(options, asker)

export interface ShownGift {
  gift: Partial<Gift>
  count: number
  /** The receiver's name, when the user has given it. */
  to?: string
  /** The user has received it. */
  isReceived?: boolean
}

export const giftDisplay = createPrompt<ShownGift>()
/** Plays a gift over the page. A new one takes the place of the last. */
export const showGift = (shown: ShownGift) => giftDisplay.raise(shown)

export const giftRanking = createPrompt<{ postId: string }, true>()
/** Who gave how much to a post. Answers true when the user wants to give too. */
export const openGiftRanking = async (postId: string) => (await giftRanking.raise({ postId })) ?? false

/** Something to wear, with the words that come along. */
export interface GiftLetter {
  item: Partial<Item>
  fromRole: RoleRef
  /** With its account when it is to be sent. */
  toRole: RoleRef & { userId?: string }
  /** To be read; else the user writes and sends it. */
  sent?: {
    blessings: string
    /** In seconds. */
    time: number
    isClaimed: boolean
  }
  /** What the letter begins with when it is written. */
  draft?: string
  /** It comes out of a festive pack that is for two, and isn't bought now. */
  packId?: string
}

export const giftLetter = createPrompt<GiftLetter, true>()
/** Answers true when the item is given and its letter on the way. */
export const openGiftLetter = async (letter: GiftLetter, asker?: Asker) =>
  (await giftLetter.raise(letter, asker)) ?? false
