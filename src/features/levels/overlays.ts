import type { RoleLevelUpInfo } from '@/base/app-events'
import { createPrompt } from '@/core/prompts/prompt'
import { events } from '@/host/events'
import { registerOverlay } from '@/components/page-shell/overlay-list'
import { signInResult } from './prompts'

interface Gain {
  info: RoleLevelUpInfo
}
const isNewLevel = ({ info }: Gain) => Number(info.isUpgrade) === 1

/** A new level is told to its end, whatever else is gained meanwhile. */
const gains = createPrompt<Gain>()
events.on('ROLE_LEVEL_UP', info => {
  const { isOpen, content } = gains.state
  if (!isOpen || !isNewLevel(content!) || isNewLevel({ info })) void gains.raise({ info })
})

registerOverlay({ prompt: gains, view: () => import('./c-experience-info.vue') })
registerOverlay({ prompt: signInResult, view: () => import('./my-sign-modal.vue') })
