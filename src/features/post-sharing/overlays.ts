import { registerOverlay } from '@/components/page-shell/overlay-list'
import { postMenu, postMove, sharedNote } from './prompts'

registerOverlay({ prompt: postMenu, view: () => import('./c-post-share-modal.vue') })
registerOverlay({ prompt: postMove, view: () => import('./move-post.vue') })
registerOverlay({ prompt: sharedNote, view: () => import('./shared-note.vue'), passing: true })
