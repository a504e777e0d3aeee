import type { Flag } from './common'

interface RewardItem {
  itemName: string
  icon: string
  num: number
}

export interface NewbieReward {
  receivedReward: boolean
  rewardConfig: { bubble: RewardItem; qibNum: RewardItem; gift: RewardItem; headFrame: RewardItem }
  popInfo: { isPop: Flag; content: string; imageUrl: string; adventureId: string } | null
}

export interface OpeningStep {
  stepNum: number
  text: string
  isMyPerspective: Flag
  background: string
  starImage: string
  imgType: number
  optionType: number
  options: { text: string; isEnd: Flag }[]
  isTransferScript: Flag
}

export interface TutorialScript {
  scriptName: string
  background: string
  characterAvatar: string
  playRole: string
  guideDialogue: string
  scriptRoleOptions: { roleName: string; dialogueOptions: ScriptLine[] }[]
}

export interface ScriptLine {
  dialogue: string
  /** Who says it, and how: a `LineKind`. */
  isMyPerspective: number
  /** The page's background from here on. */
  scriptBg?: string
  characterAvatar?: string
  characterName?: string
}

/** A work of fiction that a new user may like. */
export interface Interest {
  businessId: string
  businessName: string
  /** 1 hot, 2 other, 3 by category. */
  type: number
  sort: number
}

export interface Hobby {
  id: string
  hobby: string
  bgImg: string
}

export interface WeakGuideState {
  guideKey: string
  guided: Flag
}

/** A guide that the operators have switched on. */
export interface UserGuide {
  type: string
  stepName: string
  /** Markup; where it is empty the app has a text of its own. */
  stepContentHtml: string
  isDelete: Flag
}

/** A line of the onboarding chat; a question has options. */
export interface GuideLine {
  type: number
  content: string
  title: string
  question: {
    type: number
    title: string
    content: string
    options: string[]
    analysis: string
    /** Indexes of the right options. */
    answers?: number[]
  } | null
  isAutoNext: Flag
  replyContent: string
}
