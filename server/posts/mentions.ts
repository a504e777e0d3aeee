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

interface Edit {
  atUserRoleIdList: string
  editedAt: number
}

/** Keeps who is mentioned since an edit, and forgets whom it left out. */
export function setAddedMentions(
  database: Database,
  { id, atUserRoleIdList: before }: { id: string; atUserRoleIdList: string },
  { atUserRoleIdList: now, editedAt }: Edit,
) {
  database.run(
    'delete from addedMentions where postId = ? and userRoleId not in (select value from json_each(?))',
    id,
    now,
  )
  database.run(
    `insert or replace into addedMentions (userRoleId, postId, createdAt)
     select value, ?, ? from json_each(?) where value != '' and value not in (select value from json_each(?))`,
    id,
    editedAt,
    now,
    before,
  )
}
