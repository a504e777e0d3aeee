/*
 * Reads comments on scripts and adds to each what depends on the viewer and on the script's
 * writer. The caller's `rest` picks and orders the rows, `spoken` prepares what they have in
 * common with other spoken rows, and the flags are laid over that.
 */
import type { StoryReply } from '@/api/records/script'
import type { Database, SqlValue } from '../database'
import { spoken, type SpokenRow } from '../posts/spoken'

export interface ScriptReplyRow extends SpokenRow {
  scriptId: string
}

/** Comments on scripts as a role sees them. `rest` never comes from outside. */
export function scriptReplies(database: Database, viewer: string, rest: string, ...values: SqlValue[]) {
  // The viewer takes `?1`, so placeholders in `rest` start at `?2`. `mark` is null when the viewer
  // hasn't marked the comment, which leaves both flags false.
  const rows = database.all<ScriptReplyRow & { author: string; mark: number | null }>(
    `select *, (select userRoleId from scripts where id = scriptId) as author,
       (select type from scriptReplyMarks where replyId = scriptReplies.id and userRoleId = ?1) as mark
     from scriptReplies ${rest}`,
    viewer,
    ...values,
  )
  const tell = spoken(database, rows)
  return rows.map(row => {
    const said = tell(row)
    return {
      ...said,
      isAdmin: said.userRoleFrom.isAdmin,
      isLouZhu: row.userRoleId === row.author ? (1 as const) : (0 as const),
      isLiked: row.mark === 1,
      isDisliked: row.mark === 2,
      children: [],
    } satisfies Partial<StoryReply>
  })
}
