import type { Post } from '@/api/records/post'
import { uniqueId } from '@/base/random-ids'
import { files } from '@/host/files'
import { whenIdle } from '@/host/layout'
import { storage } from '@/host/storage'

/** The pages of feeds on the device: a file each with its whole posts, and an index of them. */
const FOLDER = '_doc/feeds'
/** Posts of further pages stay in memory. */
const MOST_PAGES = 500

interface KeptPage {
  path: string
  /** In ms. */
  lastAccess: number
}
/** By `pageName`. */
type FeedCacheIndex = Record<string, KeptPage>

export const pageName = (feedKey?: string, pageKey?: string) => `${feedKey}::${pageKey}`
const feedOf = (name: string) => name.split('::')[0]

export const readFeedCacheIndex = (): FeedCacheIndex => storage.record<KeptPage>('STAR_FEED_CACHE_INDEX')
export const writeFeedCacheIndex = (index: FeedCacheIndex) => storage.set('STAR_FEED_CACHE_INDEX', index)

/** The next start begins with these pages. They lie in the storage until newer ones come: to read a file takes too long. */
interface FirstPage {
  name: string
  path: string
  text: string
}
const MOST_FIRST_PAGES = 4
/** A damaged one is left out: it would keep the feed from opening. */
const firstPages = () =>
  storage
    .list<FirstPage | null>('STAR_FEED_FIRST_PAGES')
    .filter(first => first?.name && first.path && first.text) as FirstPage[]
export const isFirstPage = (name: string) => firstPages().some(first => first.name === name)

/** By path: what the device has not taken yet, or has no room for. */
export const feedPageTexts = new Map<string, string>()

/** Empty when there is none, or none that can be read. */
export const readFeedPageText = async (path: string) =>
  feedPageTexts.get(path) ?? firstPages().find(first => first.path === path)?.text ?? files.read(path).catch(() => '')

export async function removeFeedPageFile(path: string) {
  feedPageTexts.delete(path)
  await files.remove(path).catch(() => {}) // the next start removes it
}

async function writeFile(path: string) {
  const text = feedPageTexts.get(path)
  if (text === undefined) return // it has gone meanwhile
  await files.write(path, new Blob([text]))
  feedPageTexts.delete(path)
}

function writeSoon(path: string, text: string) {
  feedPageTexts.set(path, text)
  whenIdle(() => writeFile(path).catch(error => console.warn('A page of a feed stays in memory', error)))
}

function writeFirst(page: FirstPage) {
  const earlier = firstPages()
  const others = earlier.filter(({ name }) => feedOf(name) !== feedOf(page.name)).slice(0, MOST_FIRST_PAGES - 1)
  storage.set('STAR_FEED_FIRST_PAGES', [page, ...others])
  // Their posts may still be listed.
  for (const { path, text } of earlier.filter(first => !others.includes(first))) writeSoon(path, text)
}

/** Answers the key of the page; none when there are too many. */
export function writeFeedPage(feedKey: string, posts: Post[], isFirst = false) {
  const index = readFeedCacheIndex()
  if (!isFirst && Object.keys(index).length >= MOST_PAGES) return undefined
  const pageKey = uniqueId()
  const name = pageName(feedKey, pageKey)
  const path = `${FOLDER}/${pageKey}.json`
  const text = JSON.stringify(posts)
  if (isFirst) writeFirst({ name, path, text })
  else writeSoon(path, text)
  writeFeedCacheIndex({ ...index, [name]: { path, lastAccess: Date.now() } })
  return pageKey
}

export async function removeFeedPages(isOutdated: (name: string, page: KeptPage) => boolean) {
  const pages = Object.entries(readFeedCacheIndex())
  const outdated = pages.filter(page => isOutdated(...page))
  if (!outdated.length) return
  writeFeedCacheIndex(Object.fromEntries(pages.filter(page => !outdated.includes(page))))
  await Promise.all(outdated.map(([, { path }]) => removeFeedPageFile(path)))
}

function parsePosts(text: string): Post[] | undefined {
  try {
    const posts: unknown = JSON.parse(text)
    return Array.isArray(posts) && posts.every(post => post?.userRole) ? posts : undefined
  } catch {
    return undefined
  }
}

/** The whole posts of a page; none when the device has lost it. What can't be read any more is removed. */
export async function readFeedPage(name: string) {
  const page = readFeedCacheIndex()[name]
  const text = page && (await readFeedPageText(page.path))
  if (!text) return []
  const posts = parsePosts(text)
  if (!posts) await removeFeedPages(other => other === name)
  const index = readFeedCacheIndex()
  if (index[name]) writeFeedCacheIndex({ ...index, [name]: { ...page, lastAccess: Date.now() } })
  return posts ?? []
}

/** Notes on the posts where they lie on the device. */
export function markPosts(posts: Post[], __feedKey: string, __pageKey: string) {
  for (const post of posts) {
    const __cacheKey = pageName(__feedKey, post.id)
    Object.assign(post, { __feedKey, __pageKey, __cacheKey, __hydrated: true, __authorId: post.userRole.id })
  }
  return posts
}

/** The first posts of a feed, as the device has last seen them. */
export function recallFeed(feedKey: string) {
  const { name, text } = firstPages().find(first => feedOf(first.name) === feedKey) ?? {}
  return name && text ? markPosts(parsePosts(text) ?? [], feedKey, name.slice(pageName(feedKey, '').length)) : []
}

const startedAt = Date.now()

/** Of earlier starts only the first pages are of use. */
export async function tidyFeedPages() {
  const found = await files.list(FOLDER)
  await removeFeedPages((name, { lastAccess }) => lastAccess < startedAt && !isFirstPage(name))
  const known = Object.values(readFeedCacheIndex()).map(({ path }) => path)
  await Promise.all(found.filter(path => !known.includes(path)).map(removeFeedPageFile))
}

export async function forgetFeedPages() {
  feedPageTexts.clear()
  storage.remove('STAR_FEED_CACHE_INDEX')
  storage.remove('STAR_FEED_FIRST_PAGES')
  await files.remove(FOLDER)
}
