import type { AchievementReachInfo } from '@/base/app-events'
import { createPrompt } from '@/core/prompts/prompt'
import { events } from '@/host/events'
import { registerOverlay } from '@/components/page-shell/overlay-list'

/** Several may come at once; each shows once, also when another page has come to the front. */
const achievements = createPrompt<{ next: () => AchievementReachInfo | undefined }>({
  turn: 'achievement',
  waits: true,
})
let reached: AchievementReachInfo[] = []
const raise = () => void achievements.raise({ next: () => reached.shift() })
events.on('RECEIVE_ACHIEVEMENT_FINISH', achievement => {
  if (!achievements.state.isOpen) reached = []
  reached.push(achievement)
  raise()
})

registerOverlay({
  prompt: achievements,
  view: () => import('./c-achi-modal.vue'),
  answers: {
    /** They make way for whoever begins to write or goes on: the rest waits for another turn. */
    close(unread: AchievementReachInfo[]) {
      if (!achievements.state.isOpen) return // its account has signed out
      reached.unshift(...unread)
      achievements.end()
      if (reached.length) raise()
    },
  },
})
