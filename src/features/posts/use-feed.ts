import type { CursorPage, Page } from '@/api/records/common'
import type { Post } from '@/api/records/post'
import { createPagedList } from '@/base/paged-list'
import { useUserStore } from '@/stores/user'
import { recallFeed } from './feed-pages'
import { useFeedPages } from './use-feed-pages'
import { usePostListSync } from './use-post-sync'

/** By cursor, or by the number of the page. */
export type ReadFeed = (lastSortKey: string, pageNum: number) => Promise<{ data: CursorPage<Post> | Page<Post> | null }>

/** Notes how authors look: avatars everywhere follow. */
function noteAuthors(posts: Post[]) {
  const { updateUserAvatarCache } = useUserStore()
  for (const { userRole, itemMap } of posts) {
    const { id: userRoleId, roleHeadIcon, roleName } = userRole
    updateUserAvatarCache({ userRoleId, roleHeadIcon, roleName, itemMap })
  }
}

export type Feed = ReturnType<typeof useFeed>

interface Keeping {
  /** What the feed shows. Every role sees it with its own likes and follows. */
  name: () => string
  /** It begins with its first page as the device has last seen it: at once, and without a network. It is read anew at once. */
  isRecalled?: boolean
}

/**
 * In set-up: a list of posts, read page by page, that follows what happens to them anywhere in the app. One that may grow
 * long is kept: the device holds its pages, and whoever draws it tells what lies around the screen by `showAround`.
 */
export function useFeed(read: ReadFeed, keeping?: Keeping) {
  const { user, userRole } = useUserStore()
  const feedKey = () => keeping && `${user.id} ${userRole.id} ${keeping.name()}`
  const kept = keeping?.isRecalled ? recallFeed(feedKey()!) : []
  noteAuthors(kept)
  let viewer = ''
  const list = createPagedList<Post>({
    kept,
    async load({ lastSortKey, pageNum }) {
      const known = heard.length
      const key = feedKey()
      if (pageNum === 1) viewer = userRole.id
      const { data } = await read(lastSortKey, pageNum)
      const posts = data?.dataList ?? []
      for (const tell of heard.slice(known)) tell(posts) // the page was asked for before
      noteAuthors(posts)
      if (key && key === feedKey() && posts.length)
        pages?.keep(posts, key, Boolean(keeping?.isRecalled) && !lastSortKey)
      return data
    },
  })
  const heard = usePostListSync(
    list,
    () => {
      if (list.busy.value || !list.items.value.length) return list.refresh()
      return keeping ? list.renew() : list.reread()
    },
    () => viewer,
  )
  const pages = keeping && useFeedPages(list, heard)

  if (kept.length) void list.loadMore()
  return { ...list, showAround: pages?.showAround }
}
