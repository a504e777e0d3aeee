import { userApi } from '@/api'
import type { Post } from '@/api/records/post'
import { sameId } from '@/base/ids'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { ps } from '@/core/navigation'
import { clipboard } from '@/host/app'
import { events } from '@/host/events'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'

export async function copyPost({ content }: Post) {
  await clipboard.write(content)
  toast('复制成功')
}

export function editPost(post: Post) {
  storage.set('again-edit-post', post)
  return pages.open('pages/star/star-publish')
}

export const reportPost = ({ id }: Post) => ps.gotoJubao({ type: 'post', postId: id })

/** The menu of a post. */
export function usePostMoreActions() {
  const { askConfirm, chooseActions } = usePageShell()

  async function deletePost(post: Post) {
    if (!(await askConfirm({ title: '确认删除', content: '确认删除这条帖子吗？' }))) return
    await userApi.deleteUserRolePostPrivate({ postId: post.id })
    events.emit('DONE_DELETE_MY_POST', post)
  }

  const copy = { name: '复制', icon: 'friend', img: '/static/star/copy_icon.png', run: copyPost }
  const edit = { name: '编辑', icon: 'edit', img: '/static/star/bianji_icon.png', run: editPost }
  const remove = { name: '删除', icon: 'delete', img: '/static/star/shanchu_icon.png', run: deletePost }
  const report = { name: '举报', icon: 'jubao', img: '/static/star/jubao_icon.png', nearNext: true, run: reportPost }

  async function clickArrowOther(post: Post) {
    const isOwn = sameId(post.userRole.id, useUserStore().userRole.id)
    const items = [
      ...(post.canCopy ? [{ ...copy, nearNext: isOwn }] : []),
      ...(isOwn ? [edit, remove] : [report]),
    ]
    const chosen = await chooseActions({ items })
    await items.find(item => chosen && item.name === chosen.name)?.run(post)
  }

  return { clickArrowOther }
}
