import { starApi } from '@/api'
import type { Post, PostReply } from '@/api/records/post'
import type { UserRole } from '@/api/records/role'
import { sameId } from '@/base/ids'
import { createPagedList } from '@/base/paged-list'
import { createQueue } from '@/base/queue'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { markReply, ReplyMark } from '@/features/posts/reply-marks'
import type { usePostInteraction } from '@/features/posts/use-post-interaction'
import { events, listen } from '@/host/events'
import { toast } from '@/host/notices'
import { useUserStore } from '@/stores/user'
import { useCommentLists, type CommentAddress } from './comment-lists'

interface Options {
  /** Its counts change with the comments. */
  post: () => Post
  /** Who comments and likes. */
  role: () => UserRole
  /** The kind of list that the post was opened from. */
  requestSource?: number
  interaction: Pick<ReturnType<typeof usePostInteraction>, 'clickCommentInternal'>
  /** Brings a new comment onto the screen: it stands below the pinned ones. */
  show?: (comment: PostReply) => unknown
}

export const Label = { PINNED: 1, BEST: 3 } as const

/** Pinned ones, the best one, then the newest: as they are read. */
const placeOf = ({ isPinned, labelType }: PostReply) =>
  isPinned || labelType === Label.PINNED ? 2 : labelType === Label.BEST ? 1 : 0
const inOrder = (comments: PostReply[]) =>
  [...comments].sort((a, b) => placeOf(b) - placeOf(a) || b.createdAt.localeCompare(a.createdAt))

/** Pages that are read again for the marks of another role. */
const MOST_PAGES = 50

/** A pin takes the place of another one: the back end hears of them in the order in which they were set. */
const inTurn = createQueue()
/** What was last wanted, by post. */
const newest = new Map<string, object>()

/** The comments of a post with their threads, and all that can be done with them. */
export function useComments({ post, role, requestSource, interaction, show }: Options) {
  const { updateUserAvatarCache } = useUserStore()
  const { askConfirm } = usePageShell()

  async function read(at: CommentAddress) {
    const { data } = await starApi.queryLevelReplyList({
      postId: post().id,
      requestSource,
      myUserRoleId: role().id,
      ...at,
    })
    for (const { userRoleFrom, itemMap } of data?.dataList ?? []) {
      const { id: userRoleId, roleHeadIcon, roleName } = userRoleFrom
      updateUserAvatarCache({ userRoleId, roleHeadIcon, roleName, itemMap })
    }
    return data
  }
  const readComments = (lastSortKey: string) => read({ level: 1, replyId1: '', lastSortKey })

  /** What the user does here while an answer is on its way is newer than that. */
  let changes = 0

  const list = createPagedList<PostReply>({
    async load({ lastSortKey }) {
      const before = changes
      const page = await readComments(lastSortKey)
      // A first page without what the user has written meanwhile would take it away.
      return lastSortKey || before === changes ? page : readComments('')
    },
  })

  const isAuthor = ({ id }: UserRole) => sameId(post().userRole.id, id)
  const { threadOf, insert, drop } = useCommentLists({ read, lists: [list], arrange: inOrder, isAuthor })

  /** Shows what others have written since, and leaves the reader where he is. */
  async function renew() {
    const before = changes
    const counts = new Map(list.items.value.map(comment => [comment, comment.replyCount]))
    if (!(await list.renew(() => changes !== before))) return
    for (const [comment, count] of counts) if (comment.replyCount !== count) void threadOf(comment).renew()
  }

  /** Opens the composer: for the post, for a comment, or for an answer in its thread. */
  async function write(comment?: PostReply, answered = comment) {
    let written: PostReply | undefined
    const outcome = await interaction.clickCommentInternal({
      post: post(),
      replyData: answered,
      requestSource,
      roleInfo: role(),
      reloadPageData(sent) {
        changes++
        written = insert(sent, comment, answered)
      },
    })
    if (written?.level === 1) show?.(written)
    return outcome
  }

  /** What another role has marked is on its way: a tap counts from there. */
  let marksRead = Promise.resolve()

  async function mark(comment: PostReply, type: typeof ReplyMark.LIKED | typeof ReplyMark.DISLIKED) {
    await marksRead
    changes++
    const { id } = role()
    if (await markReply(comment, type, id)) events.emit('DONE_POST_DETAIL_TOPCOMMENT_THUMB', post(), comment, id)
  }

  /** What the operators have pinned stays there anyway. */
  const canPin = ({ isPinned, labelType }: PostReply) =>
    isAuthor(role()) && (Boolean(isPinned) || labelType !== Label.PINNED)

  listen('DONE_PIN_COMMENT', ({ postId, replyId }) => {
    if (!list.items.value.length || !sameId(post().id, postId)) return
    changes++
    for (const comment of list.items.value) comment.isPinned = sameId(comment.id, replyId) ? 1 : 0
    list.items.value = inOrder(list.items.value)
  })

  /** In place of the one before, or takes it down. Shows at once, until the back end refuses. */
  async function pin({ id, isPinned }: PostReply) {
    const before = list.items.value.find(comment => comment.isPinned)?.id ?? ''
    const { id: postId } = post()
    const tell = (replyId: string) => events.emit('DONE_PIN_COMMENT', { postId, replyId })
    const wanted = { userRoleId: role().id, replyId: id, isPinned: isPinned ? 0 : 1 }
    newest.set(postId, wanted)
    tell(isPinned ? '' : id)
    try {
      await inTurn(() => starApi.pinPostReply(wanted))
      toast(isPinned ? '已取消置顶' : '已置顶')
    } catch {
      if (newest.get(postId) === wanted) tell(before) // the user has been told
    }
  }

  const canRemove = ({ userRoleFrom }: PostReply) => isAuthor(role()) || sameId(userRoleFrom.id, role().id)

  async function remove(comment: PostReply, reply?: PostReply) {
    if (!(await askConfirm({ title: '确定删除？' }))) return
    try {
      await starApi.deletePostReply({ replyId: (reply ?? comment).id })
    } catch {
      return // the user has been told
    }
    changes++
    drop(comment, reply)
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
    list,
    renew,
    threadOf,
    write,
    mark,
    canPin,
    pin,
    canRemove,
    remove,
    readMarks: () => (marksRead = readMarks()),
  }
}

/** What a row of comments does when it is tapped. */
export interface Comments extends Pick<
  ReturnType<typeof useComments>,
  'threadOf' | 'mark' | 'canPin' | 'pin' | 'canRemove' | 'remove'
> {
  write(comment?: PostReply, answered?: PostReply): unknown
  /** What is answered to a comment can be liked too. */
  marksAnswers?: boolean
}
