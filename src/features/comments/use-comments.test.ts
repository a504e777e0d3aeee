import { flushPromises, mount } from '@vue/test-utils'
import { ref } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { starApi } from '@/api'
import type { Post, PostReply } from '@/api/records/post'
import type { UserRole } from '@/api/records/role'
import { useComments } from './use-comments'

vi.mock('@/components/page-shell/use-page-shell', () => ({ usePageShell: () => ({}) }))

const role = ref({} as UserRole)
const clickCommentInternal = vi.fn()
/** The comments of a post, as a page shows them. */
function openPost(id = 'p') {
  let comments!: ReturnType<typeof useComments>
  const post = () => ({ id, userRole: { id: 'author' } }) as Post
  mount({
    setup: () => void (comments = useComments({ post, role: () => role.value, interaction: { clickCommentInternal } })),
    render: () => null,
  })
  void comments.list.loadMore()
  return comments
}

const userRoleFrom = { id: 'writer', roleHeadIcon: '', roleName: '' }
beforeEach(() => void vi.restoreAllMocks())

it('lets a like of another role wait until it is known what that role has liked', async () => {
  const liked: Record<string, number> = { first: 1, second: 3 }
  const answers: (() => void)[] = []
  vi.spyOn(starApi, 'queryLevelReplyList').mockImplementation((({ myUserRoleId }: { myUserRoleId: string }) => {
    const comment = { id: 'c', userRoleFrom, replyCount: 0, selfLike: liked[myUserRoleId], replyLikeCount: 1 }
    const page = { dataList: [comment], extData: { lastSortKey: '', hasMore: 0 } }
    return new Promise(resolve => answers.push(() => resolve({ data: page })))
  }) as never)
  const evaluate = vi.spyOn(starApi, 'evaluatePostReply').mockResolvedValue({} as never)
  const answer = async () => {
    answers.forEach(answer => answer())
    await flushPromises()
  }

  role.value = { id: 'first' } as UserRole
  const comments = openPost()
  await answer()

  role.value = { id: 'second' } as UserRole
  void comments.readMarks()
  const comment = comments.list.items.value[0] as PostReply
  void comments.mark(comment, 1)
  await flushPromises()
  expect(evaluate).not.toHaveBeenCalled()
  await answer()
  expect([comment.selfLike, comment.replyLikeCount]).toEqual([1, 2])
})

it('pins a comment on every page that shows it, above new ones, and takes it down when that is refused', async () => {
  vi.spyOn(starApi, 'queryLevelReplyList').mockImplementation((async () => {
    const comments = [
      { id: 'best', labelType: 3, createdAt: '2026-12-01 08:00:00' },
      { id: 'newest', createdAt: '2026-12-03 08:00:00' },
      { id: 'older', createdAt: '2026-12-02 08:00:00' },
    ].map(comment => ({ userRoleFrom, replyCount: 0, ...comment }))
    return { data: { dataList: comments, extData: { lastSortKey: '', hasMore: 0 } } }
  }) as never)
  const request = vi.spyOn(starApi, 'pinPostReply').mockResolvedValue({} as never)

  role.value = { id: 'author' } as UserRole
  const [page, beneath] = [openPost(), openPost()]
  await flushPromises()
  const ids = ({ list }: typeof page) => list.items.value.map(({ id }) => id)
  const pin = (id: string) => page.pin(page.list.items.value.find(comment => comment.id === id)!)
  await pin('older')
  expect([ids(page), ids(beneath)]).toEqual([
    ['older', 'best', 'newest'],
    ['older', 'best', 'newest'],
  ])

  const retData = { id: 'new', userRoleFrom, labelType: 0, createdAt: '2026-12-04 08:00:00' }
  clickCommentInternal.mockImplementation(({ reloadPageData }) =>
    reloadPageData({ extra: { userRole: role.value }, retData }),
  )
  await page.write()
  expect(ids(page)).toEqual(['older', 'best', 'new', 'newest'])

  request.mockRejectedValue(new Error('no network'))
  await pin('newest')
  expect(ids(page)).toEqual(['older', 'best', 'new', 'newest'])
  request.mockResolvedValue({} as never)
  await pin('older')
  expect(ids(page)).toEqual(['best', 'new', 'newest', 'older'])

  // A lost answer is waited for: the older pin would come last.
  let answer = () => {}
  request.mockClear().mockReturnValueOnce(new Promise((_, reject) => (answer = () => reject(new Error('refused')))))
  const both = [pin('newest'), pin('new')]
  await flushPromises()
  expect(request).toHaveBeenCalledOnce()
  answer()
  await Promise.all(both)
  expect([request.mock.calls.length, ids(page)[0]]).toEqual([2, 'new'])

  // Whatever has been pinned elsewhere meanwhile.
  const other = openPost('q')
  await flushPromises()
  request.mockRejectedValueOnce(new Error('refused'))
  await Promise.all([pin('newest'), other.pin(other.list.items.value[0]!)])
  expect(ids(page)[0]).toBe('new')
})

it('keeps what the user writes while the comments are on their way', async () => {
  const written = { id: 'new', userRoleFrom, labelType: 0, createdAt: '2026-12-04 08:00:00' }
  const known: object[] = []
  const answers: (() => void)[] = []
  vi.spyOn(starApi, 'queryLevelReplyList').mockImplementation((() => {
    const data = { dataList: [...known], extData: { lastSortKey: '', hasMore: 0 } }
    return new Promise(resolve => answers.push(() => resolve({ data })))
  }) as never)
  clickCommentInternal.mockImplementation(({ reloadPageData }) => {
    known.push(written)
    reloadPageData({ extra: { userRole: role.value }, retData: written })
  })
  const { list, write } = openPost()
  await write()
  while (list.busy.value) {
    answers.shift()?.()
    await flushPromises()
    expect(list.items.value.map(({ id }) => id)).toEqual(['new'])
  }
})
