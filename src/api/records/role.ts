import type { Flag } from './common'
import type { Planet, Topic } from './planet'

/** How a role is named and shown in lists. */
export interface RoleFace {
  userRoleId: string
  roleName: string
  roleHeadIcon: string
  /** The public id that users see. */
  pid: string
}

/** What a role wears, by `ItemType`: the picture of an avatar frame, the skin of a chat bubble. */
export type ItemMap = Record<number, string>

/** A role as one account plays it: the identity under which everything is posted and sent. */
export interface UserRole {
  id: string
  /** The role of the catalogue. */
  roleId: string
  roleName: string
  roleHeadIcon: string
  userId: string
  userNum: string
  pid: string
  roleDescr: string
  /** 1: an official account. */
  isAdmin: Flag | ''
  channel: string
  deviceId: string
  deviceCreatedAt: string
  userCreatedAt: string

  // What only some replies carry.
  /** A new avatar that waits for its review. */
  reviewHeadIcon?: string
  signature?: string
  tags?: string
  headBg?: string
  cardBg?: string
  level?: number
  experience?: number
  /** A `ROLE_CREATE_TYPE`. */
  type?: number
  planet?: Planet | null
  itemMap?: ItemMap
  isTop?: Flag
  isHide?: Flag
  isNewRole?: Flag
  hasExpandDeclaration?: Flag
  /** With which it looks for partners on the square. */
  declarationContent?: string
  starlightValue?: number
  likeCount?: number
  followCount?: number
  followerCount?: number
  followerUnreadCount?: number
  userTodayActivityNum?: number
  /** 1: the current role follows it, and the other way round. */
  followStatus?: number
  fansStatus?: number
  /** The viewer's own name for the role, under one of these. */
  roleNameRemark?: string
  userRoleNameRemark?: string
  roleNameBRemark?: string
}

/** The answer to taking a role on. */
export interface ChosenRole extends UserRole {
  isShowNewPlanet: Flag
  isShowUserNum: Flag
}

/** A role of the catalogue. */
export interface Role {
  id: string
  name: string
  headIcon: string
  descr: string
  /** A `ROLE_CREATE_TYPE`. */
  type: number
  userCount: number
  createrUserId: string
  /** An original character that others may play too. */
  canBePlayedOthers: Flag
  isNamedMyself: Flag
  category: { id1: string; name1: string; name2: string; name3: string }
  planet: Pick<Planet, 'id' | 'name'> | null
  age: string
  gender: string
  height: string
  weight: string
  appearanceFeatures: string
  characterTraits: string
  interestsHobbies: string
  characterExperiences: string
}

export interface RoleCategory {
  id: string
  name: string
  type: number
  icon: string
  children: RoleCategory[]
}

export interface RoleType {
  type: number
  icon: string
  typeDesc: string
  roleTypeDesc: string
  recommend: Flag
}

/** A work of fiction with the categories above it. */
export interface FictionWork {
  id3: string
  name3: string
  level2Id: string
  level2Name: string
  level1Id: string
  level1Name: string
}

export interface OriginalRoleOptions {
  ocSecondList: { categoryId: string; categoryName: string }[]
  politicalAffiliationList: { name: string; type: string }[]
}

/** What a role wears, for avatars and bubbles anywhere. */
export interface WornItems extends RoleFace {
  itemMap: ItemMap
  /** Home theme and welcome, by `ItemType`. */
  themeItemMap: Record<number, { animationName: string; animalName: string; code: string; imageUrl: string }>
  titleName: string
  titleImage: string
  /** A `DeletionStatus`. */
  deletionStatus: number
}

export interface RoleProfile {
  userRoleDetail: UserRole
  likeTopics: Topic[]
  dislikeTopics: Topic[]
  titleDetail: { currentTitleName: string; currentTitleImage: string }
  houseInfo: {
    hasHouse: Flag
    userHouseId: string
    appearanceImage: string
    communityId: string
    houseNumber: string
    defaultCommunityId: string
    availableHouseNumber: string
  }
}

/** Another role as an explore match sees it. */
export interface MatchedRoleInfo {
  labelNames: string[]
  planetName: string
  ipName: string
  /** Percent. */
  matchDegree: number
}

/** How many of something an account may have and has. */
export interface Quota {
  limitNum: number
  hasUsedNum: number
}

export interface RoleLabel {
  id: string
  label: string
}

/** The social card of a role. */
export interface RoleCard {
  userRoleInfo: UserRole
  tags: string
  badgeImages: string[]
  labelList: RoleLabel[]
  signatureTitle: string
  signatureContent: string
}

export interface Avatar {
  id: string
  headIconUrl: string
}

/** An avatar under review. */
export interface AvatarSubmission {
  headIconUrl: string
  roleName: string
  descr: string
  status: number
}

export interface AvatarUploadLimit {
  /** False: today's limit is reached. */
  pass: boolean
  dayCount: number
  dayLimit: number
  dayUploadLimit: number
}

/** A fan or a followed role. */
export interface Follow extends RoleFace {
  /** A `FollowStatus`. */
  followStatus: number
  fansStatus: number
  isNew: Flag
}

/** The tags a role's card may carry. */
export interface RoleLabels {
  userRoleInfo: UserRole
  labels: RoleLabel[]
  badgeImages: string[]
}
