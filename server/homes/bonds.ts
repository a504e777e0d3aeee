/*
 * Counts and lists the bonds a role takes part in, on whichever of the two sides it stands. Both
 * queries share one condition and so start from the same bonds. Equal values are ordered by id,
 * which keeps pages from overlapping, and ranks go on from the offset: the third row after an
 * offset of 10 has rank 13.
 */
import type { Database } from '../database'

/**
 * A numbered parameter can be named more than once, so callers bind the role's id a single time,
 * as their first argument.
 */
const OF_ROLE = '?1 in (bonds.userRoleId, receiverId)'

export const countBonds = (database: Database, userRoleId: string) =>
  database.one<{ total: number }>(`select count(*) as total from bonds where ${OF_ROLE}`, userRoleId)!.total

/** The strongest first. */
export const bondsOf = (database: Database, userRoleId: string, limit: number, offset: number) =>
  database
    .all(
      `select bonds.id as bondRelationId, 1 as bondType, bonds.bondValue, stars as drillLevel,
         items.name as bondCardName, imageUrl as bondCardImage,
         one.id as userRoleId, one.roleHeadIcon, one.pid, oneRole.name as roleName,
         other.id as receiveUserRoleId, other.roleHeadIcon as receiveRoleHeadIcon, other.pid as receivePid,
         otherRole.name as receiveRoleName
       from (select * from bonds where ${OF_ROLE} order by bondValue desc, id limit ?2 offset ?3) as bonds
       join items on items.id = itemId
       join userRoles as one on one.id = bonds.userRoleId join roles as oneRole on oneRole.id = one.roleId
       join userRoles as other on other.id = receiverId join roles as otherRole on otherRole.id = other.roleId
       order by bonds.bondValue desc, bonds.id`,
      userRoleId,
      limit,
      offset,
    )
    .map((bond, index) => ({ ...bond, rankNo: offset + index + 1 }))
