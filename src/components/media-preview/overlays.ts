import { mediaPreview } from '@/core/prompts/media-preview'
import { registerOverlay } from '@/components/page-shell/overlay-list'

registerOverlay({ prompt: mediaPreview, view: () => import('./page-media-preview.vue'), passing: true })
