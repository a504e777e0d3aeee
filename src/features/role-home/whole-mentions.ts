/** A friend in a plain text: the name with the public id behind it, and the blank that follows. */
const MENTION = /@[^@]+?\(\d+\)\s?/g

export const mentionOfFriend = ({ roleNameB, pidB }: { roleNameB: string; pidB: string }) => `${roleNameB}(${pidB}) `

/** What is left of `before` when a character at the cursor was deleted: a mention goes as a whole. */
export function withoutMention(before: string, after: string, cursor: number) {
  if (after.length >= before.length) return after
  for (const { 0: mention, index } of before.matchAll(MENTION)) {
    if (cursor >= index && cursor < index + mention.length) {
      return before.slice(0, index) + before.slice(index + mention.length)
    }
  }
  return after
}
