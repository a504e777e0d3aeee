import { whenAllClosed } from '@/components/controls/open-dialogs'
import { registerOverlay } from '@/components/page-shell/overlay-list'
import { createPrompt } from '@/core/prompts/prompt'
import { GAME_PAGE } from '@/core/routes'
import { events } from '@/host/events'

const prompt = createPrompt({ fits: route => route !== GAME_PAGE })
events.on('showScoreModal', async () => {
  await whenAllClosed() // not over a red packet that is just being opened
  void prompt.raise({})
})

registerOverlay({ prompt, view: () => import('./score-modal.vue') })
