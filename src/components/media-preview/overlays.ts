import { promptOn } from '@/core/prompts/prompt'
import { registerOverlay } from '../page-shell/overlay-list'

registerOverlay({
  prompt: promptOn('SHOW_MEDIA_PREVIEW', request => request),
  view: () => import('./page-media-preview.vue'),
  passing: true,
})
