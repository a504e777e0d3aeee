import type { Flag, List } from './common'
import type { RoleMute } from './group'
import type { ImmersionState } from './immersion'
import type { ItemMap, UserRole } from './role'

interface Pair {
  id: string
  userIdA: string
  userIdB: string
  userRoleIdA: string
  userRoleIdB: string
  roleNameA: string
  roleNameB: string
  roleHeadIconA: string
  roleHeadIconB: string
  pidA: string
  pidB: string
  initiatorUserId: string
  addWording: string
  /** A `FriendAddSource`. */
  addSource: number
  /** What both wear, by role id. */
  itemMap: Record<string, ItemMap>
}

/** A friendship: side A is the account's own role. */
export interface FriendRelation extends Pair {
  createdAt: string
  updatedAt: string
  userNumA: string
  userNumB: string
  roleIdA: string
  roleIdB: string
  roleNameARemark: string
  roleNameBRemark: string
  status: 'bothway' | (string & {})
  isFollow: Flag
}

/** A page of one role's friends. */
export interface FriendPage extends List<FriendRelation> {
  extData: { totalNum: number }
}

/** A friend request: side A sent it. */
export interface FriendApplication extends Pair {
  /** A `FriendApplyStatus`. */
  status: number
  hasNew: Flag
  isRead: Flag
}

/** What is shown of a request that waits for its answer. */
export type SentRequest = Pick<FriendApplication, 'userRoleIdA' | 'userRoleIdB' | 'addSource' | 'addWording'>

/** The peer of a chat, with all that the chat page opens with. */
export interface FriendProfile {
  /** A `ShieldStatus`. */
  shieldStatus: number
  imMuteInfo: RoleMute
  immersionInfo: ImmersionState | null
  friendInteractInfo: { imageUrl: string } | null
  friendInteract: FriendLevelUp | null
  myRoleDetail: UserRole
  targetRoleDetail: UserRole
}

export interface FriendLevelUp {
  bigLevelTipFlag: Flag
  levelTipFlag: Flag
  interactLevel: number
  nextInteractLevel: number
  relationTitle: string
  imageUrl: string
  roleHeadA: string
  roleHeadB: string
}

export interface FriendInteractInfo {
  roleNameA: string
  roleHeadA: string
  roleNameB: string
  roleHeadB: string
  relationTitle: string
  imageUrl: string
  interactLevel: number
  currentLevelInteractValue: number
  interactValue: number
  needInteractValue: number
  dayInteractValueLimit: number
  dayInteractValue: number
}

export interface FriendMilestone {
  startLevel: number
  endLevel: number
  relationTitle: string
  imageUrl: string
}

export interface FriendGiftInfo {
  giftDetailList: { giftId: string; giftName: string; imageUrl: string; giftNum: number }[]
  totalGiftNum: number
  totalQib: number
}

/** A role that the people search found. */
export interface FoundRole {
  id: string
  roleName: string
  pid: string
  roleHeadIcon: string
  signature: string
  isFriend: Flag
  itemMap: ItemMap
}

/** A role on the block list or the not-view list. */
export interface ShieldedRole {
  userRoleId: string
  roleHeadIcon: string
  roleName: string
  pid: string
  /** The own role whose list it is on. */
  myRoleName: string
}
