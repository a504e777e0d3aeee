import { normalizePagePath } from '@/core/interceptors'
import { refusalOf } from '@/core/teen-mode'
import { useMatching } from '@/features/matching/use-matching'
import { handOver } from '@/host/hand-overs'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'
import type { Known, Target, Targets } from './targets'

/** In set-up: leads from tasks to where they are done. */
export function useTargets(targets: Targets, given: Pick<Known, 'postId' | 'masterId'>) {
  const { userRole } = useUserStore()
  const redDots = useRedDotStore()
  const { ensureMatchingPreconditions } = useMatching()
  const own = page()

  /** Who has to choose labels for it first is led on to the match from there. */
  async function canMatch() {
    handOver.leave('taskMatchRedirectAfterTagSave', '1')
    const answer = await ensureMatchingPreconditions().catch(() => 'refused')
    if (answer !== 'choosing') handOver.take('taskMatchRedirectAfterTagSave')
    return answer === 'ready' && own.isInFront()
  }

  async function follow({ tab, link, hint, toast: text, isMatch, prepare }: Target) {
    if (isMatch && !(await canMatch())) return
    if (text) toast(text)
    if (hint) handOver.leave('newbieToast', hint)
    prepare?.()
    if (tab) await own.switchTab(tab)
    if (link) await own.go('navigateTo', link)
  }

  function targetOf(code: number | string) {
    const known: Known = {
      ...given,
      roleId: userRole.id,
      characterId: userRole.roleId,
      canUpgradeBond: redDots.bondCardUpgradeCount > 0,
    }
    const target = targets[Number(code)]
    return typeof target === 'function' ? target(known) : target
  }

  return {
    async goTo(code: number | string) {
      const target = targetOf(code)
      if (target) await follow(target)
    },
    /** In teen mode some of the pages are closed. */
    canDo(code: number | string) {
      const { tab, link, needs } = targetOf(code) ?? {}
      return ![tab, link, needs].some(url => refusalOf(normalizePagePath(url)))
    },
  }
}
