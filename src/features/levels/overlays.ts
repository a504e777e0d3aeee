import type { RoleLevelUpInfo } from '@/base/app-events'
import { createPrompt } from '@/core/prompts/prompt'
import { events } from '@/host/events'
import { registerOverlay } from '@/components/page-shell/overlay-list'
import { signInResult } from './prompts'

interface Gain {
  info: RoleLevelUpInfo
}
const isNewLevel = ({ info }: Gain) => Number(info.isUpgrade) === 1

/** What has not been told yet of a role is told along with what comes after it. */
function addUp(earlier: RoleLevelUpInfo, info: RoleLevelUpInfo): RoleLevelUpInfo {
  const experience = Number(earlier.experience ?? 0) + Number(info.experience ?? 0)
  if (!isNewLevel({ info })) return { ...earlier, experience }
  const { levelFrom } = isNewLevel({ info: earlier }) ? earlier : info
  return { ...earlier, ...info, levelFrom, experience }
}

/** A new level is told to its end, whatever else is gained meanwhile. */
const gains = createPrompt<Gain>({
  turn: 'gain',
  queues: true,
  // Whoever looks for somebody sees first whom they have found.
  fits: route => route !== 'pages/kuolie/kuolie-match',
  waits: 'unseen',
})
events.on('ROLE_LEVEL_UP', info => {
  const untold = gains.unseen().find(gain => gain.info.roleHeadIcon === info.roleHeadIcon)
  if (untold) return void (untold.info = addUp(untold.info, info))
  const { isOpen, content, shell } = gains.state
  if (!isOpen || !shell || !isNewLevel(content!) || isNewLevel({ info })) void gains.raise({ info })
})

registerOverlay({ prompt: gains, view: () => import('./c-experience-info.vue') })
registerOverlay({ prompt: signInResult, view: () => import('./my-sign-modal.vue') })
