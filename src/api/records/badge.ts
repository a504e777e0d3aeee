import type { Flag } from './common'

export interface Badge {
  badgeId: string
  groupId: string
  name: string
  icon: string
  content: string
  description: string
  /** A `BadgeCategory`. */
  badgeType: number
  hasObtain: Flag
  obtainTime: string
  /** How often what wins it has been done, and how often it has to be. */
  doneNum?: number
  needNum?: number
}

export interface BadgeWall {
  /** A `BadgeWallLayout`; missing while the role has no wall. */
  wallType?: number
  badgeWearVoList: { badgeId: string; icon: string; name: string; siteIndex: number }[]
  hasBadge: Flag
  hasNew: Flag
}

export interface BadgeOverview {
  hasBadgeNum: number
  totalBadgeNum: number
  hasNewWall: Flag
  wallDesc: string
}

export interface BadgeTypeTab {
  type: number
  typeName: string
  hasNew: Flag
}

export interface BadgeDetail {
  description: string
  /** The chain of badges, each harder than the one before. */
  groupDetailList: Badge[]
}

export interface WallStyle {
  wallType: number
  wallName: string
  wallIcon: string
  hasObtain: Flag
  /** 1 by collecting badges, 2 by purchase. */
  unlockCondition: number
  badgeNum: number
  totalBadgeNum: number
  value: number
  valueType: number
}

export interface Title {
  id: string
  titleName: string
  titleImage: string
  /** 1 owned. */
  type: number
  quality: number
  hasNew: Flag
  /** 1 permanent, 2 limited. */
  validityType: number
  /** Seconds. */
  expireCountdown: number
  validityDays: number
  expiredAt: string
  description: string
}

export interface WornTitle {
  currentTitleId: string
  currentTitleName: string
  currentTitleImage: string
  /** 1 while one is worn. */
  titleStatus: number
}
