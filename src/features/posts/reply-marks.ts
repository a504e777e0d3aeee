import { starApi } from '@/api'
import type { PostReply } from '@/api/records/post'

export const ReplyMark = { LIKED: 1, DISLIKED: 2, NONE: 3 } as const
type Marked = Pick<PostReply, 'selfLike' | 'replyLikeCount' | 'realReplyUnLikeCount'>
type Mark = typeof ReplyMark.LIKED | typeof ReplyMark.DISLIKED

function count(reply: Marked, mark: Mark, by: 1 | -1) {
  if (mark === ReplyMark.LIKED) reply.replyLikeCount = Math.max(0, (reply.replyLikeCount ?? 0) + by)
  else if (reply.realReplyUnLikeCount !== undefined)
    reply.realReplyUnLikeCount = Math.max(0, reply.realReplyUnLikeCount + by)
}

/** Dislikes take from the likes that everybody sees. */
export const shownLikes = ({ replyLikeCount = 0, realReplyUnLikeCount = 0 }: Partial<Marked>) =>
  Math.max(0, replyLikeCount - realReplyUnLikeCount)

/** Sets a mark, in place of the other one; the same mark once more takes it back. */
function toggleMark(reply: Marked, mark: Mark) {
  const previous = reply.selfLike
  if (previous === ReplyMark.LIKED || previous === ReplyMark.DISLIKED) count(reply, previous, -1)
  reply.selfLike = previous === mark ? ReplyMark.NONE : mark
  if (reply.selfLike === mark) count(reply, mark, 1)
}

const underWay = new Set<string>()

/**
 * Shows the mark at once, and takes it back when the back end refuses. Answers whether it stands. `tell` is for comments on
 * something else than a post.
 */
export async function markReply(reply: PostReply, mark: Mark, userRoleId: string, tell = starApi.evaluatePostReply) {
  if (underWay.has(reply.id)) return false
  underWay.add(reply.id)
  const { selfLike, replyLikeCount, realReplyUnLikeCount } = reply
  toggleMark(reply, mark)
  try {
    await tell({ userRoleId, replyId: reply.id, type: mark, selfLike: reply.selfLike })
    return true
  } catch {
    Object.assign(reply, { selfLike, replyLikeCount, realReplyUnLikeCount })
    return false
  } finally {
    underWay.delete(reply.id)
  }
}
