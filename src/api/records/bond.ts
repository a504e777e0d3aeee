import type { Flag } from './common'
import type { Gift } from './gift'
import type { RoleFace } from './role'

export interface BondMember extends RoleFace {
  userId: string
  positionType: number
  /** Its answer to an application: 1 none yet, 2 accepted; to a release: 5 none yet, 6 accepted, 7 refused. */
  status?: number
}

/** What a role of a group is called on its card; the left and upper edge of its place in percent of the card. */
export interface BondTitle {
  desc: string
  titlePositionX?: number
  titlePositionY?: number
}

/** The picture, titles and text places of a bond card. */
export interface BondCard {
  bondCardId: string
  bondCardName: string
  bondCardImage: string
  bondQuality: 'N' | 'R' | 'SR' | 'SSR' | 'SP' | 'UR'
  /** 1 two roles, 2 a group. */
  bondType: number
  bondTitleConfigs: BondTitle[]
  titlePositionX1: number
  titlePositionX2: number
  titlePositionY1: number
  titlePositionY2: number
  desc1: string
  desc2: string
}

/** A bond between two roles, or among the `groupMembers`. */
export interface BondRelation extends BondCard {
  bondRelationId: string
  /** 1 in force, 2 released, 5 in force while its members are asked to release it. */
  status: number
  /** Until then a released bond comes back when it is tied again. */
  deadTime?: string
  rankNo: number
  /** The place of who has offered it, `userRoleId`. */
  positionType: number
  declaration: string
  bondTime: string
  bondValue: number
  currentLevelBondValue: number
  nextBondValue: number
  /** Stars. */
  drillLevel: number
  /** The stars that it may have by now. */
  hasDrillLevel: number
  grade: number
  drillDesc: string
  /** The stars with which its card shows; none: those that it has. */
  cardFace?: number
  drillItemConfigList: BondLevelCard[]
  multiBondDrillConfigList: BondLevelCard[]
  quickGift: Pick<Gift, 'id' | 'giftName' | 'icon' | 'currencyType' | 'currencyValue' | 'qib' | 'friendship'> | null
  /** For its members, while they are asked to release it; the user's role that has yet to answer, if there is one. */
  release?: { bondApplyId: string; awaitedRoleId: string }
  /** Of a group. */
  groupMembers: BondMember[]
  /** Who has offered it; then the other one, of a group the first of them. */
  userId: string
  userRoleId: string
  roleName: string
  roleHeadIcon: string
  pid: string
  receiveUserId: string
  receiveUserRoleId: string
  receiveRoleName: string
  receiveRoleHeadIcon: string
  receivePid: string
}

export interface BondLevelCard extends Omit<BondCard, 'bondCardId' | 'bondCardName' | 'bondCardImage'> {
  drillLevel: number
  name: string
  imageUrl: string
  motionGroup: string
}

export interface BondApplication {
  bondApplyId: string
  /** 1 open, 2 accepted, 3 refused, 4 expired, 9 ended. */
  status: number
  /** The applicant. */
  userRoleId: string
  groupMembers: BondMember[]
}

/** A release to be applied for, or (`status`, `lift...`) one that waits: 5 pending, 6 accepted, 7 refused, 8 expired, 9 ended. */
export interface BondRelease {
  rescissionPrice: number
  currencyType: number
  /** Days in which binding again brings the bond's value back. */
  retainDay: number
  rescissionDesc: string
  bondTime: string
  timeDesc: string
  bondCardName: string
  bondCardImage: string
  bondValue: number
  bondTitleConfigs: BondTitle[]
  groupMembers: BondMember[]
  status: number
  /** The place of who asks for it, `liftUserRoleId`. */
  applyType: number
  /** That role's last words. */
  declaration: string
  desc1: string
  desc2: string
  liftUserRoleId: string
  liftRoleName: string
  liftRoleHeadIcon: string
  liftPid: string
  liftReceiveUserRoleId: string
  liftReceiveRoleName: string
  liftReceiveRoleHeadIcon: string
  liftReceivePid: string
}

export interface BondReleaseAsked {
  bondApplyId: string
  /** Members whom no message of the asking role reaches. */
  unreached: string[]
}

/** A grade of a star level. */
export interface BondLevel {
  starLevel: number
  /** From 1 to 10. */
  grade: number
  /** The bond's worth at which it begins. */
  bondTotal: number
  /** How much of that led there from the grade before. */
  bondIncrement: number
}

export interface BondGuard extends RoleFace {
  guardValue: number
}

export interface BondGift extends RoleFace {
  giftIcon: string
  giftName: string
  giftNum: number
  sendGiftTime: string
}

export interface BondValueGain {
  giftName: string
  giftNum: number
  sendGiftTime: string
  bondValue: number
}

export interface BondWitness {
  roleHeadIcon: string
  roleName: string
  pid: string
  totalBondValue: number
  friendNum: number
  bondRelationNum: number
}

export interface BondAlbumCard extends BondCard {
  remark: string
  /** Not collected yet. */
  locked: Flag
  bondValue: number
  initDrillLevel: number
}

export interface BondEvent {
  time: string
  /** 1 formed, 2 released. */
  status: number
  members: Pick<RoleFace, 'roleName' | 'pid'>[]
}

export interface BondRank {
  rankDetailList: (BondRelation & { bondCardList: BondRelation[]; totalBondValue: number; cardIndex?: number })[]
  selfRankDetail: BondRelation & { bondCardList: BondRelation[]; totalBondValue: number; bondCount: number }
}
