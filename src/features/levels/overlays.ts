import type { RoleLevelUpInfo } from '@/base/app-events'
import { createPrompt } from '@/core/prompts/prompt'
import { events } from '@/host/events'
import { registerOverlay } from '@/components/page-shell/overlay-list'
import { signInResult } from './prompts'

interface Gain {
  info: RoleLevelUpInfo
}
const isNewLevel = ({ isUpgrade }: RoleLevelUpInfo) => Number(isUpgrade) === 1

/** What has not been told yet of a role is told along with what comes after it. */
function addUp(earlier: RoleLevelUpInfo, info: RoleLevelUpInfo): RoleLevelUpInfo {
  const experience = Number(earlier.experience ?? 0) + Number(info.experience ?? 0)
  if (!isNewLevel(info)) return { ...earlier, experience }
  const { levelFrom } = isNewLevel(earlier) ? earlier : info
  return { ...earlier, ...info, levelFrom, experience }
}

const rules = {
  turn: 'gain',
  queues: true,
  // Whoever looks for somebody sees first whom they have found.
  fits: (route: string) => route !== 'pages/kuolie/kuolie-match',
} as const
const gains = createPrompt<Gain>({ ...rules, waits: 'unseen' })
/** They follow what was gained, whichever page is in front by then. */
const levels = createPrompt<Gain>({ ...rules, waits: true })

function tell(prompt: typeof gains, info: RoleLevelUpInfo) {
  const untold = prompt.unseen().find(gain => gain.info.roleHeadIcon === info.roleHeadIcon)
  if (untold) untold.info = addUp(untold.info, info)
  else void prompt.raise({ info })
}

events.on('ROLE_LEVEL_UP', info => {
  if (Number(info.experience)) tell(gains, info)
  if (isNewLevel(info)) tell(levels, { ...info, experience: 0 })
})

const view = () => import('./c-experience-info.vue')
registerOverlay({ prompt: gains, view })
registerOverlay({ prompt: levels, view })
registerOverlay({ prompt: signInResult, view: () => import('./my-sign-modal.vue') })
