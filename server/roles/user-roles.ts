/*
 * Reads user roles together with the catalogue role behind each, and shapes them into the records
 * that the app receives. Rows come from one shared `SELECT`, to which callers add their own
 * conditions; what a role wears is fetched separately and joined in by id. Items and titles count
 * only until they expire, which is checked on each read. Nothing here writes.
 */
import type { ItemMap, UserRole, WornItems } from '@/api/records/role'
import { ItemType } from '@/base/enums'
import type { Database, SqlValue } from '../database'
import { dateText } from '../date-text'
import { levelAt } from './levels'
import { planet } from '../planets/planets'

/**
 * One row of the join below: first the columns of `userRoles`, then those of `roles` from `name`
 * on.
 */
export interface UserRoleRow {
  id: string
  userId: string
  roleId: string
  pid: string
  userNum: number
  roleHeadIcon: string
  signature: string
  tags: string
  headBg: string
  cardBg: string
  experience: number
  /**
   * A time when the role is pinned, null when it isn't; the record turns it into `isTop`.
   */
  pinnedAt: number | null
  isHide: 0 | 1
  playedAt: number | null
  createdAt: number
  name: string
  descr: string
  type: number
  age: string | null
  gender: string | null
  createrUserId: string | null
  canBePlayedOthers: 0 | 1
  planetId: string
}

/**
 * `id` exists in both tables, so conditions added to this must write `userRoles.id`. Columns named
 * without a table must stay unique to one of the two, or the query fails as ambiguous.
 */
const SELECT = `
  select userRoles.*, name, descr, type, age, gender, createrUserId, canBePlayedOthers, planetId
  from userRoles join roles on roles.id = roleId`

/**
 * `rest` becomes part of the SQL itself, so anything that comes from a request belongs in
 * `values`, bound to a placeholder.
 */
export const selectUserRoles = (database: Database, rest: string, ...values: SqlValue[]) =>
  database.all<UserRoleRow>(`${SELECT} ${rest}`, ...values)

/** Somebody can sign in and play it, so that it may answer one day. */
export const IS_PLAYED = 'userRoles.userId in (select userId from identities)'

/**
 * Undefined when there is no such role. A null id also finds nothing, because in SQL nothing
 * equals null.
 */
export const userRoleRow = (database: Database, id: string | null) =>
  selectUserRoles(database, 'where userRoles.id = ?', id)[0]

/** Several of them, by their ids. */
export const userRolesById = (database: Database, ids: (string | null)[]) =>
  new Map(
    selectUserRoles(database, 'where userRoles.id in (select value from json_each(?))', JSON.stringify(ids)).map(
      row => [row.id, row],
    ),
  )

/**
 * A comma-separated list to paste into `in (...)`. `wornItems` leaves these types out and
 * `homeItems` takes only these, so a worn item appears in exactly one of the two.
 */
const HOME_ITEMS = [ItemType.HOME_WELCOME, ItemType.HOME_THEME].join()

/** What the roles wear, by role and item type. */
export function wornItems(database: Database, userRoleIds: string[]) {
  // Each id starts with an empty map, so a role that wears nothing still has an entry, and the
  // lookups with `!` here and in `userRoleRecords` find one.
  const worn = new Map<string, ItemMap>(userRoleIds.map(id => [id, {}]))
  const rows = database.all<{ userRoleId: string; type: number; resource: string }>(
    `select userRoleId, items.type, resource from decorations join items on items.id = itemId
     where userRoleId in (select value from json_each(?)) and isWorn and expiresAt > ?
       and items.type not in (${HOME_ITEMS})`,
    JSON.stringify(userRoleIds),
    Date.now(),
  )
  // One resource is kept per type; if two worn items shared a type, the later row would win.
  for (const { userRoleId, type, resource } of rows) worn.get(userRoleId)![type] = resource
  return worn
}

/** In what a role's home is dressed, by item type. */
export function homeItems(database: Database, userRoleId: string): WornItems['themeItemMap'] {
  const rows = database.all<{ type: number; resource: string; imageUrl: string }>(
    `select items.type, resource, imageUrl from decorations join items on items.id = itemId
     where userRoleId = ? and isWorn and expiresAt > ? and items.type in (${HOME_ITEMS})`,
    userRoleId,
    Date.now(),
  )
  // The one resource is given under all three names that the record has for it.
  return Object.fromEntries(
    rows.map(({ type, resource, imageUrl }) => [
      type,
      { animationName: resource, animalName: resource, code: resource, imageUrl },
    ]),
  )
}

/**
 * The title must be worn, owned and unexpired. `userRoles.titleId` may still name an expired one;
 * the join then finds no row and the empty texts are returned, so callers never meet null.
 */
export const wornTitle = (database: Database, userRoleId: string) =>
  database.one<{ titleId: string; titleName: string; titleImage: string }>(
    `select titles.id as titleId, titles.name as titleName, imageUrl as titleImage
     from userRoles join ownedTitles on userRoleId = userRoles.id and ownedTitles.titleId = userRoles.titleId
     join titles on titles.id = userRoles.titleId where userRoles.id = ? and expiresAt > ?`,
    userRoleId,
    Date.now(),
  ) ?? { titleId: '', titleName: '', titleImage: '' }

/**
 * Nullable columns become empty texts, and times become flags: `playedAt` null gives `isNewRole`
 * 1, any set time gives 0.
 */
const userRoleRecord = (row: UserRoleRow, itemMap: ItemMap) => ({
  id: row.id,
  roleId: row.roleId,
  roleName: row.name,
  roleHeadIcon: row.roleHeadIcon,
  userId: row.userId,
  userNum: String(row.userNum),
  pid: row.pid,
  roleDescr: row.descr,
  isAdmin: 0 as const,
  channel: '',
  deviceId: '',
  deviceCreatedAt: '',
  userCreatedAt: dateText(row.createdAt),
  // Who has put a role away takes back what it said of itself.
  signature: row.isHide ? '' : row.signature,
  tags: row.isHide ? '' : row.tags,
  headBg: row.headBg,
  cardBg: row.cardBg,
  level: levelAt(row.experience),
  experience: row.experience,
  type: row.type,
  age: row.age ?? '',
  gender: row.gender ?? '',
  createrUserId: row.createrUserId ?? '',
  canBePlayedOthers: row.canBePlayedOthers,
  isTop: row.pinnedAt ? (1 as const) : (0 as const),
  isHide: row.isHide,
  isNewRole: row.playedAt ? (0 as const) : (1 as const),
  itemMap,
})

/**
 * Asks once for the items of all rows instead of once per role, and keeps the order of `rows`, on
 * which sorted lists depend.
 */
export function userRoleRecords(database: Database, rows: UserRoleRow[]) {
  const worn = wornItems(
    database,
    rows.map(({ id }) => id),
  )
  return rows.map(row => userRoleRecord(row, worn.get(row.id)!))
}

/** Those of several roles, by their ids. */
export const userRoleRecordsById = (database: Database, ids: string[]) =>
  new Map(userRoleRecords(database, [...userRolesById(database, ids).values()]).map(role => [role.id, role]))

/** The role with its planet; null when there is none. */
export function userRole(database: Database, id: string | null) {
  // Covers a null id as well, so a caller without a current role gets null and not an error.
  const row = userRoleRow(database, id)
  if (!row) return null
  return { ...userRoleRecords(database, [row])[0]!, planet: planet(database, row.planetId) } satisfies UserRole
}
