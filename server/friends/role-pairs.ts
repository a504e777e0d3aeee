/*
 * Lays out pairs of roles as flat records with the suffixes A and B. Roles and worn items are
 * fetched in one call each for all pairs together, then put together from the two maps.
 */
import type { Database } from '../database'
import { userRolesById, wornItems } from '../roles/user-roles'

/** What lists tell of two roles, the first as side A; in the order of the pairs. */
export function rolePairs(database: Database, pairs: [a: string, b: string][]) {
  const roles = userRolesById(database, pairs.flat())
  const worn = wornItems(database, [...roles.keys()])
  return pairs.map(([idA, idB]) => {
    // Each id must belong to a role that exists: a missing one makes the property reads below
    // throw.
    const a = roles.get(idA)!
    const b = roles.get(idB)!
    return {
      userIdA: a.userId,
      userIdB: b.userId,
      userRoleIdA: a.id,
      userRoleIdB: b.id,
      roleIdA: a.roleId,
      roleIdB: b.roleId,
      roleNameA: a.name,
      roleNameB: b.name,
      roleHeadIconA: a.roleHeadIcon,
      roleHeadIconB: b.roleHeadIcon,
      userNumA: String(a.userNum),
      userNumB: String(b.userNum),
      pidA: a.pid,
      pidB: b.pid,
      itemMap: { [a.id]: worn.get(a.id)!, [b.id]: worn.get(b.id)! },
    }
  })
}
