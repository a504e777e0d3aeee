import { registerOverlay } from '@/components/page-shell/overlay-list'
import { marquee } from './marquee'
import { giftDisplay, giftLetter, giftPanel, giftRanking } from './prompts'

registerOverlay({ prompt: marquee, view: () => import('./c-global-marquee.vue') })
registerOverlay({
  prompt: giftPanel,
  view: () => import('./panel/c-chat-gift-modal2.vue'),
  answers: { given: giftPanel.end },
})
registerOverlay({ prompt: giftDisplay, view: () => import('./chat-gift-display-modal.vue') })
registerOverlay({
  prompt: giftRanking,
  view: () => import('./gift-ranking.vue'),
  answers: { give: () => giftRanking.end(true) },
})
registerOverlay({
  prompt: giftLetter,
  view: () => import('./appearance-gift-letter.vue'),
  answers: { given: () => giftLetter.end(true) },
})
