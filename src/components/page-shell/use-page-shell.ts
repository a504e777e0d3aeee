import { computed } from 'vue'
import { countEvent } from '@/api/count-event'
import type { NewbieReward } from '@/api/records/newbie'
import type { ChosenRole, UserRole } from '@/api/records/role'
import { $const } from '@/base/constants'
import { listen } from '@/host/events'
import { toast } from '@/host/notices'
import { onShow, page } from '@/host/pages'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'
import type { ConfirmDialogOptions } from './c-dlg-info.vue'
import type { ActionItem } from './choose-actions.vue'
import { shellOf } from './page-shells'

const SOON = 100

/** In set-up of a page or of any part of it: the dialogs of the page's `c-page`. */
export function usePageShell() {
  const { id } = page()
  const shell = () => shellOf(id)

  /** Congratulates on a role that was just taken on: once, on the page in front. */
  async function showNewRoleTip() {
    const role: ChosenRole | null = storage.get($const.newRoleStoreKey) || null
    if (!role || !shell()?.isShowingCurrentPage) return
    storage.set($const.newRoleStoreKey, null)
    const { user, dict } = useUserStore()
    const isNewPlanet = Number(role.isShowNewPlanet) === 1
    if (isNewPlanet ? user.newBieSwitch === 1 : Number(role.isShowUserNum) !== 1) return
    toast('上皮成功')
    if (!isNewPlanet || !dict.isOpenVido) return
    countEvent('Newbie_guide_pop-up_show')
    await shell()?.showStarNewbeeModal()
  }
  const tipSoon = () => void setTimeout(showNewRoleTip, SOON)
  const triggerShowNewRoleTipOnShow = () => void setTimeout(tipSoon, SOON)
  listen('PAGE_ONSHOW_MSG_NEW_ROLE', triggerShowNewRoleTipOnShow)

  const myConfirm = async (options: ConfirmDialogOptions) => shell()?.confirm(options)

  return {
    /** The shell itself, from when it stands. A page that binds it, `<CPage ref="cPageRef">`, gets the same. */
    cPageRef: computed({ get: shell, set: () => {} }),
    /** Puts a question with "取消" beside it: whether the user agrees. */
    askConfirm: async (options: ConfirmDialogOptions) => (await myConfirm({ showCancel: true, ...options })) === 1,
    /** 1 confirmed, 2 cancelled, undefined dismissed. */
    myConfirm,
    /** The chosen item, or an empty text. */
    chooseActions: async ({ items }: { items: ActionItem[] }) => (await shell()?.chooseActions({ items })) ?? '',
    /** The same as one row of round items. */
    chooseActions2: async ({ items }: { items: ActionItem[] }) => (await shell()?.chooseActions2({ items })) ?? '',
    /** Fits a page over which the keyboard lies above it; 0 when the keyboard is down. */
    updateImeHeight: (height: number) => shell()?.updateImeHeight(height),
    showStarNewRoleModal: (role: Partial<UserRole>) => shell()?.showStarNewRoleModal(role),
    showStarNewbeeModal: () => shell()?.showStarNewbeeModal(),
    showAdventureModal: (adventure: NonNullable<NewbieReward['popInfo']>) => shell()?.showAdventureModal(adventure),
    showScoreModal: () => shell()?.showScoreModal(),
    /** No dialog of the app is open, and none is about to greet a new role. */
    setNoDialog: () => shell()?.setNoDialog() ?? false,
    /** In set-up, on pages that users reach after they have chosen a role. */
    registerShowNewRoleTipOnShow: () => onShow(tipSoon),
    triggerShowNewRoleTipOnShow,
  }
}
