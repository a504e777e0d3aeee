import type { AchievementReachInfo, RoleLevelUpInfo } from '@/base/app-events'
import { fateMatch, useMatchPrompt } from '@/core/prompts/fate-match'
import { gameInvite, useGameInvite } from '@/core/prompts/game-invite'
import { marquee } from '@/core/prompts/marquee'
import { createPrompt, promptOn } from '@/core/prompts/prompt'
import { GAME_PAGE } from '@/core/routes'
import { updatePrompt } from '@/core/update/check-on-show'
import { events } from '@/host/events'
import { dialogs } from './on-demand'
import { registerOverlay } from './overlay-list'

// These answer taps, so they are there before the first one.
void dialogs.confirm()
void dialogs.actions()

/** Several may come at once; each shows once, also when another page has come to the front. */
const achievements = createPrompt<{ next: () => AchievementReachInfo | undefined }>()
let reached: AchievementReachInfo[] = []
events.on('RECEIVE_ACHIEVEMENT_FINISH', achievement => {
  if (!achievements.state.isOpen) reached = []
  reached.push(achievement)
  void achievements.raise({ next: () => reached.shift() })
})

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

registerOverlay({ prompt: marquee, view: () => import('./c-global-marquee.vue'), passing: true })

const { onAcceptInvite, onRejectInvite, onCloseInvite } = useGameInvite()
registerOverlay({
  prompt: gameInvite,
  view: () => import('./c-game-invite-modal.vue'),
  answers: { accept: onAcceptInvite, reject: onRejectInvite, close: onCloseInvite },
})

const { onConfirmMatch, onCloseMatch } = useMatchPrompt()
registerOverlay({
  prompt: fateMatch,
  view: () => import('./match-info-modal.vue'),
  answers: { confirm: onConfirmMatch, close: onCloseMatch },
})

registerOverlay({ prompt: gains, view: () => import('./c-experience-info.vue') })
registerOverlay({
  prompt: promptOn('showScoreModal', () => ({}), { fits: route => route !== GAME_PAGE }),
  view: () => import('./score-modal.vue'),
})
registerOverlay({ prompt: updatePrompt, view: () => import('./update-prompt.vue') })
registerOverlay({ prompt: achievements, view: () => import('./c-achi-modal.vue'), passing: true })
