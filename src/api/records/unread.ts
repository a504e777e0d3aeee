import type { Flag } from './common'
import type { FriendApplication } from './friend'
import type { GroupNotification } from './group'
import type { Activity, OfficialAccount } from './message'

/** What waits for a role: the red dots. */
export interface UnreadCounts {
  planetMessageCount: number
  expandDeclarationUnread: number
  groupDeclarationUnread: number
  wantApprenticeUnread: number
  wantMasterUnread: number
  taxBoxCount: number
  taxCount: number
  hasNewBadge: Flag
  hasBondCardUpgrade: Flag
  hasNewAchievement: Flag
  /** Who has begun to follow the role since it last looked. */
  followerUnreadCount: number
  /** The day of the account's newbie period, 0 outside it. */
  currentDay: number
}

/** The newest notices with their unread counts. */
export interface UnreadSummary {
  activityMsg: (Activity & { unreadCount?: number }) | null
  activityUnreadCount: number
  friendReq: { friendReqLogVo: FriendApplication | null; unreadCount: number }
  friendReqUnreadCount: number
  groupNotice: { recentGroupNotice: GroupNotification | null; unreadCount: number }
  groupNoticeUnreadCount: number
  officialAccountList: OfficialAccount[]
}

export interface RedDotSummary {
  /** Item types with something new in the shop. */
  typeNew: number[]
  dailyQib: { claimed: boolean }
  playBagRedDot: { bagRedList: number[]; decorateRedList: number[] }
  unclaimedCount: { hasUnclaimed: Flag; enabled: Flag }
  badgeWall: { hasNew: Flag }
  isSeven: Flag
  isEnd: { isEnd: Flag; unRewardNum: number; expireTime: string }
  signinStatus: number
  taskBoxRedDot: Flag
  taskRedDot: Flag
  doneTbTask: Flag
  communityTaskDone: Flag
  mainTaskDone: Flag
  currentDay: number
}
