import { onUnmounted, useTemplateRef } from 'vue'
import { commonApi } from '@/api'
import type { NewbieReward } from '@/api/records/newbie'
import type { ChosenRole, UserRole } from '@/api/records/role'
import { $const } from '@/base/constants'
import { events } from '@/host/events'
import { toast } from '@/host/notices'
import { onShow } from '@/host/pages'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'
import type { ConfirmDialogOptions } from './c-dlg-info.vue'
import type CPage from './c-page.vue'
import type { ActionItem } from './choose-actions.vue'

const SOON = 100

/** Reaches the page's shell, which the template marks: `<c-page ref="cPageRef">`. Without one nothing happens. */
export function usePageShell() {
  const cPageRef = useTemplateRef<InstanceType<typeof CPage>>('cPageRef')

  /** Congratulates on a role that was just taken on: once, on the page in front. */
  async function showNewRoleTip() {
    const role: ChosenRole | null = storage.get($const.newRoleStoreKey) || null
    if (!role || !cPageRef.value?.isShowingCurrentPage) return
    storage.set($const.newRoleStoreKey, null)
    const { user, dict } = useUserStore()
    const isNewPlanet = Number(role.isShowNewPlanet) === 1
    if (isNewPlanet ? user.newBieSwitch === 1 : Number(role.isShowUserNum) !== 1) return
    toast('上皮成功')
    if (!isNewPlanet || !dict.isOpenVido) return
    commonApi.eventInfo({ event: 'Newbie_guide_pop-up_show' }).catch(() => {})
    await cPageRef.value.showStarNewbeeModal()
  }
  const tipSoon = () => void setTimeout(showNewRoleTip, SOON)
  const triggerShowNewRoleTipOnShow = () => void setTimeout(tipSoon, SOON)
  events.on('PAGE_ONSHOW_MSG_NEW_ROLE', triggerShowNewRoleTipOnShow)
  onUnmounted(() => events.off('PAGE_ONSHOW_MSG_NEW_ROLE', triggerShowNewRoleTipOnShow))

  return {
    cPageRef,
    /** The chosen item, or an empty text. */
    chooseActions: (list: { items: ActionItem[] }) => cPageRef.value?.chooseActions(list),
    /** The same as one row of round items. */
    chooseActions2: (list: { items: ActionItem[] }) => cPageRef.value?.chooseActions2(list),
    /** 1 confirmed, 2 cancelled, undefined dismissed. */
    myConfirm: (options: ConfirmDialogOptions) => cPageRef.value?.confirm(options),
    /** Fits a page over which the keyboard lies above it; 0 when the keyboard is down. */
    updateImeHeight: (height: number) => cPageRef.value?.updateImeHeight(height),
    showStarNewRoleModal: (role: Partial<UserRole>) => cPageRef.value?.showStarNewRoleModal(role),
    showStarNewbeeModal: () => cPageRef.value?.showStarNewbeeModal(),
    showAdventureModal: (adventure: NonNullable<NewbieReward['popInfo']>) =>
      cPageRef.value?.showAdventureModal(adventure),
    showScoreModal: () => cPageRef.value?.showScoreModal(),
    /** In set-up, on pages that users reach after they have chosen a role. */
    registerShowNewRoleTipOnShow: () => onShow(tipSoon),
    triggerShowNewRoleTipOnShow,
  }
}
