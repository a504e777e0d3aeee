import type { Flag, List, Page } from './common'
import type { HistoryElement } from './message'
import type { ItemMap, UserRole } from './role'

export interface GroupInfo {
  id: string
  groupName: string
  groupHead: string
  groupDesc: string
  notification: string
  /** New notices pop up. */
  isPopUpNotice: Flag
  openStageSwitch: Flag
  showLevel: Flag
  showRank: Flag
  /** The lowest role level that may speak; 0 none. */
  talkLevel: number
  existLimit: number
  upperLimit: number
  /** Nobody else can join. */
  isFull?: Flag
  muteAllMember: Flag
  isAdmin: Flag
  /** The memberships of the account's own roles. */
  myGroupMember: GroupMember[]
  lastImGroupMsg: GroupHistoryMessage | null
  /** In seconds: how far the account has read, on whichever device. */
  lastReadTime?: number
  msgVos: List<GroupHistoryMessage>
}

export interface GroupMember {
  id: string
  groupId: string
  groupUser: UserRole
  /** A `GroupPermissionType`. */
  permissionType: number
  /** The account's role that acts in the group. */
  isSelect: Flag
  shutupEndTime: string | null
  /** Messages of the group come: 0 with a notice, 1 silently. */
  notifyLevel?: Flag
  groupLevel: number
  groupRank: string
  itemMap: ItemMap
}

/** What a group page needs to open. */
export interface GroupDetail {
  /** Missing once the group is dissolved. */
  groupDetail?: GroupInfo & {
    needSensitiveWord: Flag
    hotTime: string
    hasBeListed: Flag
    muteAllMembers: Flag
    /** In teen mode: the role has no friend in one of its members, so that it may only read. */
    isClosedToTeen: Flag
  }
  newGroupNotice: NewGroupNotice | null
  adminMemberList: List<GroupMember>
  isMute: boolean
}

/** The groups with what the chat home shows of them. */
export interface GroupSync {
  groupList: Page<GroupInfo>
  /** Groups of the assistant. */
  adminGroupList: List<string>
  groupDialogueInfoList: List<GroupDialogue>
}

/** The messages that earn a group its tag in the chat home. */
export interface GroupDialogue {
  id: string
  noticeMsgList: unknown[]
  atMsgList: unknown[]
  giftMsgList: unknown[]
  redPacketMsgList: unknown[]
  exclusiveredPacketMsgList: unknown[]
  isDelete?: Flag
  isPinned?: Flag
}

/** A page of the summaries; `totalGroupNum` counts all. */
export interface GroupDialoguePage extends List<GroupDialogue> {
  extData: { totalGroupNum: number }
}

export interface GroupHistoryMessage {
  /** The messaging service's id. */
  id?: string
  groupId: string
  msgSeq: number
  msgTime: string
  random: number
  fromAccount: string
  status: string
  msgBody: HistoryElement[]
  msgCustomData: string
  /** 2: withdrawn to be sent again in or out of character. */
  isRevoke: number
  isAdminRecall: number
  isRead?: Flag
}

export interface GroupNotice {
  id: string
  content: string
  isPopUpNotice: Flag
  createdAt: string
  userRoleInfo: Pick<UserRole, 'roleHeadIcon' | 'roleName' | 'pid'>
}

export interface NewGroupNotice {
  msgId: string
  content: string
  isRead: Flag
}

/** A catalogue role as the group counts it. */
export interface GroupRole {
  headIcon: string
  name: string
  roleCount: number
  descr: string
}

export interface GroupLevelStage {
  levelStageId: string
  levelStart: number
  levelEnd: number
  rank: string
}

export interface GroupRank {
  userRoleId: string
  groupLevel: number
  groupRank: string
}

/** Something that happened in a group; role A acted, role B was acted upon. */
export interface GroupNotification {
  /** Of a join request also its `groupLogId`. */
  id: string
  notifiType: number
  /** 1 pending, 2 done, 3 refused, 4 cancelled, 5 expired. */
  notifiStatus: number
  groupId: string
  groupName: string
  groupHead: string
  userRoleIdA: string
  roleNameA: string
  roleHeadIconA: string
  pidA: string
  itemMap: ItemMap
  roleNameB: string
  pidB: string
  addWording: string
  rejectReason: string
  time: string
  approveTime: string
}

export interface JoinLimits {
  memberHasUsedNum: number
  memberLimitNum: number
  adminHasUsedNum: number
  adminLimitNum: number
}

export interface RoleMute {
  isImShutup: boolean
  imShutupEndTimeSeconds: number
}
