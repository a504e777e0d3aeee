import { registerOverlay } from '@/components/page-shell/overlay-list'
import { roleInfo, textEdit } from './prompts'

registerOverlay({
  prompt: textEdit,
  view: () => import('./my-signature-edit.vue'),
  answers: { save: textEdit.end },
})
registerOverlay({ prompt: roleInfo, view: () => import('./c-role-info.vue'), answers: { choose: roleInfo.end } })
