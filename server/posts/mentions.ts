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
