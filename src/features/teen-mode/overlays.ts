import { paddedDay } from '@/base/dates'
import { ownKey } from '@/base/storage-keys'
import { timeout } from '@/base/timing'
import { createPrompt, whenInFront } from '@/core/prompts/prompt'
import { CHAT_HOME } from '@/core/teen-mode'
import { storage } from '@/host/storage'
import { useUserMarks } from '@/stores/user-marks'
import { useUserStore } from '@/stores/user'
import { registerOverlay } from '@/components/page-shell/overlay-list'

const SETTLED = 0.15

/** Points to the teen mode, and goes by itself. */
export const teenModeHint = createPrompt({ turn: 'hint', seconds: 5, fits: route => route === CHAT_HOME })

/** Once a day, for everybody who may be a minor; newcomers are first shown around. */
export async function offerTeenMode() {
  await timeout(SETTLED)
  const { id, adolescentStatus, isAdult, newBieSwitch } = useUserStore().user
  const isShownAround = newBieSwitch === 1 && useUserMarks().getUserInfoGuideMark()
  if (!teenModeHint.hasPage() || !id || adolescentStatus === 1 || isAdult || isShownAround) return
  const key = ownKey`TEEN_MODE_POPUP_${id}`
  const today = paddedDay().replaceAll('-', '')
  if (storage.get(key) === today) return
  storage.set(key, today)
  await teenModeHint.raise({})
}

whenInFront(route => void (route === CHAT_HOME && offerTeenMode()))
registerOverlay({ prompt: teenModeHint, view: () => import('./teen-mode-popup.vue') })
