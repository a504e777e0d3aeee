import type { Role } from '@/api/records/role'
import { flag } from '../arguments'
import type { Database, SqlValue } from '../database'

interface RoleRow {
  id: string
  name: string
  type: number
  headIcon: string
  descr: string
  planetId: string
  planetName: string
  createrUserId: string | null
  canBePlayedOthers: 0 | 1
  userCount: number
  isNamedMyself: 0 | 1
  age: string | null
  gender: string | null
  height: string | null
  weight: string | null
  appearanceFeatures: string | null
  characterTraits: string | null
  interestsHobbies: string | null
  characterExperiences: string | null
  id1: string
  name1: string
  name2: string
  name3: string
  isHide: 0 | 1 | null
  /** The viewer, who has played it. */
  player: string | null
}

const FROM = `
  from roles
  join planets on planets.id = planetId
  join categories as work on work.id = categoryId
  join categories as kind on kind.id = work.parentId
  join categories as area on area.id = kind.parentId
  left join userRoles on userRoles.roleId = roles.id and userRoles.userId = ?`

const record = (row: RoleRow) => ({
  id: row.id,
  name: row.name,
  headIcon: row.headIcon,
  headIconid: '',
  descr: row.descr,
  type: row.type,
  userCount: row.userCount,
  createrUserId: row.createrUserId ?? '',
  /** Its creator sees the switch, which keeps newcomers out, but nobody who has played the role. */
  canBePlayedOthers: flag(row.canBePlayedOthers || (row.player && row.player !== row.createrUserId)),
  isNamedMyself: row.isNamedMyself,
  /** The viewer has hidden this role. */
  isHide: row.isHide ?? 0,
  category: { id1: row.id1, name1: row.name1, name2: row.name2, name3: row.name3 },
  planet: { id: row.planetId, name: row.planetName },
  age: row.age ?? '',
  gender: row.gender ?? '',
  height: row.height ?? '',
  weight: row.weight ?? '',
  appearanceFeatures: row.appearanceFeatures ?? '',
  characterTraits: row.characterTraits ?? '',
  interestsHobbies: row.interestsHobbies ?? '',
  characterExperiences: row.characterExperiences ?? '',
})

/** Roles of the catalogue as an account sees them: whose name was searched for, then the most played. */
export function catalogueRoles(
  database: Database,
  { viewer, name = '' }: { viewer?: string; name?: string },
  condition: string,
  ...values: SqlValue[]
): (Role & { isHide: 0 | 1 })[] {
  return database
    .all<RoleRow>(
      `select roles.*, planets.name as planetName, area.id as id1, area.name as name1, kind.name as name2,
         work.name as name3, userRoles.isHide, userRoles.userId as player
       ${FROM} where ${condition} 
       order by lower(roles.name) = ? desc, roles.userCount desc, roles.id`,
      viewer,
      ...values,
      name,
    )
    .map(record)
}
