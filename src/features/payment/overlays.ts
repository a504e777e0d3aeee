import { countEvent } from '@/api/count-event'
import { whenSignedIn } from '@/core/session'
import { registerOverlay } from '@/components/page-shell/overlay-list'
import { app } from '@/host/app'
import { pages } from '@/host/pages'
import { creditEarlierPurchases } from './earlier-purchases'
import {
  changedPrice,
  insufficientBalance,
  isBlockedByYouthMode,
  mixedPayment,
  realName,
  rechargePanel,
  rechargeSuccess,
  tips,
  youthMode,
} from './prompts'
import { skipMixedPayConfirmToday } from './skip-mixed-confirm'

/** In ms. The first page comes first. */
const SETTLED = 3000
whenSignedIn(() => void setTimeout(creditEarlierPurchases, SETTLED))
app.onForeground(() => void creditEarlierPurchases())

registerOverlay({
  prompt: mixedPayment,
  view: () => import('./dialogs/c-mixed-payment-modal.vue'),
  answers: {
    cancel: () => mixedPayment.end(),
    confirm(isSilenced: boolean) {
      countEvent('Confirm_Purchase_click')
      if (isSilenced) skipMixedPayConfirmToday()
      mixedPayment.end(true)
    },
  },
})

registerOverlay({
  prompt: changedPrice,
  view: () => import('./dialogs/changed-price.vue'),
  answers: { cancel: () => changedPrice.end(), confirm: () => changedPrice.end(true) },
})

registerOverlay({
  prompt: insufficientBalance,
  view: () => import('./dialogs/c-insufficient-balance-modal.vue'),
  answers: {
    cancel: () => insufficientBalance.end(),
    confirm() {
      if (isBlockedByYouthMode()) return
      countEvent('Star_Purchase_click')
      insufficientBalance.end(true)
    },
  },
})

registerOverlay({
  prompt: rechargePanel,
  view: () => import('./recharge/c-recharge-panel.vue'),
  answers: { success: (amount: number) => rechargePanel.end(amount) },
})

registerOverlay({
  prompt: realName,
  view: () => import('./dialogs/c-real-name-auth-modal.vue'),
  answers: { verified: () => realName.end(true) },
})

registerOverlay({ prompt: tips, view: () => import('./dialogs/my-tips-modal.vue') })
registerOverlay({ prompt: rechargeSuccess, view: () => import('./dialogs/my-recharge-success-modal.vue') })

registerOverlay({
  prompt: youthMode,
  view: () => import('./dialogs/my-youth-mode-modal.vue'),
  answers: {
    confirm() {
      youthMode.end()
      void pages.open('pages/my/my-child-model')
    },
  },
})
