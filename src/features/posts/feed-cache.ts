import type { FeedMarks, Post } from '@/api/records/post'
import { singleFlight } from '@/base/single-flight'
import { forgetFeedPages, pageName, readFeedPage } from './feed-pages'
import { readPost } from './read-post'

/**
 * Long feeds stay light: only the posts that were used last are whole. The others are emptied where they stand in their
 * lists, and filled from the device (`feed-pages.ts`) before the reader comes back to them.
 */
const MOST_WHOLE = 120

/** Whole posts of all feeds by their `__cacheKey`, the one used longest ago in front. */
export const feedItemLru = new Map<string, Post>()
/** Posts around the screen are never emptied. */
export const pinnedFeedCacheKeys = new Set<string>()
/** Nor are those that wait for an answer. */
const heldKeys: string[] = []

/** What remains of an emptied post. */
const lasting: Record<keyof FeedMarks | 'id', true> = {
  id: true,
  __feedKey: true,
  __pageKey: true,
  __cacheKey: true,
  __hydrated: true,
  __authorId: true,
}

export const isWhole = ({ __hydrated }: Post) => __hydrated !== false

export function touchFeedItem(item: Post) {
  const key = item.__cacheKey
  if (!key) return
  feedItemLru.delete(key)
  feedItemLru.set(key, item)
}

export function dehydrateFeedItem(item: Post) {
  for (const field of Object.keys(item)) if (!(field in lasting)) delete item[field as keyof Post]
  item.__hydrated = false
}

export function evictFeedItems() {
  for (const [key, item] of feedItemLru) {
    if (feedItemLru.size <= MOST_WHOLE) return
    if (pinnedFeedCacheKeys.has(key) || heldKeys.includes(key)) continue
    feedItemLru.delete(key)
    dehydrateFeedItem(item)
  }
}

/** For what is done with a post and may have to be taken back: it stays whole until then. */
export async function holdFeedItem<Result>({ __cacheKey = '' }: Post, work: Promise<Result>) {
  heldKeys.push(__cacheKey)
  try {
    return await work
  } finally {
    heldKeys.splice(heldKeys.indexOf(__cacheKey), 1)
  }
}

function fill(post: Post, record: Post) {
  Object.assign(post, record, { __hydrated: true })
  touchFeedItem(post)
}

/** The device has lost it. */
async function readAgain(post: Post) {
  const record = await singleFlight(`lost post ${post.__cacheKey}`, () => readPost(post.id))
  if (record && !isWhole(post)) fill(post, record)
}

/**
 * Fills the emptied ones of the given posts. `tellNews` hears of each at once, to bring it from when its page was kept to
 * now. Those that the device has lost follow from the back end.
 */
export async function hydrateFeedItems(items: Post[], tellNews: (item: Post) => void = () => {}) {
  const emptied = new Map<string, Post[]>()
  for (const item of items) {
    const name = pageName(item.__feedKey, item.__pageKey)
    if (isWhole(item)) touchFeedItem(item)
    else emptied.set(name, [...(emptied.get(name) ?? []), item])
  }
  for (const [name, posts] of emptied) {
    const records = new Map((await readFeedPage(name)).map(record => [String(record.id), record]))
    for (const post of posts) {
      if (isWhole(post)) continue // who has filled it meanwhile may have changed it, too
      const record = records.get(String(post.id))
      if (record) {
        fill(post, record)
        tellNews(post)
      } else void readAgain(post)
    }
  }
  evictFeedItems()
  return items
}

/** Nothing of an account that has signed out is left, in memory or on the device. */
export async function forgetFeeds() {
  feedItemLru.clear()
  await forgetFeedPages()
}
