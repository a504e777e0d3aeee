import type { AchievementReachInfo } from '@/base/app-events'
import { createPrompt } from '@/core/prompts/prompt'
import { events } from '@/host/events'
import { registerOverlay } from '@/components/page-shell/overlay-list'

/** Several may come at once; each shows once, also when another page has come to the front. */
const achievements = createPrompt<{ next: () => AchievementReachInfo | undefined }>({ turn: 'achievement' })
let reached: AchievementReachInfo[] = []
events.on('RECEIVE_ACHIEVEMENT_FINISH', achievement => {
  if (!achievements.state.isOpen) reached = []
  reached.push(achievement)
  void achievements.raise({ next: () => reached.shift() })
})

registerOverlay({ prompt: achievements, view: () => import('./c-achi-modal.vue'), passing: true })
