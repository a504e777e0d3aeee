import type { Flag } from './common'
import type { ScriptLine } from './newbie'
import type { UserRole } from './role'

/** A story script in a list. */
export interface Story {
  id: string
  scriptCover: string
  scriptName: string
  labels: string[]
  desc: string
  createRoleHead: string
  createRoleName: string
  createPid: string
  isLiked: boolean
  totalLikeCount: number
  hotReply?: StoryReply
}

export interface StoryDetail extends Story {
  totalReplyNum: number
  /** 2: played on a web page. */
  storyType: number
  linkUrl: string
  playRole: string
  background: string
  characterAvatar: string
  dialogueOptions: ScriptLine[]
  /** Where the reader stopped, and which of the offered lines he had said by then. */
  stepNum: number
  answerPositions: number[]
}

export interface StoryReply {
  id: string
  userRoleFrom: UserRole
  userRoleTo?: Pick<UserRole, 'id' | 'roleName'>
  replyContent: string
  atUserRoleIdList: string[]
  replyImgList: string[]
  /** 2: written out of character. */
  roleType: number
  isAdmin: Flag
  isLouZhu: Flag
  isLiked: boolean
  isDisliked: boolean
  replyLikeCount: number
  replyCount: number
  children: StoryReply[]
  createdAt: string
}

export interface PlayedStory {
  storyId: string
  scriptCover: string
  scriptName: string
  lastPlayTime: string
  /** 2: still online. */
  status: number
}
