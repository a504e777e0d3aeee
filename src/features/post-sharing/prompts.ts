import type { Post } from '@/api/records/post'
import { createPrompt } from '@/core/prompts/prompt'

export interface PostSheet {
  post: Post
  /** Begins with what else can be done with the post. */
  hasActions?: boolean
}

export const postSheet = createPrompt<PostSheet>()

/** Sends a post to friends: for the share button of a list. */
export const sharePost = (post: Post) => void postSheet.raise({ post })

/**
 * All that the user may do with a post, sharing included: for the "more" of its own page. What was done is told by
 * `DONE_ROLE_POST_UPDATE`, a deletion by `DONE_DELETE_MY_POST` too.
 */
export const openPostActions = (post: Post) => void postSheet.raise({ post, hasActions: true })
