import { starApi, userApi } from '@/api'
import type { Post } from '@/api/records/post'
import type { AppEvents } from '@/base/app-events'
import { sameId } from '@/base/ids'
import { ps } from '@/core/navigation'
import { teenMode } from '@/core/teen-mode'
import { isOwnPost } from '@/features/posts/post'
import { clipboard } from '@/host/app'
import { events } from '@/host/events'
import { handOver } from '@/host/hand-overs'
import { imageInfo } from '@/host/media'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { useCommonConfigsStore } from '@/stores/common-configs'
import { useUserStore } from '@/stores/user'
import { postMove } from './prompts'

interface Button {
  /** In `static/star`. */
  picture: string
  isOffered?(post: Post): unknown
  isDisabled?(post: Post): boolean
  /** Why it can't be done with a private post. */
  refusal?: string
}

/** What a button does. */
interface Action extends Button {
  name: AppEvents['DONE_ROLE_POST_UPDATE'][0]['action']
  question?: { title: string; content: string }
  run(post: Post): unknown
  /** Told once it is done. */
  words?: string
}

/** A button that leads on. */
interface Way extends Button {
  name: '分享' | '生成图片' | '转区'
}

export type PostAction = Action | Way

const isOthers = (post: Post) => !isOwnPost(post)
const postId = ({ id }: Post) => ({ postId: id })

function editPost(post: Post) {
  handOver.leave('again-edit-post', post)
  void pages.open('pages/star/star-publish', { postId: post.id })
}

function showVersions(post: Post) {
  handOver.leave('lastest-edit-post', post)
  void pages.open('pages/role/role-post-record', postId(post))
}

/** In the order of the menu. */
const actions: PostAction[] = [
  {
    name: '取消置顶',
    picture: 'unzhiding_icon',
    isOffered: post => isOwnPost(post) && post.isTop3,
    run: post => userApi.cancelUserRolePostTop(postId(post)),
    words: '已取消置顶',
  },
  {
    name: '主页置顶',
    picture: 'zhiding_icon',
    isOffered: post => isOwnPost(post) && !post.isTop3,
    refusal: '私密帖子仅自己可见噢~',
    run: post => userApi.setUserRolePostTop(postId(post)),
    words: '已置顶到主页',
  },
  {
    name: '取消私密',
    picture: 'unsimi_icon',
    isOffered: post => isOwnPost(post) && post.isPrivate && !teenMode(),
    run: post => userApi.cancelUserRolePostPrivate(postId(post)),
    words: '取消私密成功',
  },
  {
    name: '设为私密',
    picture: 'simi_icon',
    isOffered: post => isOwnPost(post) && !post.isPrivate,
    run: post => userApi.setUserRolePostPrivate(postId(post)),
    words: '设为私密成功',
  },
  { name: '编辑', picture: 'bianji_icon', isOffered: isOwnPost, run: editPost },
  { name: '查看编辑记录', picture: 'jilu_icon', isOffered: isOwnPost, run: showVersions },
  {
    name: '删除',
    picture: 'shanchu_icon',
    isOffered: isOwnPost,
    question: { title: '确认删除', content: '确认删除这条帖子吗？' },
    run: post => userApi.deleteUserRolePostPrivate(postId(post)),
    words: '删除成功',
  },
  {
    name: '推荐加精',
    picture: 'icon_tuijianjiajing',
    isOffered: ({ isGood }) => !isGood && !teenMode(),
    isDisabled: ({ userRecommendGood }) => Boolean(userRecommendGood),
    refusal: '私密帖子无法推荐加精~',
    run: post => starApi.recommendGood(postId(post)),
    words: '已成功推荐加精',
  },
  {
    name: '复制',
    picture: 'copy_icon',
    isDisabled: ({ canCopy }) => !canCopy,
    run: ({ content }) => clipboard.write(content),
    words: '复制成功',
  },
  { name: '分享', picture: 'share_icon', refusal: '私密帖子无法分享~' },
  { name: '生成图片', picture: 'picture_icon', refusal: '私密帖子无法分享~' },
  {
    name: '转区',
    picture: 'icon_change_star',
    isOffered: () => useCommonConfigsStore().configs.areaAdminPermission,
    refusal: '私密帖子无法转区~',
  },
  {
    name: '举报',
    picture: 'jubao_icon',
    isOffered: isOthers,
    run: post => ps.gotoJubao({ type: 'post', ...postId(post) }),
  },
]

// The menu is fetched ahead, to open without a network too: its pictures come with it.
for (const { picture } of actions) imageInfo(`/static/star/${picture}.png`).catch(() => {})

export const actionsOf = (post: Post) => actions.filter(({ isOffered }) => !isOffered || isOffered(post))

/** Tells the user and every page that it is done. */
export function tell({ name, words }: Action, post: Post) {
  if (words) toast(words)
  events.emit('DONE_ROLE_POST_UPDATE', { roleUserId: post.userRole.id, action: name, postId: post.id })
  if (name === '删除') events.emit('DONE_DELETE_MY_POST', post)
}

async function areasOf({ planet, planetId }: Post) {
  const id = planet?.id ?? planetId
  const current = useUserStore().planet
  const known = planet?.postTypeList?.length ? planet : sameId(current?.id, id) ? current : undefined
  if (known?.postTypeList?.length) return known.postTypeList
  return id ? ((await starApi.queryPlantDetail({ id })).data.postTypeList ?? []) : []
}

/** Asks where to; false when there is nowhere. */
export async function movePost(post: Post) {
  const here = pages.here()
  // The others are filters, not areas.
  const areas = (await areasOf(post)).filter(({ code }) => code > 0 && Number(code) !== Number(post.type))
  if (areas.length) void postMove.raise({ post, areas }, here)
  else toast('暂无可转移分区')
  return areas.length > 0
}
