import type { JoinLimits } from '@/api/records/group'
import { GroupPermissionType } from '@/base/enums'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { groupSize, levelAt } from '../roles/levels'
import { selectUserRoles } from '../roles/user-roles'
import { groupRow, selectMembers, type GroupRow } from './groups'

export function highestLevel(database: Database, userId: string) {
  const roles = selectUserRoles(database, 'where userId = ? and not isHide', userId)
  return Math.max(0, ...roles.map(role => levelAt(role.experience)))
}

/** How many a group has and may have. It grows with its owner's roles, and nobody has to leave a group that was larger. */
export function groupPlaces(database: Database, { id, upperLimit, existLimit }: GroupRow): JoinLimits {
  const leaders = selectMembers(database, 'groupId = ? and permissionType > 0', id)
  const owner = leaders.find(({ permissionType }) => permissionType === GroupPermissionType.OWNER)
  const { members, admins } = groupSize(owner ? highestLevel(database, owner.userId) : 0)
  return {
    memberHasUsedNum: existLimit,
    memberLimitNum: Math.min(upperLimit, Math.max(members, existLimit)),
    adminHasUsedNum: leaders.length - (owner ? 1 : 0),
    adminLimitNum: admins,
  }
}

const LEAST = groupSize(0).members

export function isFull(database: Database, group: GroupRow) {
  if (group.existLimit < Math.min(group.upperLimit, LEAST)) return false // whoever owns it
  const { memberHasUsedNum, memberLimitNum } = groupPlaces(database, group)
  return memberHasUsedNum >= memberLimitNum
}

export function checkRoom(database: Database, groupId: string) {
  if (isFull(database, groupRow(database, groupId))) throw new Refusal('群成员已满')
}

export function checkAdminRoom(database: Database, groupId: string) {
  const { adminHasUsedNum, adminLimitNum } = groupPlaces(database, groupRow(database, groupId))
  if (adminHasUsedNum >= adminLimitNum) throw new Refusal(`管理员最多${adminLimitNum}位`)
}
