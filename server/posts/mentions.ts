import { texts } from '../arguments'
import type { Database } from '../database'

const MOST = 50

/** The roles that a text mentions. Who does not exist keeps its place, or the names after it would lead elsewhere. */
export function roleIdsOf(database: Database, ids: unknown) {
  const named = texts(ids, MOST)
  const known = new Set(
    database
      .all<{ id: string }>(
        'select id from userRoles where id in (select value from json_each(?))',
        JSON.stringify(named),
      )
      .map(({ id }) => id),
  )
  return named.map(id => (known.has(id) ? id : ''))
}

interface Mentioning {
  atUserRoleIdList: string
  isPrivate: 0 | 1
}

/**
 * Keeps since when each role can see that it is mentioned in a post that has been changed, shown or hidden, and forgets whom
 * the change left out. Nobody is told again because the post was hidden for a while.
 */
export function setAddedMentions(
  database: Database,
  { id, createdAt, atUserRoleIdList: before, isPrivate: wasPrivate }: Mentioning & { id: string; createdAt: number },
  { atUserRoleIdList: now, isPrivate }: Mentioning,
) {
  const add = (roleIds: string, since: number) =>
    database.run(
      `insert or ignore into addedMentions (userRoleId, postId, createdAt)
       select value, ?, ? from json_each(?) where value != ''`,
      ...[id, since, roleIds],
    )
  if (!wasPrivate) add(before, createdAt)
  database.run(
    'delete from addedMentions where postId = ? and userRoleId not in (select value from json_each(?))',
    id,
    now,
  )
  if (!isPrivate) add(now, Date.now())
}
