import type { CursorPage, Page } from '@/api/records/common'
import type { Post } from '@/api/records/post'
import { createPagedList } from '@/base/paged-list'
import { useUserStore } from '@/stores/user'
import { keepPosts, keptPosts } from './kept-posts'
import { usePostListSync } from './use-post-sync'

/** By cursor, or by the number of the page. */
export type ReadFeed = (lastSortKey: string, pageNum: number) => Promise<{ data: CursorPage<Post> | Page<Post> | null }>

/** Notes how authors look: avatars everywhere follow. */
export function noteAuthors(posts: Post[]) {
  const { updateUserAvatarCache } = useUserStore()
  for (const { userRole, itemMap } of posts) {
    const { id: userRoleId, roleHeadIcon, roleName } = userRole
    updateUserAvatarCache({ userRoleId, roleHeadIcon, roleName, itemMap })
  }
}

/**
 * In set-up: a list of posts, read page by page, that follows what happens to them anywhere in the app. With `keepAs`
 * the device keeps its first page: it is there at once at the next start, and without a network. It is read anew at once.
 */
export function useFeed(read: ReadFeed, keepAs?: () => string) {
  const kept = keepAs ? keptPosts(keepAs()) : []
  noteAuthors(kept)
  const list = createPagedList<Post>({
    kept,
    async load({ lastSortKey, pageNum }) {
      const known = heard.length
      const { data } = await read(lastSortKey, pageNum)
      const posts = data?.dataList ?? []
      for (const tell of heard.slice(known)) tell(posts) // the page was asked for before
      noteAuthors(posts)
      if (keepAs && !lastSortKey) keepPosts(keepAs(), posts)
      return data
    },
  })
  const heard = usePostListSync(list)
  if (kept.length) void list.loadMore()
  return list
}
