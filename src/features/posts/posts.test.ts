/*
 * Checks how likes, follows, blocks and reply marks reach posts that are already on show. One
 * group of tests emits events or changes the user store and looks at the lists from openLists;
 * another mounts useFeed with a scripted read and counts or answers its calls. Changes to the
 * store are followed by flushPromises before the assertion. The role is set again before each test
 * but the block lists are not, so the tests about hidden authors begin by setting them.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { commonApi, starApi } from '@/api'
import type { Post, PostReply } from '@/api/records/post'
import { genR2RSid } from '@/base/ids'
import { events } from '@/host/events'
import { useUserStore } from '@/stores/user'
import { togglePostLike } from './like-post'
import { writeFeedPage } from './feed-pages'
import { markReply, ReplyMark, shownLikes } from './reply-marks'
import { useFeed, type ReadFeed } from './use-feed'
import { usePostListSync } from './use-post-sync'

const postBy = (author: string, fields: Partial<Post> = {}) =>
  ({ id: '1', isLike: 0, likeCount: 3, userRole: { id: author }, fansStatus: 1, ...fields }) as Post

/** The lists of two pages, each with copies of its own. */
function openLists(...posts: Post[]) {
  // Cloned for each list, so that a change made in one can't show in the other through a shared
  // object.
  const lists = [1, 2].map(() => ({ items: ref(structuredClone(posts)) }))
  lists.forEach(list =>
    mount({
      // The sync runs in the set-up of a mounted component. Its last argument is the role that the
      // list is seen as, the same id that beforeEach gives the store, so a like by default counts
      // as the reader's own.
      setup: () =>
        usePostListSync(
          list as never,
          () => {},
          () => 'me',
        ),
      render: () => null,
    }),
  )
  return lists.map(({ items }) => items)
}

beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(commonApi, 'eventInfo').mockResolvedValue(undefined)
  useUserStore().setUserRole({ id: 'me' })
})

it('a like shows in every list at once; taps while it is told count; a refused one is taken back everywhere', async () => {
  const [here, there] = openLists(postBy('a'))
  const state = () => [here, there].map(list => `${list!.value[0]!.isLike}/${list!.value[0]!.likeCount}`)
  // Kept outside the promise, so that the test decides when the back end answers the first like.
  let answer!: (value?: unknown) => void
  const like = vi.spyOn(starApi, 'thumbupPost').mockReturnValue(new Promise(resolve => (answer = resolve)) as never)
  const unlike = vi.spyOn(starApi, 'unthumbPost').mockResolvedValue({} as never)

  const telling = togglePostLike(here!.value[0]!)
  expect(state()).toEqual(['1/4', '1/4'])
  // Tapped on the other list's copy while the like is still unanswered. This must resolve without
  // waiting for that answer, or the test would hang here.
  await togglePostLike(there!.value[0]!)
  expect(state()).toEqual(['0/3', '0/3'])
  answer()
  await telling
  // The second tap was not lost: once the like had been answered, the back end was told of its
  // withdrawal too, once each.
  expect([like.mock.calls.length, unlike.mock.calls.length]).toEqual([1, 1])

  like.mockRejectedValue(new Error('offline'))
  await expect(togglePostLike(here!.value[0]!)).rejects.toThrow('offline')
  // The refused like had gone from 0/3 to 1/4, and both copies are back where they were.
  expect(state()).toEqual(['0/3', '0/3'])
})

