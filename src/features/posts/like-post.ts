/*
 * Flips the like on the post in memory and emits the change, so that lists with copies of their
 * own can follow, and then tells the back end as the given role.
 */
import { starApi } from '@/api'
import { countEvent } from '@/api/count-event'
import type { Post } from '@/api/records/post'
import { createToggle } from '@/base/toggle'
import { events } from '@/host/events'
import { useUserStore } from '@/stores/user'
import { holdFeedItem } from './feed-cache'

const toggle = createToggle<Post, [userRoleId: string]>({
  isOn: ({ isLike }) => Boolean(isLike),
  flip(post, by) {
    post.isLike = post.isLike ? 0 : 1
    // Runs after isLike has flipped, so the new value picks the sign: a like turns 3 into 4, and
    // one taken back from 0 stays 0.
    post.likeCount = Math.max(0, (post.likeCount ?? 0) + (post.isLike ? 1 : -1))
    events.emit('DONE_POST_DETAIL_THUMB', post, by)
  },
  async tell({ id: postId }, isLiked, userRoleId) {
    if (isLiked) await starApi.thumbupPost({ postId, userRoleId })
    else await starApi.unthumbPost({ postId, userRoleId })
    // Reached only when the call went through; a refusal throws before it.
    countEvent(isLiked ? 'Sup' : 'Sup_cancel')
  },
})

/** Likes a post, or takes that back: wherever the post shows, at once. Rejects when the back end refuses. */
export const togglePostLike = (post: Post, userRoleId = useUserStore().userRole.id) =>
  holdFeedItem(post, toggle(post, userRoleId))
