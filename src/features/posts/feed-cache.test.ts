import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { commonApi, starApi } from '@/api'
import { lostNetwork } from '@/api/failures'
import type { Post } from '@/api/records/post'
import { genR2RSid } from '@/base/ids'
import { events } from '@/host/events'
import { files } from '@/host/files'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'
import { feedItemLru, forgetFeeds, isWhole, pinnedFeedCacheKeys } from './feed-cache'
import { feedPageTexts, readFeedCacheIndex, tidyFeedPages, writeFeedCacheIndex } from './feed-pages'
import { togglePostLike } from './like-post'
import { useFeed, type Feed, type ReadFeed } from './use-feed'

const PAGE = 10
const postAt = (place: number) =>
  ({ id: String(place), content: `post ${place}`, isLike: 0, likeCount: 3, userRole: { id: `by${place % 7}` } }) as Post

const read: ReadFeed = async (_, pageNum) =>
  ({
    data: {
      dataList: Array.from({ length: PAGE }, (_, row) => postAt((pageNum - 1) * PAGE + row)),
      extData: { hasMore: 1, lastSortKey: String(pageNum) },
    },
  }) as never

/** A feed of so many posts, each file written. */
async function openFeed(count: number, name = 'new') {
  let feed!: Feed
  const page = mount({
    setup: () => void (feed = useFeed(read, { name: () => name, isRecalled: true })),
    render: () => null,
  })
  while (feed.items.value.length < count) await feed.loadMore()
  await vi.waitFor(() => expect(feedPageTexts.size).toBe(0))
  const at = (...places: number[]) => places.map(place => feed.items.value.find(({ id }) => id === String(place))!)
  return { feed, page, at, whole: () => feed.items.value.filter(isWhole).length }
}

beforeEach(async () => {
  vi.restoreAllMocks()
  vi.spyOn(commonApi, 'eventInfo').mockResolvedValue(undefined)
  useUserStore().setUserRole({ id: 'me' })
  pinnedFeedCacheKeys.clear()
  await forgetFeeds()
})

it('keeps 120 posts of a long feed in memory, and fills others with all that has happened to them since', async () => {
  const { feed, at, whole } = await openFeed(1000)
  expect(whole()).toBe(120)
  expect(Object.keys(at(3)[0]!)).not.toContain('content')

  events.emit('DONE_POST_DETAIL_THUMB', { ...postAt(13), isLike: 1, likeCount: 4 }, 'me')
  events.emit('POST_CHANGED', { ...postAt(14), content: 'rewritten' })
  events.emit('followStatusChanged', { userRoleId: 'by5', action: 'follow', by: 'me' })
  events.emit('DONE_DELETE_MY_POST', postAt(16))
  useUserStore().setBlackList({ notViewSids: [genR2RSid(['me', 'by1'])] })
  await nextTick()
  expect(at(1, 15, 16)).toEqual([undefined, undefined, undefined])

  const reading = vi.spyOn(files, 'read')
  await feed.showAround!(at(13, 14, 12, 999))
  expect(reading).toHaveBeenCalledTimes(1)
  expect(at(13, 14, 12, 999)).toMatchObject([
    { content: 'post 13', isLike: 1, likeCount: 4 },
    { content: 'rewritten', likeCount: 3 },
    { content: 'post 12', followStatus: 1 },
    { content: 'post 999' },
  ])
  expect(feedItemLru.size).toBe(120)
})

it('never empties what is on the screen, nor a like that may have to be taken back', async () => {
  const { feed, at, whole } = await openFeed(10)
  let refuse!: (reason: Error) => void
  vi.spyOn(starApi, 'thumbupPost').mockReturnValue(new Promise((_, reject) => (refuse = reject)) as never)
  const liking = togglePostLike(at(2)[0]!).catch(() => {})
  await feed.showAround!(at(1))
  while (feed.items.value.length < 300) await feed.loadMore()
  expect(whole()).toBe(120)
  expect(at(1, 2, 3).map(isWhole)).toEqual([true, true, false])
  refuse(new Error('offline'))
  await liking
  expect(at(2)).toMatchObject([{ isLike: 0, likeCount: 3 }])
})

