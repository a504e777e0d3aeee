/*
 * Translates comments between API and table: toSay checks and encodes what arrives, spoken decodes
 * rows for an answer. Pictures and mentions are stored as JSON text, so both must keep to the same
 * encoding. spoken loads the roles of a whole batch at once and returns a function for single
 * rows, which must come from that batch.
 */
import { texts, textUpTo } from '../arguments'
import type { Database } from '../database'
import { dateText } from '../date-text'
import { Refusal, type Call } from '../handler'
import { isUploaded } from '../media/object-store'
import { userRoleRecordsById } from '../roles/user-roles'
import { roleIdsOf } from './mentions'

/** What comments have in common, whatever they stand below. */
export interface SpokenRow {
  id: string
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

/** Tells of each of the rows who has said what to whom. */
export function spoken(database: Database, rows: SpokenRow[]) {
  // A row that answers nobody names its writer twice, which keeps null out of the lookup.
  const ids = rows.flatMap(({ userRoleId, toUserRoleId }) => [userRoleId, toUserRoleId ?? userRoleId])
  const roles = userRoleRecordsById(database, ids)
  return (row: SpokenRow) => {
    const answered = row.toUserRoleId ? roles.get(row.toUserRoleId) : undefined
    return {
      id: row.id,
      userRoleFrom: roles.get(row.userRoleId)!,
      userRoleTo: answered && { id: answered.id, roleName: answered.roleName },
      replyContent: row.content,
      atUserRoleIdList: JSON.parse(row.atUserRoleIdList) as string[],
      replyImgList: JSON.parse(row.imgs) as string[],
      roleType: row.roleType,
      replyCount: row.replyCount,
      replyLikeCount: row.likeCount,
      createdAt: dateText(row.createdAt),
    }
  }
}

const LONGEST = 700
const MOST_PICTURES = 9

/** What somebody wants to say, as it goes into the table. */
export function toSay(
  { database, settings }: Call,
  args: Partial<Record<'replyContent' | 'replyImgList' | 'atUserRoleIdList', unknown>>,
) {
  const content = textUpTo(LONGEST, args.replyContent, '评论')
  // Foreign addresses are dropped silently, so a comment with no text and nothing but those is
  // refused below as empty.
  const imgs = texts(args.replyImgList, MOST_PICTURES).filter(address => isUploaded(settings, address))
  if (!content && !imgs.length) throw new Refusal('评论内容不能为空')
  return {
    content,
    imgs: JSON.stringify(imgs),
    atUserRoleIdList: JSON.stringify(roleIdsOf(database, args.atUserRoleIdList)),
  }
}
