import { registerOverlay } from '@/components/page-shell/overlay-list'
import { likeGuide, roleOffer } from './prompts'

registerOverlay({
  prompt: roleOffer,
  view: () => import('./choose-role-sheet.vue'),
  answers: { chosen: () => roleOffer.end(true), close: () => roleOffer.end() },
})
registerOverlay({ prompt: likeGuide, view: () => import('./like-guide.vue') })
