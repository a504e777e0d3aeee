/*
 * Decides how an incoming bond offer is shown, and registers the overlays for it and for the star
 * effect. An offer not yet accepted waits as a banner, whose detail button leads to the dialog;
 * one opened from its card, or already accepted, goes there directly.
 */
import { registerOverlay } from '@/components/page-shell/overlay-list'
import { sameId } from '@/base/ids'
import { createPrompt } from '@/core/prompts/prompt'
import { readExtra } from '@/base/read-extra'
import { events } from '@/host/events'
import type { BondOffer } from './offer/offer'
import { starEffect } from './star/star-effect'

const banner = createPrompt<{ offer: BondOffer }>({ turn: 'application', queues: true })
const dialog = createPrompt<{ offer: BondOffer; isSealed: boolean }>()

events.on('RECEIVE_RELATIONSHIP_APPLY', (offer, fromCard) => {
  const isSealed = Boolean(readExtra(offer.chat?.extra).isAccepted)
  if (!isSealed && !fromCard) return void banner.raise({ offer })
  // The dialog replaces a banner for the same offer, which would otherwise announce it again.
  banner.withdraw(announced => sameId(announced.offer.bondApplyId, offer.bondApplyId))
  void dialog.raise({ offer, isSealed })
})

registerOverlay({
  prompt: banner,
  view: () => import('./offer/offer-banner.vue'),
  answers: {
    'view-detail'() {
      const { offer } = banner.state.content!
      banner.end()
      void dialog.raise({ offer, isSealed: false })
    },
  },
})
registerOverlay({ prompt: dialog, view: () => import('./offer/offer-dialog.vue') })
registerOverlay({ prompt: starEffect, view: () => import('./star/star-effect.vue') })
