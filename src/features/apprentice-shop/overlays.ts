import { registerOverlay } from '@/components/page-shell/overlay-list'
import { apprenticeShop } from './prompts'

registerOverlay({
  prompt: apprenticeShop,
  view: () => import('./buy-apprentice-modal.vue'),
  answers: { taken: apprenticeShop.end },
})
