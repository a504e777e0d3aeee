/*
 * Translates the description of a role between the naming schemes of role records, message
 * metadata, stored rows and friendships. RoleRef is the common form in the middle: some functions
 * read a source into it, others spread it into prefixed columns. A caller thus picks a side by
 * combining two of them, for instance senderRole with senderColumns. The functions keep no state
 * and copy values as they are, so an absent field stays undefined instead of getting a default.
 */
import type { UserRole } from '@/api/records/role'
import type { ConversationRow } from '@/messaging/store/tables'
import type { CloudCustomData } from './kind'

/** What messages and conversations tell of a role. */
export interface RoleRef {
  userHeadIcon?: string
  /**
   * Kept in whichever form the source has, so compare it only after converting both sides.
   */
  userNum?: string | number
  userRoleId?: string
  userRoleName?: string
  pid?: string
}

/** A role as messages tell of it. */
export const roleRefOf = ({
  id,
  roleHeadIcon,
  roleName,
  pid,
  userNum,
}: Pick<UserRole, 'id' | 'roleHeadIcon' | 'roleName' | 'pid' | 'userNum'>): RoleRef => ({
  userHeadIcon: roleHeadIcon,
  userNum,
  userRoleId: id,
  userRoleName: roleName,
  pid,
})

/**
 * Describes whoever sent the message, which may be the user or the peer. Deciding which of them is
 * "me" is left to rolesOf in rows.ts.
 */
export const senderRole = (meta: CloudCustomData): RoleRef => ({
  userHeadIcon: meta.fromUserHeadIcon,
  userNum: meta.fromUserNum,
  userRoleId: meta.fromUserRoleId,
  userRoleName: meta.fromUserRoleName,
  pid: meta.fromPid,
})

export const receiverRole = (meta: CloudCustomData): RoleRef => ({
  userHeadIcon: meta.toUserHeadIcon,
  userNum: meta.toUserNum,
  userRoleId: meta.toUserRoleId,
  userRoleName: meta.toUserRoleName,
  pid: meta.toPid,
})

/**
 * Names the fields one by one, so anything else on the object, such as the userId that friendRoles
 * adds, does not leak into the row.
 */
export const senderColumns = ({ userHeadIcon, userNum, userRoleId, userRoleName, pid }: RoleRef) => ({
  fromUserHeadIcon: userHeadIcon,
  fromUserNum: userNum,
  fromUserRoleId: userRoleId,
  fromUserRoleName: userRoleName,
  fromPid: pid,
})

export const receiverColumns = ({ userHeadIcon, userNum, userRoleId, userRoleName, pid }: RoleRef) => ({
  toUserHeadIcon: userHeadIcon,
  toUserNum: userNum,
  toUserRoleId: userRoleId,
  toUserRoleName: userRoleName,
  toPid: pid,
})

/**
 * conversationRoles reads these columns and those of peerColumns back, so a field added to one
 * direction has to be added to the other.
 */
export const mineColumns = ({ userHeadIcon, userNum, userRoleId, userRoleName, pid }: RoleRef) => ({
  meUserHeadIcon: userHeadIcon,
  meUserNum: userNum,
  meUserRoleId: userRoleId,
  meUserRoleName: userRoleName,
  mePid: pid,
})

export const peerColumns = ({ userHeadIcon, userNum, userRoleId, userRoleName, pid }: RoleRef) => ({
  peerUserHeadIcon: userHeadIcon,
  peerUserNum: userNum,
  peerUserRoleId: userRoleId,
  peerUserRoleName: userRoleName,
  peerPid: pid,
})

/** The two roles of a stored conversation. */
export const conversationRoles = (row: ConversationRow): { me: RoleRef; peer: RoleRef } => ({
  me: {
    userHeadIcon: row.meUserHeadIcon,
    userNum: row.meUserNum,
    userRoleId: row.meUserRoleId,
    userRoleName: row.meUserRoleName,
    pid: row.mePid,
  },
  peer: {
    userHeadIcon: row.peerUserHeadIcon,
    userNum: row.peerUserNum,
    userRoleId: row.peerUserRoleId,
    userRoleName: row.peerUserRoleName,
    pid: row.peerPid,
  },
})

/**
 * Expands to ten keys, from userIdA to pidB. The userNum pair is declared apart because it may
 * also be a number. Side A is taken as me and side B as the peer without a check, so the record
 * must already be oriented that way.
 */
type FriendshipKey = `${'userId' | 'userRoleId' | 'roleName' | 'roleHeadIcon' | 'pid'}${'A' | 'B'}`

/** The two roles of a friendship, with their accounts. */
export const friendRoles = (
  friend: Record<FriendshipKey, string> & Record<'userNumA' | 'userNumB', string | number>,
) => ({
  me: {
    userId: friend.userIdA,
    userRoleId: friend.userRoleIdA,
    userNum: friend.userNumA,
    userRoleName: friend.roleNameA,
    userHeadIcon: friend.roleHeadIconA,
    pid: friend.pidA,
  },
  peer: {
    userId: friend.userIdB,
    userRoleId: friend.userRoleIdB,
    userNum: friend.userNumB,
    userRoleName: friend.roleNameB,
    userHeadIcon: friend.roleHeadIconB,
    pid: friend.pidB,
  },
})
