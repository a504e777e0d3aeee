import { updatePrompt } from '@/core/update/check-on-show'
import { registerOverlay } from '@/components/page-shell/overlay-list'

registerOverlay({ prompt: updatePrompt, view: () => import('./update-prompt.vue') })
