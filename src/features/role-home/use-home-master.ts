import { GiveType } from '@/base/enums'
import { FROM_HOME, mayBecomeDisciple, useMasterApplication } from '@/features/apprenticeship/use-master-application'
import { openGiftPanel } from '@/features/gifts/prompts'
import { events } from '@/host/events'
import { toast } from '@/host/notices'
import type { RoleHome } from './use-role-home'

/** How a gift counts in a household: from an apprentice to its master. */
const TO_MASTER = 2

/** In set-up: what a visitor may ask of a role that teaches. */
export function useHomeMaster({ userRoleId, role }: RoleHome) {
  const askMaster = useMasterApplication(FROM_HOME)
  const apply = async () => (await mayBecomeDisciple(userRoleId)) && askMaster({ ...role.value!, userRoleId })

  async function thank() {
    const choice = await openGiftPanel({
      occasion: { giveType: GiveType.MASTER_GIFT, userRoleIdTo: userRoleId, masterDiscipleRelationType: TO_MASTER },
      tipsText: '名师值',
    })
    if (!choice) return
    toast('赠送成功！')
    events.emit('GIFTS_RECEIVED')
  }
  return { apply, thank }
}
