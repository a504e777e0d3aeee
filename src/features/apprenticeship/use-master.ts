import { ref, shallowRef } from 'vue'
import { userApi } from '@/api'
import type { MasterInfo } from '@/api/records/apprenticeship'
import { GiveType } from '@/base/enums'
import { useAction } from '@/components/controls/use-action'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { openGiftPanel, type GiftPanelChoice } from '@/features/gifts/prompts'
import { toast } from '@/host/notices'

/** By whom a master is given something. */
const BY_ITSELF = 1
const BY_DISCIPLE = 2

/** In set-up of a page about a master: what it is worth, and gifts that make it worth more. */
export function useMaster(masterUserRoleId: string) {
  const { act } = useAction()
  const master = shallowRef<MasterInfo & { totalDiscipleNum: number }>()
  const hasFailed = ref(false)
  /** The value runs from the one shown before to the new one. */
  const worth = shallowRef({ startVal: 0, endVal: 0 })

  async function load(runs = false) {
    hasFailed.value = false
    try {
      const { data } = await userApi.queryMasterWitness({ masterUserRoleId })
      master.value = data
      worth.value = { startVal: runs ? worth.value.endVal : data.masterValue, endVal: data.masterValue }
    } catch {
      hasFailed.value = !master.value
    }
  }

  const give = (isMaster: boolean, given: (choice: GiftPanelChoice) => void) =>
    act(async () => {
      const { isHideRole } = await userApi.queryUserRoleDetail({ id: masterUserRoleId })
      if (isHideRole) return toast('该角色已注销，无法赠送礼物')
      const choice = await openGiftPanel({
        occasion: {
          ...{ giveType: GiveType.MASTER_GIFT, userRoleIdTo: masterUserRoleId },
          masterDiscipleRelationType: isMaster ? BY_ITSELF : BY_DISCIPLE,
        },
        tipsText: '名师值',
      })
      if (!choice) return
      toast('赠送成功！')
      given(choice)
      await load(true)
    })

  return { master, hasFailed, worth, load, give }
}

/** In set-up: the rules between master and disciple, for who asks. */
export function useRules() {
  const { act } = useAction()
  const { myConfirm } = usePageShell()
  return () =>
    act(async () => {
      const { data } = await userApi.masterDiscipleText()
      void myConfirm({ title: '说明', renderContent: data.masterDiscipleDescription, confirmText: '我知道啦' })
    })
}
