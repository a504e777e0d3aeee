import { sameId } from '@/base/ids'
import { readExtra } from '@/base/read-extra'
import { registerOverlay } from '@/components/page-shell/overlay-list'
import { createPrompt } from '@/core/prompts/prompt'
import { events } from '@/host/events'
import type { ApprenticeApplication } from './application/application'

const banner = createPrompt<{ application: ApprenticeApplication }>({ turn: 'application', queues: true })
const dialog = createPrompt<{ application: ApprenticeApplication; isSealed: boolean }>()

events.on('RECEIVE_APPRENTICE_APPLY', (application, fromCard) => {
  const isSealed = Boolean(readExtra(application.chat?.extra).isAccepted)
  if (!isSealed && !fromCard) return void banner.raise({ application })
  banner.withdraw(announced => sameId(announced.application.apprenticeApplyId, application.apprenticeApplyId))
  void dialog.raise({ application, isSealed })
})

registerOverlay({
  prompt: banner,
  view: () => import('./application/application-banner.vue'),
  answers: {
    'view-detail'() {
      const { application } = banner.state.content!
      banner.end()
      void dialog.raise({ application, isSealed: false })
    },
  },
})
registerOverlay({ prompt: dialog, view: () => import('./application/application-dialog.vue') })
