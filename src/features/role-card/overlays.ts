import { registerOverlay } from '@/components/page-shell/overlay-list'
import { cardOffer } from './prompts'

registerOverlay({
  prompt: cardOffer,
  view: () => import('./card-offer.vue'),
  answers: { done: () => cardOffer.end(true) },
})
