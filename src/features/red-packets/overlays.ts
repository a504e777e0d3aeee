import { registerOverlay } from '@/components/page-shell/overlay-list'
import { shownPacket } from './prompts'

registerOverlay({
  prompt: shownPacket,
  view: () => import('./chat-red-packet-modal.vue'),
  answers: { openPacket: () => shownPacket.state.content?.claim() },
})
