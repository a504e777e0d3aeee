import { countEvent } from '@/api/count-event'
import { handOver } from '@/host/hand-overs'
import { toast } from '@/host/notices'
import { onShow } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import { showStarNewbeeModal } from './dialogs'

const SOON = 100

/** Congratulates on a role that was just taken on: once, on the page in front. */
async function showNewRoleTip() {
  const role = handOver.take('choosenRoleHodler.value')
  if (!role) return
  const { user, dict } = useUserStore()
  const isNewPlanet = Number(role.isShowNewPlanet) === 1
  if (isNewPlanet ? user.newBieSwitch === 1 : Number(role.isShowUserNum) !== 1) return
  toast('上皮成功')
  if (!isNewPlanet || !dict.isOpenVido) return
  countEvent('Newbie_guide_pop-up_show')
  await showStarNewbeeModal()
}
const tipSoon = () => void setTimeout(showNewRoleTip, SOON)

export const triggerShowNewRoleTipOnShow = () => void setTimeout(tipSoon, SOON)
/** In set-up, on pages that users reach after they have chosen a role. */
export const registerShowNewRoleTipOnShow = () => onShow(tipSoon)
