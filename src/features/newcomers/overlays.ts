import { whenInFront } from '@/core/prompts/prompt'
import { events } from '@/host/events'
import { useUserMarks } from '@/stores/user-marks'
import { registerOverlay } from '@/components/page-shell/overlay-list'
import { offerAdventure } from './adventure'
import { adventurePrompt, newbieGift, newcomersGuide, newRole } from './dialogs'
import { welcome } from './welcome'
import { triggerShowNewRoleTipOnShow } from './new-role-tip'
import { track } from '@/core/use-page-tracker'

events.on('PAGE_ONSHOW_MSG_NEW_ROLE', triggerShowNewRoleTipOnShow)

/** The guided tour of a new user ends on one of these. */
const lastOfTour = [
  'pages/chat/chat-home',
  'pages/kuolie/kuolie-match',
  'pages/star/star-post-detail',
  'pages/role/role-home',
]

async function endTour(route: string) {
  const { getNewUserNextRouteMark, setNewUserNextRouteMark } = useUserMarks()
  if (getNewUserNextRouteMark()) return
  setNewUserNextRouteMark(true)
  await track('The_final_click', { url: route })
}

// None of it is worth a word when it fails.
whenInFront(route => {
  if (lastOfTour.includes(route)) endTour(route).catch(() => {})
  if (route !== 'pages/star/star-home') return
  offerAdventure().catch(() => {})
  welcome().catch(() => {})
})

registerOverlay({ prompt: newRole, view: () => import('./star-new-role-modal.vue') })
registerOverlay({ prompt: newcomersGuide, view: () => import('./star-newbee-modal.vue') })
registerOverlay({ prompt: newbieGift, view: () => import('./newbie-gift.vue') })
registerOverlay({
  prompt: adventurePrompt,
  view: () => import('./popup-adventure.vue'),
  answers: { submit: () => adventurePrompt.end('submit'), close: () => adventurePrompt.end('close') },
})
