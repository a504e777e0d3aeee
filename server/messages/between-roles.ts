import type { CloudCustomData } from '@/messages/kind'
import type { UserRoleRow } from '../roles/user-roles'

/** The fields of a message's custom data that name one of its roles; empty without one. */
export const roleFields = (side: 'from' | 'to', role?: UserRoleRow): CloudCustomData => ({
  [`${side}UserHeadIcon`]: role?.roleHeadIcon ?? '',
  [`${side}UserNum`]: role?.userNum ?? '',
  [`${side}UserRoleId`]: role?.id ?? '',
  [`${side}UserRoleName`]: role?.name ?? '',
  [`${side}Pid`]: role?.pid ?? '',
})

export const betweenRoles = (from: UserRoleRow, to: UserRoleRow): CloudCustomData => ({
  ...roleFields('from', from),
  ...roleFields('to', to),
})
