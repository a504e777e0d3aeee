import type { Flag } from './common'
import type { ItemMap, UserRole } from './role'

export interface Planet {
  id: string
  name: string
  icon: string
  descr: string
  headBg: string
  notice: string
  heat: number
  postCount: number
  userCount: number
  isNewUserPlanet: Flag
  roleIds: string[]
  postTypeList: PostType[]
  /** The post types allowed on it. */
  postTypeIds?: string[]
}

/** An area of a planet. */
export interface PostType {
  id: string
  code: number
  name: string
  needImg: Flag
}

export interface Topic {
  id: string
  topic: string
  postCount: number
}

/** What happened to a role's posts and comments. */
export interface PlanetMessage {
  id: string
  /** 1 like on a post, 2 comment, 3 like on a comment, 4 gift, 5 mention, 6 follow. */
  type: number
  subType: number
  userRoleFrom: UserRole
  userRoleTo: UserRole
  itemMap: ItemMap
  createdAt: string
  isRobot: Flag
  content: string
  postId: string
  postUserRoleId: string
  postIsDeleted: Flag
  imgs: string[]
  video: string
  videoImg: string
  planet: Planet | null
  replyId: string
  replyContent: string
  /** 2: written out of character. */
  roleType: number
  isLike: Flag
  delFlag: Flag
  currentReplyIsDeleted: Flag
  quoteContent: string
  quoteReplyIsDeleted: Flag
  replyUserRoleIdTo: string
  giftIcon: string
  giftName: string
  giftNum: number
  userId: string
  bondRelationId: string
  bondStatus: number
  storyId: string
}
