import { MINUTE } from '@/base/durations'
import { sameId } from '@/base/ids'
import { toast } from '@/host/notices'
import { useUserStore } from '@/stores/user'
import { refreshBalances } from './balances'
import { openOrders, settleOpenOrders } from './engine/app-orders'
import { lateReceipts, replayApplePurchases } from './engine/apple-purchases'

/** In ms. What comes later than that is found at the next start, or when the user comes back to the app. */
const ASKED_FOR = 10 * MINUTE
const SOONEST = 2000

let nextQuestion: ReturnType<typeof setTimeout> | undefined

/** Nothing tells the app that late money has come: it asks, ever more seldom. */
function askAgain() {
  clearTimeout(nextQuestion)
  const age = Date.now() - Math.max(...[...openOrders(), ...lateReceipts()].map(({ savedAt }) => savedAt))
  if (age > ASKED_FOR) return
  nextQuestion = setTimeout(awaitLateMoney, Math.max(SOONEST, age / 2))
}

/** What was paid while the app, its network or the back end was away is credited now, or as soon as it comes. */
export async function creditEarlierPurchases(options?: Parameters<typeof replayApplePurchases>[0]) {
  if (!useUserStore().user.id) return
  const owners = [...(await replayApplePurchases(options)), ...(await settleOpenOrders())]
  askAgain()
  if (!owners.some(owner => sameId(owner, useUserStore().user.id))) return
  await refreshBalances()
  toast('之前的支付已到账')
}

/** Asks for it until it has come. Apple's store has told what it knows. */
export const awaitLateMoney = () => void creditEarlierPurchases({ asksStore: false })