it('lists follow what is said of a post, an author or a comment, and nothing else', async () => {
  const reply = { id: 'r', selfLike: 3, replyLikeCount: 1, realReplyUnLikeCount: 0 } as PostReply
  const [list] = openLists(
    postBy('a', { godReplyList: [reply] }),
    postBy('b', { id: '2' }),
    postBy('a', { id: '3' }),
    postBy('b', { id: '4' }),
  )
  events.emit('POST_GONE', '4')
  events.emit('followStatusChanged', { userRoleId: 'a', action: 'follow', by: 'me' })
  // Followed by a role other than the list's own, so post 2 must keep an undefined status.
  events.emit('followStatusChanged', { userRoleId: 'b', action: 'follow', by: 'another role' })
  expect(list!.value.map(post => post.mutualFollowStatus)).toEqual([1, undefined, 1])
  events.emit('DONE_ROLE_POST_UPDATE', { roleUserId: 'b', postId: '2', action: '设为私密' })
  expect(list!.value.map(post => post.isPrivate)).toEqual([undefined, 1, undefined])
  events.emit('POST_CHANGED', postBy('b', { id: '2', content: '改过了' }))
  // The changed post carries no isPrivate, so the 1 set just before must survive: the new fields
  // are merged in and don't replace the whole post.
  expect(list!.value[1]).toMatchObject({ content: '改过了', isPrivate: 1 })
  // Two marks on the same comment, first by the list's role and then by another. The count follows
  // both, up to 3, but selfLike stays at the 1 of the first.
  events.emit('DONE_POST_DETAIL_TOPCOMMENT_THUMB', postBy('a'), { ...reply, selfLike: 1, replyLikeCount: 2 }, 'me')
  events.emit(
    'DONE_POST_DETAIL_TOPCOMMENT_THUMB',
    postBy('a'),
    { ...reply, selfLike: 2, replyLikeCount: 3 },
    'another role',
  )
  expect(list!.value[0]!.godReplyList[0]).toMatchObject({ selfLike: 1, replyLikeCount: 3 })
  // Someone else's like brings the new count of 7, while isLike still tells of the reader alone.
  events.emit('DONE_POST_DETAIL_THUMB', postBy('a', { isLike: 1, likeCount: 7 }), 'another role')
  expect(list!.value[0]).toMatchObject({ isLike: 0, likeCount: 7 })
  // A block between another role and the author hides nothing here; the same block by "me" below
  // removes posts 1 and 3.
  useUserStore().setBlackList({ sids: [genR2RSid(['another role', 'a'])] })
  await flushPromises()
  expect(list!.value.map(post => post.id)).toEqual(['1', '2', '3'])
  useUserStore().setBlackList({ sids: [genR2RSid(['me', 'a'])] })
  await flushPromises()
  expect(list!.value.map(post => post.id)).toEqual(['2'])
  events.emit('DONE_DELETE_MY_POST', postBy('b', { id: '2' }))
  await flushPromises()
  expect(list!.value).toEqual([])
})

it('signs the posts of the role anew', async () => {
  const [list] = openLists(postBy('me'), postBy('a', { id: '2' }))
  // Only the signature is given, and the role keeps its id, by which its own post is found.
  useUserStore().setUserRole({ signature: '桃子真甜' })
  await flushPromises()
  expect(list!.value.map(({ userRole }) => userRole.signature)).toEqual(['桃子真甜', undefined])
})

it('shows nothing of an author whom the user wants to see no more, and all where it stood once that has changed', async () => {
  const { blackList, isUnwanted, setBlackList } = useUserStore()
  setBlackList({ sids: [], notViewSids: [] })
  // Authors by id: 0 a, 1 b, 2 a, 3 a, 4 b. The ids are single digits, so comparing them as
  // strings keeps their order.
  const written = ['a', 'b', 'a', 'a', 'b'].map((author, place) => postBy(author, { id: String(place), itemMap: {} }))
  const read = async (after: string) => {
    // Plays the back end, which leaves out unwanted authors before it cuts a page of two.
    const seen = written.filter(({ id, userRole }) => id > after && !isUnwanted(userRole.id))
    // The key is the id of the page's second post. With nobody hidden the pages are 0 1, then 2 3,
    // then 4 alone, which ends the list with an empty key.
    const lastSortKey = seen[1]?.id ?? ''
    return { data: { dataList: structuredClone(seen.slice(0, 2)), extData: { hasMore: seen.length > 2, lastSortKey } } }
  }
  let feed!: ReturnType<typeof useFeed>
  mount({ setup: () => void (feed = useFeed(read as never)), render: () => null })
  for (let page = 1; page <= 3; page++) await feed.loadMore()
  const shown = async (...unwanted: string[]) => {
    // Replaces the whole list of unwanted authors, so calling shown with no names brings everyone
    // back.
    blackList.notViewSids = unwanted.map(author => genR2RSid(['me', author]))
    await flushPromises()
    return [feed.items.value.map(({ id }) => id).join(''), feed.finished.value]
  }
  expect(await shown('a')).toEqual(['14', true])
  expect(await shown()).toEqual(['01234', true])
  expect(await shown('a', 'b')).toEqual(['', true])
  // After a list that had become empty only the first page of two is expected, not all five as
  // before.
  expect((await shown())[0]).toBe('01')
})

