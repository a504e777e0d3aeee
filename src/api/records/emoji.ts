/** One of the app's own emoji, which a text names by its short name. */
export interface OfficialEmoji {
  id: string
  emojiId: string
  shortName: string
  emoji: string
  isDelete: 0 | 1
}
