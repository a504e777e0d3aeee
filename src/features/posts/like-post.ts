import { starApi } from '@/api'
import { countEvent } from '@/api/count-event'
import type { Post } from '@/api/records/post'
import { events } from '@/host/events'
import { useUserStore } from '@/stores/user'

type Liked = Pick<Post, 'id' | 'isLike' | 'likeCount'>

/** The posts whose likes are being told, with what the back end knows so far. */
const underWay = new Set<string>()

function flip(post: Post) {
  post.isLike = post.isLike ? 0 : 1
  post.likeCount = Math.max(0, (post.likeCount ?? 0) + (post.isLike ? 1 : -1))
  events.emit('DONE_POST_DETAIL_THUMB', post)
}

async function tell({ id: postId, isLike }: Liked, userRoleId: string) {
  if (isLike) await starApi.thumbupPost({ postId, userRoleId })
  else await starApi.unthumbPost({ postId, userRoleId })
  countEvent(isLike ? 'Sup' : 'Sup_cancel')
}

/**
 * Likes a post, or takes that back. It shows at once, wherever the post does; taps that come before the back end has
 * answered count too. Rejects when the back end refuses: the like is then as it was.
 */
export async function togglePostLike(post: Post, userRoleId = useUserStore().userRole.id) {
  let known = post.isLike
  flip(post)
  if (underWay.has(post.id)) return
  underWay.add(post.id)
  try {
    while (known !== post.isLike) {
      const { isLike } = post
      await tell(post, userRoleId)
      known = isLike
    }
  } catch (error) {
    if (known !== post.isLike) flip(post)
    throw error
  } finally {
    underWay.delete(post.id)
  }
}
