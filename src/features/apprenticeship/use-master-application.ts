import { userApi } from '@/api'
import { openApprenticeShop } from '@/features/apprentice-shop/prompts'
import { openMasterApplication, type Asked } from '@/core/open-application'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'
import { useShieldStatus } from '@/messaging/send/shield-status'
import { useUserStore } from '@/stores/user'

export const FROM_HOME = 1
export const FROM_SQUARE = 2

const AS_DISCIPLE = 1

/** False, after a word, when the current role can't become the other one's disciple: asked before it pays for a gift. */
export async function mayBecomeDisciple(masterUserRoleId: string) {
  const { data } = await userApi.checkApprenticeCondition({
    masterUserRoleId,
    discipleUserRoleId: useUserStore().userRole.id,
    checkType: AS_DISCIPLE,
  })
  if (!data.canApply) toast(data.message)
  return data.canApply
}

/** In set-up: leads the current role to where it asks another one to be its master, with a gift to bring along. */
export function useMasterApplication(source: typeof FROM_HOME | typeof FROM_SQUARE) {
  const { userRole: me } = useUserStore()
  const own = page()

  return async (master: Asked) => {
    const pair = { sourceUserRoleId: me.id, targetUserRoleId: master.userRoleId }
    if (await useShieldStatus().interceptShieldedUser({ ...pair, action: '拜师' })) return
    const { data: bag } = await userApi.getGiftOverview({ tabType: 2, bagOnlyMaster: 1 })
    if (!own.isInFront()) return
    const hasGift = bag.dataList.length > 0
    if (!hasGift) toast('拜师要带上一份拜师礼，先挑一份吧')
    const card = hasGift ? undefined : await openApprenticeShop()
    if (!hasGift && !card) return
    await openMasterApplication(me, master, { card, source, own })
  }
}
