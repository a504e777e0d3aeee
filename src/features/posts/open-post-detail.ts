import type { Post } from '@/api/records/post'
import { sameId } from '@/base/ids'
import type { PostQuery } from '@/core/queries'
import { pages } from '@/host/pages'

interface Opening {
  /** The kind of list that shows the post: 1 most, 2 the planet's feed, 3 that of friends. */
  from?: PostQuery['requestSource']
  /** Opens the composer or the gifts at once. */
  intent?: PostQuery['intent']
}

let opened: Partial<Post> = {}

/** A post as the list had it that has just led to it: its page shows that until the newest has come. */
export const openedPost = (id: string) =>
  sameId(opened.id, id) && opened.userRole ? ({ ...opened } as Post) : undefined

export function openPostDetail(post: Pick<Post, 'id'> & Partial<Post>, { from = 1, intent }: Opening = {}) {
  const { id, video, replyCount, currentIsTop } = post
  opened = post
  return pages.open(video ? 'pages/star/star-video-detail' : 'pages/star/star-post-detail', {
    id,
    requestSource: from,
    replyCount,
    currentIsTop,
    intent,
  })
}
