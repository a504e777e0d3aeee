import { toRaw } from 'vue'
import { starApi } from '@/api'
import type { Post, PostReply } from '@/api/records/post'
import type { UserRole } from '@/api/records/role'
import { genTimeStr } from '@/base/dates'
import { sameId } from '@/base/ids'
import { createPagedList } from '@/base/paged-list'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { markReply, ReplyMark } from '@/features/posts/reply-marks'
import type { SentReply, usePostInteraction } from '@/features/posts/use-post-interaction'
import { events } from '@/host/events'
import { useUserStore } from '@/stores/user'
import { createThread, type Thread } from './thread'

interface Options {
  /** Its counts change with the comments. */
  post: () => Post
  /** Who comments and likes. */
  role: () => UserRole
  /** The kind of list that the post was opened from. */
  requestSource?: number
  interaction: Pick<ReturnType<typeof usePostInteraction>, 'clickCommentInternal'>
}

/** Pages that are read again for the marks of another role. */
const MOST_PAGES = 50

/** The comments of a post with their threads, and all that can be done with them. */
export function useComments({ post, role, requestSource, interaction }: Options) {
  const { updateUserAvatarCache } = useUserStore()
  const { askConfirm } = usePageShell()
  const threads = new WeakMap<PostReply, Thread>()

  async function read(at: { level: 1 | 2; replyId1: string; lastSortKey: string; pageSize?: number }) {
    const { data } = await starApi.queryLevelReplyList({
      ...{ postId: post().id, requestSource, myUserRoleId: role().id },
      ...at,
    })
    for (const { userRoleFrom, itemMap } of data?.dataList ?? []) {
      const { id: userRoleId, roleHeadIcon, roleName } = userRoleFrom
      updateUserAvatarCache({ userRoleId, roleHeadIcon, roleName, itemMap })
    }
    return data
  }
  const readComments = (lastSortKey: string) => read({ level: 1, replyId1: '', lastSortKey })

  const list = createPagedList<PostReply>({ load: ({ lastSortKey }) => readComments(lastSortKey) })

  /** Its first answers are on their way from the first time that somebody asks. */
  function threadOf(comment: PostReply) {
    const known = threads.get(toRaw(comment))
    if (known) return known
    const thread = createThread(comment, at => read({ level: 2, replyId1: comment.id, ...at }))
    threads.set(toRaw(comment), thread)
    void thread.begin()
    return thread
  }

  /** What the user does here while an answer is on its way is newer than that. */
  let deeds = 0

  /** Shows what others have written since, and leaves the reader where he is. */
  async function renew() {
    const before = deeds
    const counts = new Map(list.items.value.map(comment => [comment, comment.replyCount]))
    if (!(await list.renew(() => deeds !== before))) return
    for (const [comment, count] of counts) if (comment.replyCount !== count) void threadOf(comment).renew()
  }

  function insert({ retData, ...sent }: SentReply, comment?: PostReply, answered = comment) {
    deeds++
    const { text: replyContent, roleType, replyImgList, atUserRoleIdList, extra } = sent
    const reply: PostReply = {
      ...{ replyContent, roleType, replyImgList, atUserRoleIdList },
      ...{ userRoleFrom: extra.userRole, userRoleTo: answered?.userRoleFrom },
      ...{ level: comment ? 2 : 1, labelType: 0, createdAt: genTimeStr(), province: '', itemMap: {} },
      ...{ replyCount: 0, heat: 0, replyLikeCount: 0, realReplyUnLikeCount: 0, selfLike: ReplyMark.NONE },
      ...{ isLouZhu: sameId(extra.userRole.id, post().userRole.id) ? 1 : 0, louZhuLike: 0, friendLike: 0 },
      ...retData,
    }
    if (comment) {
      threadOf(comment).add(reply)
      comment.replyCount++
    } else {
      list.items.value = [reply, ...list.items.value]
    }
  }

  /** Opens the composer: for the post, for a comment, or for an answer in its thread. */
  const write = (comment?: PostReply, answered = comment) =>
    interaction.clickCommentInternal({
      ...{ post: post(), replyData: answered, requestSource, roleInfo: role() },
      reloadPageData: sent => insert(sent, comment, answered),
    })

  /** What another role has marked is on its way: a tap counts from there. */
  let marksRead = Promise.resolve()

  async function mark(comment: PostReply, type: typeof ReplyMark.LIKED | typeof ReplyMark.DISLIKED) {
    await marksRead
    deeds++
    if (await markReply(comment, type, role().id)) events.emit('DONE_POST_DETAIL_TOPCOMMENT_THUMB', post(), comment)
  }

  const canRemove = ({ userRoleFrom }: PostReply) =>
    [userRoleFrom.id, post().userRole.id].some(id => sameId(id, role().id))

  async function remove(comment: PostReply, reply?: PostReply) {
    if (!(await askConfirm({ title: '确定删除？' }))) return
    try {
      await starApi.deletePostReply({ replyId: (reply ?? comment).id })
    } catch {
      return // the user has been told
    }
    deeds++
    if (reply) {
      threadOf(comment).remove(reply)
      comment.replyCount--
    } else {
      list.items.value = list.items.value.filter(({ id }) => !sameId(id, comment.id))
    }
    post().replyCount = Math.max(0, post().replyCount - (reply ? 1 : 1 + comment.replyCount))
    events.emit('DONE_POST_DETAIL_COMMENT', post())
  }

  let latest = 0
  /** For another role: what it has liked. What the user has scrolled to stays. */
  async function readMarks() {
    const mine = ++latest
    const marks = new Map<string, number | undefined>()
    let lastSortKey = ''
    for (let turn = 0; turn < MOST_PAGES && marks.size < list.items.value.length; turn++) {
      const page = await readComments(lastSortKey).catch(() => undefined) // the old marks do
      if (mine !== latest || !page) return
      for (const { id, selfLike } of page.dataList) marks.set(String(id), selfLike)
      lastSortKey = page.extData.lastSortKey
      if (!lastSortKey || !page.extData.hasMore) break
    }
    for (const comment of list.items.value) comment.selfLike = marks.get(String(comment.id)) ?? comment.selfLike
  }

  return {
    ...{ list, renew, threadOf, write, mark, canRemove, remove },
    readMarks: () => (marksRead = readMarks()),
  }
}

export type Comments = ReturnType<typeof useComments>
