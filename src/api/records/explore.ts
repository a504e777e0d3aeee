import type { Flag } from './common'

export interface HotTopicCategory {
  id: string
  categoryName: string
}

export interface HotTopic {
  topicName: string
  afterTopicName: string
  types: number[]
  postCount: number
}

export interface TopicGuide {
  guideEnabled: Flag
  guideDescription: string
  guideDescriptionHtml: string
}

/** A pairing of two roles that many write about. */
export interface HotPairing {
  id: string
  cpName: string
  cpImage: string
  guideDescription: string
  guideDescriptionHtml: string
  totalHeat: number
  topicList: { topicName: string }[]
}

export interface ActivityLink {
  title: string
  link: string
  /** What it is about, as markup. */
  content?: string
}

export interface ExploreState {
  typeNew: number[]
  dailyQib: { claimed: boolean }
  /** Matches left today. */
  randomNum: number
}

/** A role that looks for partners. */
export interface Declaration {
  declarationId: string
  userRoleId: string
  userRoleName: string
  avatarUrl: string
  pid: string
  characterCategoryThree: string
  signature: string
  declarationContent: string
  unread: Flag
  isMine: Flag
  isFriend: Flag
}

export interface DeclaringGroup {
  groupId: string
  groupName: string
  groupHead: string
  groupDesc: string
  existLimit: number
  upperLimit: number
}

export interface GroupDeclaration extends DeclaringGroup {
  declarationId: string
  declarationContent: string
  userRoleId: string
  unread: Flag
  isMine: Flag
  isInGroup: Flag
}
