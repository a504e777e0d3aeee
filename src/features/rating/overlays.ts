import { registerOverlay } from '@/components/page-shell/overlay-list'
import { createPrompt } from '@/core/prompts/prompt'
import { GAME_PAGE } from '@/core/routes'
import { events } from '@/host/events'

const prompt = createPrompt({ turn: 'rating', fits: route => route !== GAME_PAGE })
events.on('showScoreModal', () => void prompt.raise({}))

registerOverlay({ prompt, view: () => import('./score-modal.vue') })
