/*
 * Answers the comment section of a script: listing, writing, marking and deleting. Comments have
 * two levels: those on the script itself have no `threadId`, and all answers below one carry its
 * id. Writing and marking an answer share `replyToAnswer`, which refuses a missing comment or a
 * shielded pair before anything is changed.
 */
import { scriptRows } from '@/api/operations/scripts'
import { FromRoleType } from '@/base/enums'
import { pageRange, text, whole } from '../arguments'
import { answer, Refusal, type Call } from '../handler'
import { checkNotShielded } from '../friends/shields'
import { recordId } from '../ids'
import { viewerOf } from '../posts/detail'
import { markReply } from '../posts/marks'
import { toSay } from '../posts/spoken'
import { scriptReplies, type ScriptReplyRow } from './replies'
import { scriptToPlay } from './scripts'

const MISSING = '评论已被删除'

/**
 * These texts go into the SQL as they are, so a request may only choose between them. Each ends in
 * `id` so that equal rows keep their order from page to page.
 */
const orders = {
  heat: 'likeCount desc, createdAt desc, id',
  new: 'createdAt desc, id',
  thread: 'createdAt, id',
}

/** The comment, for a role that wants to mark it or to answer; `action` is the end of the sentence that refuses. */
function replyToAnswer({ database, roleId, checked }: Call, id: unknown, action: string) {
  checked(id)
  const reply = database.one<ScriptReplyRow>('select * from scriptReplies where id = ?', text(id))
  if (!reply) throw new Refusal(MISSING)
  checkNotShielded(database, roleId, reply.userRoleId, action)
  return reply
}

export const scriptReplyHandlers = answer(scriptRows, {
  getStoryCommentList({ storyId, level, replyId1, sortType, ...args }, call) {
    const { database } = call
    const isThread = whole(level, 1) === 2
    const { pageSize, offset } = pageRange(args)
    // A thread reads from oldest to newest whatever `sortType` says; at the top level anything but
    // "new" means "heat".
    const order = isThread ? orders.thread : orders[sortType === 'new' ? 'new' : 'heat']
    // `threadId is ?3` serves both levels: with null it finds the top-level comments, where `=`
    // would match nothing.
    return {
      dataList: scriptReplies(
        database,
        viewerOf(call),
        `where scriptId = ?2 and threadId is ?3
         order by ${order} limit ?4 offset ?5`,
        scriptToPlay(database, storyId).id,
        isThread ? text(replyId1) : null,
        pageSize,
        offset,
      ),
    }
  },

  // All checks come before the insert, so a refused comment leaves no row.
  commentStory(args, call) {
    const { database, roleId } = call
    const script = scriptToPlay(database, args.storyId)
    const said = toSay(call, args)
    checkNotShielded(database, roleId, script.userRoleId, '评论')
    const answered = text(args.replyId) ? replyToAnswer(call, args.replyId, '评论') : undefined
    // Without this an answer could join a thread of another script, where the list, which asks for
    // both script and thread, would not show it.
    if (answered && answered.scriptId !== script.id) throw new Refusal(MISSING)
    const id = recordId()
    // Threads stay one level deep. An answer to top comment A gets A's id as `threadId`; an answer
    // to that answer takes over its `threadId`, again A. `toUserRoleId` keeps who was really
    // answered.
    database.insert('scriptReplies', {
      id,
      scriptId: script.id,
      threadId: answered && (answered.threadId ?? answered.id),
      userRoleId: roleId,
      toUserRoleId: answered?.userRoleId,
      ...said,
      roleType: whole(args.roleType) === FromRoleType.SKIN_ON ? FromRoleType.SKIN_ON : FromRoleType.SKIN_OFF,
      createdAt: Date.now(),
    })
    return { id }
  },

  thumblikeStoryReply(args, call) {
    const reply = replyToAnswer(call, args.replyId, '评价')
    // The transaction keeps whatever `markReply` changes together: all of it or nothing.
    call.database.transaction(() => markReply(call, 'scriptReplyMarks', reply.id, args))
  },

  /** What stands in its thread goes with it. */
  deleteStoryReply({ replyId }, { database, roleId, checked }) {
    checked(replyId)
    // The writer is part of the condition, so someone else's comment gets the same refusal as one
    // that doesn't exist.
    const isDeleted = database.run('delete from scriptReplies where id = ? and userRoleId = ?', text(replyId), roleId)
    if (!isDeleted) throw new Refusal(MISSING)
  },
})
