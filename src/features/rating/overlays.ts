import { registerOverlay } from '@/components/page-shell/overlay-list'
import { createPrompt } from '@/core/prompts/prompt'
import { GAME_PAGE } from '@/core/routes'
import { events } from '@/host/events'

/** One plays there, or has just opened a red packet and looks who got what. */
const BUSY_PAGES = [GAME_PAGE, 'pages/red-packet/send-red-packet-detail']

const prompt = createPrompt({ turn: 'rating', fits: route => !BUSY_PAGES.includes(route), waits: true })
events.on('showScoreModal', () => void prompt.raise({}))

registerOverlay({ prompt, view: () => import('./score-modal.vue') })
