/*
 * Answers the requests about comments: listing, writing, marking, pinning and deleting. Answering
 * and marking look the comment up through `replyToAnswer`, while pinning and deleting put the
 * right to do so into their SQL. Either way a comment that is gone and one that the caller may not
 * touch are refused with the same sentence. Changes that belong together run in one transaction.
 */
import { postRows } from '@/api/operations/posts'
import { FromRoleType } from '@/base/enums'
import { flag, text, whole } from '../arguments'
import { answer, Refusal, type Call } from '../handler'
import { checkNotShielded } from '../friends/shields'
import { recordId } from '../ids'
import { postToAnswer, postToRead, viewerOf } from './detail'
import { markReply } from './marks'
import { labelBest, replies, replyPage, type ReplyRow } from './replies'
import { toSay } from './spoken'
import { count, countBetween } from '../tasks/progress'

/** The comment, for a role that wants to mark it or to answer; `action` is the end of the sentence that refuses. */
function replyToAnswer({ database, roleId, account, checked }: Call, id: unknown, action: string) {
  checked(id)
  // With `isHide` set, the comment is found only for the account whose role wrote it.
  const reply = database.one<ReplyRow>(
    `select replies.* from replies join userRoles on userRoles.id = userRoleId
     where replies.id = ? and (not isHide or userId = ?)`,
    text(id),
    account.id,
  )
  if (!reply) throw new Refusal('评论已被删除')
  checkNotShielded(database, roleId, reply.userRoleId, action)
  return reply
}

export const postReplies = answer(postRows, {
  queryLevelReplyList({ postId, level, replyId1, lastSortKey, pageSize }, call) {
    const viewer = viewerOf(call)
    const threadId = whole(level, 1) === 2 ? text(replyId1) : ''
    // An empty thread id means the comments directly below the post, so without this check a
    // request for a thread would be answered with those.
    if (whole(level, 1) === 2 && !threadId) throw new Refusal('评论已被删除')
    return replyPage(call.database, {
      viewer,
      postId: postToRead(call, postId).id,
      threadId,
      lastSortKey,
      pageSize,
    })
  },

  createPostReply(args, call) {
    const { database, roleId } = call
    const post = postToAnswer(call, args.postId, '评论')
    const said = toSay(call, args)
    const answered = text(args.replyId) ? replyToAnswer(call, args.replyId, '评论') : undefined
    // Otherwise the new comment would belong to one post and its thread to another.
    if (answered && answered.postId !== post.id) throw new Refusal('评论已被删除')
    const id = recordId()
    // Threads are one level deep. An answer to top comment A gets `threadId` A, and an answer to
    // that answer gets A as well; `toUserRoleId` tells whom it is meant for. A comment on the post
    // itself has neither.
    database.insert('replies', {
      id,
      postId: post.id,
      threadId: answered && (answered.threadId ?? answered.id),
      userRoleId: roleId,
      toUserRoleId: answered?.userRoleId,
      ...said,
      roleType: whole(args.roleType) === FromRoleType.SKIN_OFF ? FromRoleType.SKIN_OFF : FromRoleType.SKIN_ON,
      createdAt: Date.now(),
    })
    // The other side is whoever was answered, or the post's author if nobody was. The second call
    // is for the post's author in both cases.
    countBetween(call, roleId, answered?.userRoleId ?? post.userRoleId, 'comment', post.id)
    countBetween(call, post.userRoleId, roleId, 'commented', `${post.id} ${roleId}`)
    // Read back through `replies`, so that the new comment has the same shape as those in a list.
    return replies(database, roleId, 'where replies.id = ?2', id)[0]!
  },

  evaluatePostReply(args, call) {
    // The comment comes first because only it tells which post to check.
    const reply = replyToAnswer(call, args.replyId, '评价')
    postToAnswer(call, reply.postId, '评价')
    // The best comment is chosen after the mark is set, and both stand or fall together.
    // `labelBest` returns a comment only when the best one has changed, so a further like for the
    // same one isn't counted again.
    call.database.transaction(() => {
      markReply(call, 'replyMarks', reply.id, args)
      const best = labelBest(call.database, reply.postId)
      if (best) count(call, best.userRoleId, 'bestComment', best.id)
    })
  },

  /** By the post's author alone, who pins one at a time. */
  pinPostReply({ replyId, isPinned }, { database, roleId, checked }) {
    checked(replyId)
    // Only a top comment can be pinned, and only by the very role that wrote the post, not by
    // another role of its account.
    const reply = database.one<ReplyRow>(
      `select replies.* from replies join posts on posts.id = postId
       where replies.id = ? and threadId is null and posts.userRoleId = ?`,
      text(replyId),
      roleId,
    )
    if (!reply) throw new Refusal('评论已被删除')
    // The old pin goes before the new one is set, so there is never a second. Unpinning skips that
    // step and touches this comment alone.
    database.transaction(() => {
      if (flag(isPinned)) database.run('update replies set isPinned = 0 where postId = ? and isPinned', reply.postId)
      database.run('update replies set isPinned = ? where id = ?', flag(isPinned), reply.id)
    })
  },

  /** Its writer may, and the post's author. What stands in its thread goes with it. */
  deletePostReply({ replyId }, { database, account, checked }) {
    checked(replyId)
    // Here the account decides, not the current role: any of its roles may be the comment's writer
    // or the post's author. If no row matches, nothing is deleted and the request is refused, as
    // it is when a deletion is repeated.
    const isDeleted = database.run(
      `delete from replies where id = ?1 and exists (
         select 1 from userRoles join posts on posts.id = postId
         where userRoles.userId = ?2 and userRoles.id in (replies.userRoleId, posts.userRoleId))`,
      text(replyId),
      account.id,
    )
    if (!isDeleted) throw new Refusal('评论已被删除')
  },
})
