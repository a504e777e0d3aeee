import { whenSignedIn } from '@/core/session'
import { registerOverlay } from '@/components/page-shell/overlay-list'
import { fateMatch, useMatchPrompt } from './fate-match'

const LOOKED_AROUND = 5000

const { initMatchTimer, onConfirmMatch, onCloseMatch } = useMatchPrompt()
whenSignedIn(() => void setTimeout(initMatchTimer, LOOKED_AROUND))

registerOverlay({
  prompt: fateMatch,
  view: () => import('./match-info-modal.vue'),
  answers: { confirm: onConfirmMatch, close: onCloseMatch },
})
