/*
 * Importing this module registers the signature editor for its prompt; the view itself is loaded
 * on demand.
 */
import { registerOverlay } from '@/components/page-shell/overlay-list'
import { signatureEdit } from './prompts'

registerOverlay({
  prompt: signatureEdit,
  view: () => import('./my-signature-edit.vue'),
})
