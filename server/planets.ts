/*
 * Reads a planet by id and shapes its row into the record for the app, with its accounts counted
 * in the same query.
 */
import type { Planet } from '@/api/records/planet'
import type { Database } from './database'

interface PlanetRow {
  id: string
  name: string
  icon: string
  descr: string
  headBg: string
  notice: string
  heat: number
  userCount: number
  roleIds: string
}

/**
 * Role ids arrive as the text of a JSON array, `[]` where there are none, so it can be parsed
 * without a special case.
 */
const SELECT = `
  select planets.*,
    (select count(*) from accounts where planetId = planets.id) as userCount,
    (select json_group_array(id) from roles where planetId = planets.id) as roleIds
  from planets`

export function planet(database: Database, id: string | null): Planet | null {
  const row = id && database.one<PlanetRow>(`${SELECT} where id = ?`, id)
  if (!row) return null
  const { name, icon, descr, headBg, notice, heat, userCount } = row
  return {
    id: row.id,
    name,
    icon,
    descr,
    headBg,
    notice,
    heat,
    postCount: 0,
    userCount,
    isNewUserPlanet: 0,
    roleIds: JSON.parse(row.roleIds),
    postTypeList: [],
  }
}
