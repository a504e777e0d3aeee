/*
 * Reads scripts from the database in two ways: as list entries for one viewing role, and as a
 * single online script to be played. For the list, SQL works out per script whether the viewer
 * likes it and which reply is liked best. The authors are then looked up together and joined to
 * the rows by role id.
 */
import type { ScriptLine } from '@/api/records/newbie'
import { text } from '../arguments'
import type { Database, SqlValue } from '../database'
import { Refusal } from '../handler'
import { userRolesById } from '../roles/user-roles'

interface ScriptRow {
  id: string
  userRoleId: string
  name: string
  descr: string
  cover: string
  labels: string
  lines: string
  playRole: string
  background: string
  characterAvatar: string
  type: number
  linkUrl: string
  isOnline: 0 | 1
  likeCount: number
  replyCount: number
  createdAt: number
}

/** Scripts as a role sees them in a list. `rest` never comes from outside. */
export function scripts(database: Database, viewer: string, rest: string, ...values: SqlValue[]) {
  // The viewer is bound as ?1, so placeholders inside `rest` count from ?2. `hotReply` stays null
  // until a top-level reply with text has a like; of two with equal likes the older wins.
  const rows = database.all<ScriptRow & { isLiked: 0 | 1; hotReply: string | null }>(
    `select scripts.*,
       exists (select 1 from scriptLikes where scriptId = scripts.id and userRoleId = ?1) as isLiked,
       (select content from scriptReplies
        where scriptId = scripts.id and threadId is null and content != '' and likeCount > 0
        order by likeCount desc, createdAt limit 1) as hotReply
     from scripts ${rest}`,
    viewer,
    ...values,
  )
  const authors = userRolesById(
    database,
    rows.map(({ userRoleId }) => userRoleId),
  )
  // The order that `rest` asked for is kept. An author must exist for each row, or reading the
  // head icon throws.
  return rows.map(row => {
    const author = authors.get(row.userRoleId)!
    return {
      id: row.id,
      scriptCover: row.cover,
      scriptName: row.name,
      labels: JSON.parse(row.labels) as string[],
      desc: row.descr,
      createRoleHead: author.roleHeadIcon,
      createRoleName: author.name,
      createPid: author.pid,
      isLiked: Boolean(row.isLiked),
      totalLikeCount: row.likeCount,
      hotReply: row.hotReply === null ? undefined : { replyContent: row.hotReply },
    }
  })
}

/**
 * An unknown id and a script taken offline end in the same Refusal, so the caller gets a row or an
 * exception, not null.
 */
export function scriptToPlay(database: Database, id: unknown) {
  const row = database.one<ScriptRow>('select * from scripts where id = ? and isOnline', text(id))
  if (!row) throw new Refusal('剧本已下线')
  return row
}

export const linesOf = ({ lines }: Pick<ScriptRow, 'lines'>) => JSON.parse(lines) as ScriptLine[]
