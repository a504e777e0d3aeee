import type { Flag } from './common'

/** One of the app's own emoji, which a text names by its short name. */
export interface OfficialEmoji {
  id: string
  emojiId: string
  shortName: string
  emoji: string
  isDelete: Flag
}

/** A picture that the user collected. */
export interface CollectedEmoji {
  id: string
  emoji: string
}

export interface OfficialEmojiList {
  usedEmojiList: { emojiId: string }[]
  emojiDetailList: OfficialEmoji[]
}

export interface SensitiveWordResult {
  /** 2: shown to the sender only. */
  fraudLevel: number
  isPass: boolean
}
