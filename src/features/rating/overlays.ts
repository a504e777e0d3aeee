import { promptOn } from '@/core/prompts/prompt'
import { GAME_PAGE } from '@/core/routes'
import { registerOverlay } from '@/components/page-shell/overlay-list'

registerOverlay({
  prompt: promptOn('showScoreModal', () => ({}), { fits: route => route !== GAME_PAGE }),
  view: () => import('./score-modal.vue'),
})
