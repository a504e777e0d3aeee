import { registerOverlay } from '@/components/page-shell/overlay-list'
import { textEdit } from './prompts'

registerOverlay({
  prompt: textEdit,
  view: () => import('./my-signature-edit.vue'),
})
