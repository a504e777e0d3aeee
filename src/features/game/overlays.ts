import { events } from '@/host/events'
import { registerOverlay } from '@/components/page-shell/overlay-list'
import { gameInvite, useGameInvite } from './game-invite'

const { showGameInvite, onAcceptInvite, onRejectInvite, onCloseInvite } = useGameInvite()
events.on('RECEIVE_GAME_INVITE', invite => void showGameInvite(invite))

registerOverlay({
  prompt: gameInvite,
  view: () => import('./c-game-invite-modal.vue'),
  answers: { accept: onAcceptInvite, reject: onRejectInvite, close: onCloseInvite },
})
