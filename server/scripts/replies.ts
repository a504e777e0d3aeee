import type { StoryReply } from '@/api/records/script'
import type { Database, SqlValue } from '../database'
import { dateText } from '../date-text'
import { selectUserRoles, userRoleRecords } from '../roles/user-roles'

export interface ScriptReplyRow {
  id: string
  scriptId: string
  threadId: string | null
  userRoleId: string
  toUserRoleId: string | null
  content: string
  imgs: string
  atUserRoleIdList: string
  roleType: number
  replyCount: number
  likeCount: number
  createdAt: number
}

/** Comments on scripts as a role sees them. `rest` never comes from outside. */
export function scriptReplies(database: Database, viewer: string, rest: string, ...values: SqlValue[]) {
  const rows = database.all<ScriptReplyRow & { author: string; mark: number | null }>(
    `select *, (select userRoleId from scripts where id = scriptId) as author,
       (select type from scriptReplyMarks where replyId = scriptReplies.id and userRoleId = ?1) as mark
     from scriptReplies ${rest}`,
    viewer,
    ...values,
  )
  const ids = rows.flatMap(({ userRoleId, toUserRoleId }) => [userRoleId, toUserRoleId ?? userRoleId])
  const roles = new Map(
    userRoleRecords(
      database,
      selectUserRoles(database, 'where userRoles.id in (select value from json_each(?))', JSON.stringify(ids)),
    ).map(role => [role.id, role]),
  )
  return rows.map(row => {
    const userRoleFrom = roles.get(row.userRoleId)!
    const answered = row.toUserRoleId ? roles.get(row.toUserRoleId) : undefined
    return {
      id: row.id,
      userRoleFrom,
      userRoleTo: answered && { id: answered.id, roleName: answered.roleName },
      replyContent: row.content,
      atUserRoleIdList: JSON.parse(row.atUserRoleIdList) as string[],
      replyImgList: JSON.parse(row.imgs) as string[],
      roleType: row.roleType,
      isAdmin: userRoleFrom.isAdmin,
      isLouZhu: row.userRoleId === row.author ? (1 as const) : (0 as const),
      isLiked: row.mark === 1,
      isDisliked: row.mark === 2,
      replyLikeCount: row.likeCount,
      replyCount: row.replyCount,
      children: [],
      createdAt: dateText(row.createdAt),
    } satisfies Partial<StoryReply>
  })
}
