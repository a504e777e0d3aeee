import { onUnmounted, watch } from 'vue'
import type { Post } from '@/api/records/post'
import type { PagedList } from '@/base/paged-list'
import { createDebounce } from '@/base/timing'
import {
  evictFeedItems,
  feedItemLru,
  hydrateFeedItems,
  isWhole,
  pinnedFeedCacheKeys,
  touchFeedItem,
} from './feed-cache'
import { isFirstPage, markPosts, pageName, removeFeedPages, writeFeedPage } from './feed-pages'
import type { PostNews } from './use-post-sync'

/** In ms: by then the list has taken what came for it, or refused it. */
const SETTLED = 1000

/** In set-up: keeps the posts of a list on the device, and only those around the reader in memory. */
export function useFeedPages({ items }: Pick<PagedList<Post>, 'items'>, heard: PostNews[]) {
  /** By the names of the pages: how much had been told when each was kept. */
  const toldBefore = new Map<string, number>()
  const nameOf = (post: Post) => pageName(post.__feedKey, post.__pageKey)
  for (const recalled of items.value) toldBefore.set(nameOf(recalled), 0)

  const bringUpToDate = (post: Post) => heard.slice(toldBefore.get(nameOf(post))).forEach(tell => tell([post]))

  function removeUnused(listed: Post[]) {
    const used = new Set(listed.map(nameOf))
    void removeFeedPages(name => toldBefore.has(name) && !used.has(name) && !isFirstPage(name))
  }

  const settle = createDebounce()
  watch(items, listed => {
    for (const post of listed) if (isWhole(post) && feedItemLru.get(post.__cacheKey!) !== post) touchFeedItem(post)
    evictFeedItems()
    settle(() => removeUnused(items.value), SETTLED)
  })

  let near: Post[] = []
  let isFilling = false
  /** Feeds behind other tabs keep theirs: a swipe shows them at once. */
  function pin(posts: Post[]) {
    for (const { __cacheKey } of near) pinnedFeedCacheKeys.delete(__cacheKey!)
    near = posts
    for (const { __cacheKey } of near) if (__cacheKey) pinnedFeedCacheKeys.add(__cacheKey)
  }

  onUnmounted(() => {
    settle.cancel()
    pin([])
    evictFeedItems()
    removeUnused([])
  })

  return {
    /** Before the list takes them. */
    keep(posts: Post[], feedKey: string, isFirst: boolean) {
      const pageKey = writeFeedPage(feedKey, posts, isFirst)
      if (!pageKey) return
      toldBefore.set(pageName(feedKey, pageKey), heard.length)
      markPosts(posts, feedKey, pageKey)
    },

    /** What lies around the screen is whole, or about to be. */
    async showAround(posts: Post[]) {
      pin(posts)
      if (isFilling) return
      isFilling = true
      try {
        // The reader may have gone on meanwhile.
        for (let filled: Post[] = []; filled !== near;) filled = await hydrateFeedItems(near, bringUpToDate)
      } finally {
        isFilling = false
      }
    },
  }
}