it('asks anew for what the device has lost, and removes what it can’t read', async () => {
  const offline = new Set(['12'])
  vi.spyOn(starApi, 'queryPostDetail').mockImplementation(async ({ id }) => {
    if (offline.delete(String(id))) throw lostNetwork()
    if (id === '22') throw { code: 1001, message: '帖子已被删除' }
    return { data: { ...postAt(Number(id)), likeCount: 9 } } as never
  })
  const { feed, at } = await openFeed(200)
  const [lost, damaged, partial] = [41, 11, 21].map(place => {
    const { __feedKey, __pageKey } = at(place)[0]!
    const name = `${__feedKey}::${__pageKey}`
    return { name, path: readFeedCacheIndex()[name]!.path }
  })
  await files.remove(lost!.path)
  await files.write(damaged!.path, new Blob(['[{"id":']))
  await files.write(partial!.path, new Blob([JSON.stringify([postAt(21)])]))
  events.emit('DONE_POST_DETAIL_THUMB', { ...postAt(41), likeCount: 4 }, 'me')
  const shown = () => at(41, 11, 12, 21, 22, 31).map(post => post && [post.content, post.likeCount])
  const [fromBackEnd, fromDevice] = [9, 3]
  await feed.showAround!(at(41, 11, 12, 21, 22, 31))
  await flushPromises()
  expect(shown()).toEqual([
    ['post 41', fromBackEnd],
    ['post 11', fromBackEnd],
    [undefined, undefined],
    ['post 21', fromDevice],
    undefined,
    ['post 31', fromDevice],
  ])
  await feed.showAround!(at(12))
  await flushPromises()
  expect(at(12)).toMatchObject([{ content: 'post 12' }])
  expect(readFeedCacheIndex()).toHaveProperty([lost!.name])
  expect(readFeedCacheIndex()).not.toHaveProperty([damaged!.name])
  expect(await files.list('_doc/feeds')).not.toContain(damaged!.path)
})

it('removes the pages that nobody will read again', async () => {
  const kept = async () => {
    const paths = Object.values(readFeedCacheIndex()).map(({ path }) => path)
    const found = await files.list('_doc/feeds')
    expect(found.filter(path => !paths.includes(path))).toEqual([])
    return [paths.length, found.length]
  }
  const { page, feed, at } = await openFeed(50)
  expect(await kept()).toEqual([5, 4]) // the next start begins with the first one
  await feed.renew()
  await vi.waitFor(() => expect(feedPageTexts.size).toBe(0))
  expect(at(3).every(isWhole)).toBe(true)
  page.unmount()
  await flushPromises()
  expect(await kept()).toEqual([1, 0])

  for (const name of ['a', 'b', 'c', 'd', 'e']) await openFeed(20, name)
  const earlier = Object.entries(readFeedCacheIndex()).map(([name, page]) => [name, { ...page, lastAccess: 1 }])
  writeFeedCacheIndex(Object.fromEntries(earlier))
  await files.write('_doc/feeds/unknown.json', new Blob(['[]']))
  await tidyFeedPages()
  expect(await kept()).toEqual([4, 0])

  await forgetFeeds()
  expect([await kept(), storage.get('STAR_FEED_FIRST_PAGES'), feedItemLru.size]).toEqual([[0, 0], '', 0])
})

it.each([
  ['entry', () => null],
  ['post', (name: string) => ({ name, path: '_doc/feeds/a.json', text: '[{}]' })],
])('opens a feed whose first page has a damaged %s on the device', async (_, damage) => {
  const { page, at } = await openFeed(10)
  const { __feedKey, __pageKey } = at(1)[0]!
  page.unmount()
  storage.set('STAR_FEED_FIRST_PAGES', [damage(`${__feedKey}::${__pageKey}`) as object])
  const { feed } = await openFeed(10)
  expect([feed.items.value.length, feed.failed.value]).toEqual([10, false])
})

it('keeps no page that comes after its account has signed out', async () => {
  let answer!: (page: unknown) => void
  const late: ReadFeed = () => new Promise(resolve => (answer = resolve as never))
  const page = mount({
    setup: () => void useFeed(late, { name: () => 'new', isRecalled: true }).loadMore(),
    render: () => null,
  })
  useUserStore().$patch({ user: { id: 'another' } })
  await forgetFeeds()
  page.unmount()
  answer(await read('', 1))
  await flushPromises()
  expect([storage.get('STAR_FEED_FIRST_PAGES'), readFeedCacheIndex()]).toEqual(['', {}])
})
