import type { Post } from '@/api/records/post'
import type { PostQuery } from '@/core/queries'
import { pages } from '@/host/pages'

interface Opening {
  /** The kind of list that shows the post: 1 most, 2 the planet's feed, 3 that of friends. */
  from?: PostQuery['requestSource']
  /** Opens the composer or the gifts at once. */
  intent?: PostQuery['intent']
}

export const openPostDetail = (
  { id, video, replyCount, currentIsTop }: Pick<Post, 'id'> & Partial<Post>,
  { from = 1, intent }: Opening = {},
) =>
  pages.open(video ? 'pages/star/star-video-detail' : 'pages/star/star-post-detail', {
    id,
    requestSource: from,
    replyCount,
    currentIsTop,
    intent,
  })
