import { fateMatch } from '@/core/prompts/fate-match'
import { GAME_PAGE, gameInvite } from '@/core/prompts/game-invite'
import { marquee } from '@/core/prompts/marquee'
import { createPrompt, promptOn } from '@/core/prompts/prompt'
import { updatePrompt } from '@/core/update/check-on-show'
import { events } from '@/host/events'
import type { Achievement } from './c-achi-modal.vue'
import { dialogs } from './on-demand'
import { registerOverlay } from './overlay-list'

// These answer taps, so they are there before the first one.
void dialogs.confirm()
void dialogs.actions()

/** Several may come at once; none takes the place of another. */
const achievements = createPrompt<{ items: Achievement[] }>()
events.on('RECEIVE_ACHIEVEMENT_FINISH', item => {
  void achievements.raise({ items: [...(achievements.state.content?.items ?? []), item] })
})

registerOverlay({ prompt: marquee, view: () => import('./c-global-marquee.vue'), passing: true })
registerOverlay({ prompt: gameInvite, view: () => import('./c-game-invite-modal.vue') })
registerOverlay({ prompt: fateMatch, view: () => import('./match-info-modal.vue') })
registerOverlay({
  prompt: promptOn('ROLE_LEVEL_UP', info => ({ info })),
  view: () => import('./c-experience-info.vue'),
})
registerOverlay({
  prompt: promptOn('showScoreModal', () => ({}), { fits: route => route !== GAME_PAGE }),
  view: () => import('./score-modal.vue'),
})
registerOverlay({ prompt: updatePrompt, view: () => import('./update-prompt.vue') })
registerOverlay({ prompt: achievements, view: () => import('./c-achi-modal.vue'), passing: true })
