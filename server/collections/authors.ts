import type { RoleFace } from '@/api/records/role'
import { DAY } from '@/base/durations'
import { texts } from '../arguments'
import type { Database } from '../database'
import { areFriends } from '../friends/friends'
import { shieldStatus } from '../friends/shields'
import { recordId } from '../ids'
import { ShieldStatus } from '@/base/enums'

/** Of an invitation to write for a collection. */
export const Invited = { OPEN: 0, ACCEPTED: 1, REFUSED: 2, EXPIRED: 3, OVER: 4, DELETED: 5 } as const

export interface CoAuthorRow {
  id: string
  postListId: string | null
  userRoleId: string
  status: number
  createdAt: number
}

const OPEN_FOR = 7 * DAY
const MOST_AT_ONCE = 9

/** What its card shows. */
export function statusOf({ postListId, status, createdAt }: CoAuthorRow) {
  if (!postListId) return Invited.DELETED
  return status === Invited.OPEN && createdAt < Date.now() - OPEN_FOR ? Invited.EXPIRED : status
}

/** Who writes for collections beside their owners, by the collection's id. */
export function coAuthors(database: Database, postListIds: string[]) {
  const found = database.all<RoleFace & { postListId: string }>(
    `select postListId, userRoles.id as userRoleId, name as roleName, roleHeadIcon, pid, isHide
     from coAuthors join userRoles on userRoles.id = userRoleId join roles on roles.id = roleId
     where postListId in (select value from json_each(?)) and status = ${Invited.ACCEPTED} order by coAuthors.createdAt`,
    JSON.stringify(postListIds),
  )
  return new Map(postListIds.map(id => [id, found.filter(({ postListId }) => postListId === id)]))
}

export const isCoAuthor = (database: Database, postListId: string, userRoleId: string) =>
  Boolean(
    database.one(
      `select 1 from coAuthors where postListId = ? and userRoleId = ? and status = ${Invited.ACCEPTED}`,
      postListId,
      userRoleId,
    ),
  )

/** Friends alone; an invitation that is still open makes way for the new one. */
export function invite(
  database: Database,
  { id: postListId, userRoleId: owner }: { id: string; userRoleId: string },
  roleIds: unknown,
) {
  const joined = coAuthors(database, [postListId])
    .get(postListId)!
    .map(({ userRoleId }) => userRoleId)
  const invited = [...new Set(texts(roleIds))]
    .filter(
      id =>
        !joined.includes(id) &&
        areFriends(database, owner, id) &&
        shieldStatus(database, owner, id) === ShieldStatus.NONE,
    )
    .slice(0, MOST_AT_ONCE)
  return invited.map(userRoleId => {
    database.run(
      `update coAuthors set status = ${Invited.OVER} where postListId = ? and userRoleId = ? and status = ${Invited.OPEN}`,
      postListId,
      userRoleId,
    )
    const applyId = recordId()
    database.insert('coAuthors', { id: applyId, postListId, userRoleId, createdAt: Date.now() })
    return { userRoleId, applyId }
  })
}

/** What they have written stays. */
export const removeCoAuthor = (database: Database, postListId: string, userRoleId: string) =>
  database.run(
    `update coAuthors set status = ${Invited.OVER} where postListId = ? and userRoleId = ? and status = ${Invited.ACCEPTED}`,
    postListId,
    userRoleId,
  )
