import type { CloudCustomData } from '@/messages/kind'
import type { UserRoleRow } from './user-roles'

/** The fields of a message's custom data that name its two roles. */
export const betweenRoles = (from: UserRoleRow, to: UserRoleRow): CloudCustomData => ({
  fromUserHeadIcon: from.roleHeadIcon,
  fromUserNum: from.userNum,
  fromUserRoleId: from.id,
  fromUserRoleName: from.name,
  fromPid: from.pid,
  toUserHeadIcon: to.roleHeadIcon,
  toUserNum: to.userNum,
  toUserRoleId: to.id,
  toUserRoleName: to.name,
  toPid: to.pid,
})
