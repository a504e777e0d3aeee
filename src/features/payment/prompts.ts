import type { PriceOfNow } from '@/api/request-once'
import type { Price } from '@/base/decide-payment'
import { createPrompt, type Asker } from '@/core/prompts/prompt'
import { pay } from '@/host/pay'
import { useUserStore } from '@/stores/user'

// The dialogs around paying, which any page shows. `overlays.ts` names their views.

export const mixedPayment = createPrompt<{ qibCost: number; starCost: number }, true>()
/** It costs something else by now than the user has been shown. */
export const changedPrice = createPrompt<{ before: Price; now: Price }, true>()
/** `isStarOnly`: 云栖币 could not have paid for it either. */
export const insufficientBalance = createPrompt<{ isStarOnly?: boolean }, true>()
/** Answers the 星钻 that were bought. */
export const rechargePanel = createPrompt<{ recommendAmount: number }, number>()
export const youthMode = createPrompt<object>()

export interface RealNameRequest {
  /** "change" replaces an identity that was verified before. */
  mode?: 'auth' | 'change'
  realName?: string
  idCard?: string
  /** "recharge": a payment waits for it. */
  scene?: string
}
export const realName = createPrompt<RealNameRequest, true>()

// What became of money is told on whichever page is in front when it is known.

export interface Tips {
  title?: string
  content: string
  confirmText?: string
}
export const tips = createPrompt<Tips>({ waits: true })
export const rechargeSuccess = createPrompt<{ amount: number }>({ waits: true })

/** Whether the user wants it at the price of now. Where only more 星钻 would go for it, the next try asks that. */
export const acceptsPrice = async (before: Price, now: PriceOfNow, asker: Asker) =>
  now.starCost !== undefined || Boolean(await changedPrice.raise({ before, now }, asker))

/** In teen mode nothing is bought: tells so, and answers true. */
export function isBlockedByYouthMode() {
  if (useUserStore().user.adolescentStatus !== 1) return false
  void youthMode.raise({})
  return true
}

export const ONLY_IN_APP = '网页版不能付款，请在云栖屿 App 中购买星钻'

/** Where no money is taken, nothing is chosen first: tells so, and answers true. */
export function isBlockedByBrowser() {
  if (pay.isOffered()) return false
  void tips.raise({ title: '这里不能付款', content: ONLY_IN_APP })
  return true
}

/** Offers 星钻 for money; with `recommendAmount` the tier that covers it is chosen. Answers how many were bought. */
export const openRecharge = async (recommendAmount = 0) =>
  isBlockedByYouthMode() || isBlockedByBrowser() ? 0 : ((await rechargePanel.raise({ recommendAmount })) ?? 0)
