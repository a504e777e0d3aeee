import type { AppEvents } from '@/base/app-events'
import { events } from '@/host/events'
import { createPrompt } from '@/core/prompts/prompt'

/** Pictures and videos over the page in front. */
export const mediaPreview = createPrompt<AppEvents['SHOW_MEDIA_PREVIEW'][0]>()

events.on('SHOW_MEDIA_PREVIEW', request => {
  if (request.mediaList?.length) void mediaPreview.raise(request)
})
