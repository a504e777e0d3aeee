import type { Planet } from '@/api/records/planet'
import type { Database } from '../database'

interface PlanetRow {
  id: string
  name: string
  icon: string
  descr: string
  headBg: string
  notice: string
  heat: number
  userCount: number
  postCount: number
  roleIds: string
}

/** The area of scenes that are played out. */
export const DRAMA = 1

/** The areas that every planet has; code 0 stands for all of them. */
export const postTypes = [
  { id: '0', code: 0, name: '全部', needImg: 0 as const },
  { id: '1', code: DRAMA, name: '对戏', needImg: 0 as const },
  { id: '2', code: 2, name: '日常', needImg: 0 as const },
  { id: '3', code: 3, name: '创作', needImg: 0 as const },
]

const SELECT = `
  select planets.*,
    (select count(*) from accounts where planetId = planets.id) as userCount,
    (select count(*) from posts where planetId = planets.id) as postCount,
    (select json_group_array(id) from roles where planetId = planets.id) as roleIds
  from planets`

export function planet(database: Database, id: string | null): Planet | null {
  const row = id && database.one<PlanetRow>(`${SELECT} where id = ?`, id)
  if (!row) return null
  const { name, icon, descr, headBg, notice, heat, userCount, postCount } = row
  return {
    id: row.id,
    name,
    icon,
    descr,
    headBg,
    notice,
    heat,
    postCount,
    userCount,
    isNewUserPlanet: 0,
    roleIds: JSON.parse(row.roleIds),
    postTypeList: postTypes,
  }
}

/** What posts tell of their planets, by id. */
export function planetFaces(database: Database, ids: string[]) {
  const rows = database.all<Pick<PlanetRow, 'id' | 'name' | 'icon'>>(
    'select id, name, icon from planets where id in (select value from json_each(?))',
    JSON.stringify(ids),
  )
  return new Map(rows.map(row => [row.id, { ...row, postTypeList: postTypes }]))
}
