import { whole } from '../arguments'
import type { Call } from '../handler'

const LIKE = 1
const DISLIKE = 2
const NONE = 3

/**
 * Gives a comment the role's mark `selfLike`, in place of the one before. Older apps tell only by `type` which mark was
 * tapped: the same once more takes it back.
 */
export function markReply(
  { database, roleId }: Call,
  table: 'replyMarks' | 'scriptReplyMarks',
  replyId: string,
  { type, selfLike }: { type?: unknown; selfLike?: unknown },
) {
  const earlier =
    database.one<{ type: number }>(`select type from ${table} where replyId = ? and userRoleId = ?`, replyId, roleId)
      ?.type ?? NONE
  const tapped = whole(type) === DISLIKE ? DISLIKE : LIKE
  const wanted = whole(selfLike) || (earlier === tapped ? NONE : tapped)
  if (wanted === earlier) return
  database.run(`delete from ${table} where replyId = ? and userRoleId = ?`, replyId, roleId)
  if (wanted !== LIKE && wanted !== DISLIKE) return
  database.insert(table, { replyId, userRoleId: roleId, type: wanted, createdAt: Date.now() })
}
