import { scriptApi } from '@/api'
import type { Story } from '@/api/records/script'
import { sameId } from '@/base/ids'
import { throttle } from '@/base/timing'
import { createToggle } from '@/base/toggle'
import { events, listen } from '@/host/events'
import { useUserStore } from '@/stores/user'

const toggle = createToggle<Story, [userRoleId: string]>({
  isOn: ({ isLiked }) => isLiked,
  flip(story) {
    story.isLiked = !story.isLiked
    story.totalLikeCount = Math.max(0, (story.totalLikeCount ?? 0) + (story.isLiked ? 1 : -1))
    events.emit('SCRIPT_LIKED', story)
  },
  async tell({ id: storyId }, isLiked, userRoleId) {
    if (isLiked) await scriptApi.thumblikeStory({ storyId, userRoleId })
    else await scriptApi.cancelThumblikeStory({ storyId, userRoleId })
  },
})

/** In ms: who taps twice wants to like it, not to take that back. */
const TAP_PAUSE = 1000

/** Likes a script, or takes that back: on every page that shows it, at once. */
export const toggleScriptLike = (story: Story) =>
  throttle(() => void toggle(story, useUserStore().userRole.id).catch(() => {}), TAP_PAUSE) // the user has been told

/** In set-up: keeps the likes of a page's own records as other pages make them. */
export const useScriptLikes = (stories: () => Story[]) =>
  listen('SCRIPT_LIKED', ({ id, isLiked, totalLikeCount }) => {
    for (const story of stories()) if (sameId(story.id, id)) Object.assign(story, { isLiked, totalLikeCount })
  })
