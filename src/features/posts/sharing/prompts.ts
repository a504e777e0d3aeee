import type { Post } from '@/api/records/post'
import type { PostType } from '@/api/records/planet'
import { createPrompt } from '@/core/prompts/prompt'
import type { Receiver } from './use-sharing'

export const postMenu = createPrompt<{ post: Post }>()

/**
 * All that the user may do with a post, sharing included. What was done is told by `DONE_ROLE_POST_UPDATE`, a deletion
 * by `DONE_DELETE_MY_POST` too.
 */
export const openPostActions = (post: Post) => void postMenu.raise({ post: { ...post } })

/** Moves a post to another area of its planet. */
export const postMove = createPrompt<{ post: Post; areas: PostType[] }>()

/** A word after the post has gone out, and the way to the one who got it. */
export const sharedNote = createPrompt<{ receiver: Receiver }>({ seconds: 5 })
