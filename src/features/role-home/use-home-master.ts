import { userApi } from '@/api'
import { GiveType } from '@/base/enums'
import { openApprenticeShop } from '@/features/apprentice-shop/prompts'
import { openGiftPanel } from '@/features/gifts/prompts'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'
import { useShieldStatus } from '@/messaging/send/shield-status'
import { useUserStore } from '@/stores/user'
import type { ApprenticeInfo } from './apprentice-master-overview.vue'
import type { RoleHome } from './use-role-home'

/** How a gift counts in a household: from an apprentice to its master. */
const TO_MASTER = 2

/** In set-up: what a visitor may ask of a role that teaches. */
export function useHomeMaster({ userRoleId, role }: RoleHome, apprenticeInfo: ApprenticeInfo) {
  const { userRole: me } = useUserStore()
  const own = page()

  async function apply() {
    const pair = { sourceUserRoleId: me.id, targetUserRoleId: userRoleId }
    if (await useShieldStatus().interceptShieldedUser({ ...pair, action: '拜师' })) return
    const { data: bag } = await userApi.getGiftOverview({ tabType: 2, bagOnlyMaster: 1 })
    const carditem = bag.dataList.length ? undefined : await openApprenticeShop()
    if (!bag.dataList.length && !carditem) return
    const { id, roleName, pid, roleHeadIcon, userId } = role.value!
    void own.open('pages/apprentice/apprentice-apply', {
      ...(carditem && { carditem }),
      ...{ fromroleid: me.id, fromrolename: me.roleName, frompid: me.pid, fromroleicon: me.roleHeadIcon },
      ...{ toroleid: id, torolename: roleName, topid: pid, toroleicon: roleHeadIcon, touserid: userId },
      source: 1,
    })
  }

  async function thank() {
    const choice = await openGiftPanel({
      occasion: { giveType: GiveType.MASTER_GIFT, userRoleIdTo: userRoleId, masterDiscipleRelationType: TO_MASTER },
      tipsText: '名师值',
    })
    if (!choice) return
    toast('赠送成功！')
    const { masterInfo } = apprenticeInfo.seekForApprentice
    if (masterInfo) masterInfo.masterValue = Number(masterInfo.masterValue) + choice.gift.friendship * choice.giftCount
  }
  return { apply, thank }
}
