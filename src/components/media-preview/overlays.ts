import { mediaPreview } from './media-prompt'
import { registerOverlay } from '@/components/page-shell/overlay-list'

registerOverlay({ prompt: mediaPreview, view: () => import('./page-media-preview.vue') })
