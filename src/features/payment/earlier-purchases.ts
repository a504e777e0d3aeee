import { sameId } from '@/base/ids'
import { toast } from '@/host/notices'
import { useUserStore } from '@/stores/user'
import { refreshBalances } from './balances'
import { replayApplePurchases } from './engine/apple-purchases'

/** What was paid at Apple's store while the app, its network or the back end was away is credited now. */
export async function creditEarlierPurchases(options?: { always: boolean }) {
  if (!useUserStore().user.id) return
  const owners = await replayApplePurchases(options)
  if (!owners.some(owner => sameId(owner, useUserStore().user.id))) return
  await refreshBalances()
  toast('之前的支付已到账')
}
