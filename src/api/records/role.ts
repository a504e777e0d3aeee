/** A role as one account plays it: the identity under which everything is posted and sent. */
export interface UserRole {
  id: string
  roleId: string
  roleName: string
  roleHeadIcon: string
  userId: string
  userNum: string
  /** The public id that users see. */
  pid: string
  roleDescr: string
  isAdmin: string
  channel: string
  deviceId: string
  deviceCreatedAt: string
  userCreatedAt: string
}
