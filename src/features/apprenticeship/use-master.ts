import { shallowRef, watch } from 'vue'
import { userApi } from '@/api'
import { GiveType } from '@/base/enums'
import { useAction } from '@/components/controls/use-action'
import { useRecord } from '@/components/controls/use-record'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { openGiftPanel, type GiftPanelChoice } from '@/features/gifts/prompts'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'

/** By whom a master is given something. */
const BY_ITSELF = 1
const BY_DISCIPLE = 2

/** In set-up of a page about a master: what it is worth, and gifts that make it worth more. */
export function useMaster(masterUserRoleId: string) {
  const { act } = useAction()
  const own = page()
  const record = useRecord(async () => (await userApi.queryMasterWitness({ masterUserRoleId })).data, {
    renewOn: ['APPRENTICESHIPS_CHANGED', 'GIFTS_RECEIVED'],
  })
  /** The value runs from the one shown before to the new one. */
  const worth = shallowRef({ startVal: 0, endVal: 0 })

  watch(record.data, (master, before = master) => {
    if (master) worth.value = { startVal: before!.masterValue, endVal: master.masterValue }
  })

  const give = (isMaster: boolean, given: (choice: GiftPanelChoice) => void) =>
    act(async () => {
      const { isHideRole } = await userApi.queryUserRoleDetail({ id: masterUserRoleId })
      if (isHideRole) return toast('该角色已注销，无法赠送礼物')
      const occasion = {
        giveType: GiveType.MASTER_GIFT,
        userRoleIdTo: masterUserRoleId,
        masterDiscipleRelationType: isMaster ? BY_ITSELF : BY_DISCIPLE,
      }
      const choice = await openGiftPanel({ occasion, tipsText: '名师值' }, own)
      if (!choice) return
      toast('赠送成功！')
      given(choice)
      await record.reload()
    })

  return { record, worth, give }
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
