import type { Post, PostReply } from '@/api/records/post'
import { useUserStore } from '@/stores/user'

const MOST = 5

/** Names what is answered: a post, or one of its comments. */
export const targetOf = (post: Pick<Post, 'id'>, reply?: Pick<PostReply, 'id'> | null) =>
  reply?.id ? `reply-${reply.id}` : `post-${post.id}`

export const replyDraft = (target: string) => useUserStore().userDraft.replyDraftList[target] ?? ''

/** Until the sign-out. The one that was begun first goes when there are too many. */
export function keepReplyDraft(target: string, text: string) {
  const drafts = { ...useUserStore().userDraft.replyDraftList, [target]: text }
  const left = Object.entries(drafts).filter(([, text]) => text)
  useUserStore().setUserDraft({ replyDraftList: Object.fromEntries(left.slice(-MOST)) })
}
