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

/** Keeps who can see a mention only since an edit, which may have published the post, and forgets whom it left out. */
export function setAddedMentions(
  database: Database,
  { id, atUserRoleIdList: before, isPrivate: wasPrivate }: Mentioning & { id: string },
  { atUserRoleIdList: now, isPrivate }: Mentioning,
) {
  database.run(
    'delete from addedMentions where postId = ? and userRoleId not in (select value from json_each(?))',
    id,
    now,
  )
  if (isPrivate) return
  database.run(
    `insert or ignore into addedMentions (userRoleId, postId, createdAt)
     select value, ?, ? from json_each(?) where value != '' and value not in (select value from json_each(?))`,
    id,
    Date.now(),
    now,
    wasPrivate ? '[]' : before,
  )
}
