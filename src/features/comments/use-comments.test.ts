import { flushPromises, mount } from '@vue/test-utils'
import { ref } from 'vue'
import { expect, it, vi } from 'vitest'
import { starApi } from '@/api'
import type { Post, PostReply } from '@/api/records/post'
import type { UserRole } from '@/api/records/role'
import { useComments } from './use-comments'

vi.mock('@/components/page-shell/use-page-shell', () => ({ usePageShell: () => ({}) }))

it('lets a like of another role wait until it is known what that role has liked', async () => {
  const liked: Record<string, number> = { first: 1, second: 3 }
  const answers: (() => void)[] = []
  vi.spyOn(starApi, 'queryLevelReplyList').mockImplementation((({ myUserRoleId }: { myUserRoleId: string }) => {
    const userRoleFrom = { id: 'writer', roleHeadIcon: '', roleName: '' }
    const comment = { id: 'c', userRoleFrom, replyCount: 0, selfLike: liked[myUserRoleId], replyLikeCount: 1 }
    const page = { dataList: [comment], extData: { lastSortKey: '', hasMore: 0 } }
    return new Promise(resolve => answers.push(() => resolve({ data: page })))
  }) as never)
  const evaluate = vi.spyOn(starApi, 'evaluatePostReply').mockResolvedValue({} as never)
  const answer = async () => {
    answers.forEach(answer => answer())
    await flushPromises()
  }

  const role = ref({ id: 'first' } as UserRole)
  let comments!: ReturnType<typeof useComments>
  const post = () => ({ id: 'p', userRole: { id: 'author' } }) as Post
  const interaction = { clickCommentInternal: vi.fn() }
  mount({
    setup: () => void (comments = useComments({ post, role: () => role.value, interaction })),
    render: () => null,
  })
  void comments.list.loadMore()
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
