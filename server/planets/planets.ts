import type { Planet } from '@/api/records/planet'
import type { Database, SqlValue } from '../database'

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
  isNewUserPlanet: 0 | 1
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

/** The planets with roles from a category of any level, and those that were founded for one. */
export const OF_CATEGORY = `id in (
  select planetId from (select planetId, categoryId from roles union all select planetId, categoryId from planetApplications)
  join categories as work on work.id = categoryId
  left join categories as kind on kind.id = work.parentId where ? in (work.id, kind.id, kind.parentId))`

const SELECT = `
  select planets.*,
    (select count(*) from accounts where planetId = planets.id) as userCount,
    (select count(*) from posts where planetId = planets.id) as postCount,
    (select json_group_array(id) from roles where planetId = planets.id) as roleIds
  from planets`

/** `rest` never comes from outside. */
export const planets = (database: Database, rest: string, ...values: SqlValue[]): Planet[] =>
  database.all<PlanetRow>(`${SELECT} ${rest}`, ...values).map(({ roleIds, ...row }) => ({
    id: row.id,
    name: row.name,
    icon: row.icon,
    descr: row.descr,
    headBg: row.headBg,
    notice: row.notice,
    heat: row.heat,
    postCount: row.postCount,
    userCount: row.userCount,
    isNewUserPlanet: row.isNewUserPlanet,
    roleIds: JSON.parse(roleIds),
    postTypeList: postTypes,
  }))

export const planet = (database: Database, id: string | null) =>
  (id && planets(database, 'where id = ?', id)[0]) || null

/** What posts tell of their planets, by id. */
export function planetFaces(database: Database, ids: string[]) {
  const rows = database.all<Pick<PlanetRow, 'id' | 'name' | 'icon'>>(
    'select id, name, icon from planets where id in (select value from json_each(?))',
    JSON.stringify(ids),
  )
  return new Map(rows.map(row => [row.id, { ...row, postTypeList: postTypes }]))
}
