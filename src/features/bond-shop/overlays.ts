import { registerOverlay } from '@/components/page-shell/overlay-list'
import { bondShop } from './prompts'

registerOverlay({
  prompt: bondShop,
  view: () => import('./buy-bond-modal2.vue'),
  answers: { bought: () => bondShop.end(true) },
})