it('reads a list anew for another role once, whomever the one before had put aside', async () => {
  const { setBlackList, setUserRole } = useUserStore()
  const feeds = [1, 2].map(() => {
    const read = vi.fn(async () => ({ data: { dataList: [postBy('b', { itemMap: {} })] } }))
    let feed!: ReturnType<typeof useFeed>
    mount({ setup: () => void (feed = useFeed(read as never)), render: () => null })
    return { read, feed }
  })
  // The feeds hold only posts by b, so hiding a never changes what they show, just whether they
  // read again.
  setBlackList({ sids: [], notViewSids: [genR2RSid(['me', 'a'])] })
  for (const { feed } of feeds) await feed.loadMore()
  setUserRole({ id: 'other' })
  // Only the first feed is refreshed by hand; the second has to notice the new role by itself.
  await feeds[0]!.feed.refresh()
  setBlackList({ notViewSids: [] })
  await flushPromises()
  // One read for the old role and one for the new in both feeds: neither the refresh by hand nor
  // the changed block list may add a third.
  expect(feeds.map(({ read }) => read.mock.calls.length)).toEqual([2, 2])
})

it('shows the posts of the last start until those of now have come, and takes back no like that was given meanwhile', async () => {
  vi.spyOn(starApi, 'thumbupPost').mockResolvedValue({} as never)
  const known: Partial<Post> = { itemMap: {}, isLike: 0, likeCount: 3 }
  const { user, userRole } = useUserStore()
  const kept = ['1', '2'].map(id => postBy('a', { ...known, id }))
  // The key is made of user, role and feed name, and has to match what useFeed looks up for "new".
  writeFeedPage(`${user.id} ${userRole.id} new`, kept, true)
  let answer = (_: Awaited<ReturnType<ReadFeed>>) => {}
  let feed!: ReturnType<typeof useFeed>
  const read = () => new Promise<Awaited<ReturnType<ReadFeed>>>(resolve => (answer = resolve))
  const setup = () => void (feed = useFeed(read, { name: () => 'new', isRecalled: true }))
  mount({ setup, render: () => null })
  expect(feed.items.value.map(post => post.id)).toEqual(['1', '2'])
  // Liked while the read is still open, so the answer below, with post 1 not liked, is already out
  // of date.
  await togglePostLike(feed.items.value[0]!)
  const posts = ['3', '1', '2'].map(id => postBy('a', { ...known, id, ...(id === '2' && { isLike: 1 }) }))
  answer({ data: { dataList: posts, extData: { hasMore: 0, lastSortKey: '' } } as never })
  await flushPromises()
  // Post 1 keeps the like given here, and post 2, untouched meanwhile, takes its like from the
  // answer.
  expect(feed.items.value.map(({ id, isLike }) => [id, isLike])).toEqual([
    ['3', 0],
    ['1', 1],
    ['2', 1],
  ])
})

// After the title come the mark before, the one tapped, the one expected, and the likes and
// dislikes expected from 2 and 5.
it.each([
  ['a first like', undefined, ReplyMark.LIKED, 1, 3, 5],
  ['a like in place of a dislike', ReplyMark.DISLIKED, ReplyMark.LIKED, 1, 3, 4],
  ['a like taken back', ReplyMark.LIKED, ReplyMark.LIKED, 3, 1, 5],
  ['a dislike in place of a like', ReplyMark.LIKED, ReplyMark.DISLIKED, 2, 1, 6],
] as const)('marks a comment: %s', async (_, selfLike, mark, marked, likes, dislikes) => {
  const evaluate = vi.spyOn(starApi, 'evaluatePostReply').mockResolvedValue({} as never)
  const before = { id: 'r', selfLike, replyLikeCount: 2, realReplyUnLikeCount: 5 } as PostReply
  const reply = { ...before }
  expect(await markReply(reply, mark, 'me')).toBe(true)
  expect(reply).toMatchObject({ selfLike: marked, replyLikeCount: likes, realReplyUnLikeCount: dislikes })
  // The dislikes outnumber the likes in every row, as in 3 - 5, and the shown number stops at 0.
  expect(shownLikes(reply)).toBe(0)

  evaluate.mockRejectedValue(new Error('offline'))
  const refused = { ...before }
  expect(await markReply(refused, mark, 'me')).toBe(false)
  expect(refused).toEqual(before)
})
