/** A piece of a comment or post: text, an emoji in its brackets, or a mention ("que"). */
export interface ReplyPart {
  type: 'text' | 'emoji' | 'que'
  content: string
  /** The mentioned role. */
  id?: string
}

const isBlank = (text: string) => !text.trim()
const INVISIBLE = /[\u200B-\u200D\u2060\uFEFF\uFFFC]/g

export function splitBracketEmoji(text: unknown): ReplyPart[] {
  if (typeof text !== 'string') return []
  return text
    .split(/(\[[^\]]+\])/)
    .map((content, index): ReplyPart => ({ type: index % 2 ? 'emoji' : 'text', content }))
    .filter(part => part.type === 'emoji' || !isBlank(part.content))
}

/** Splits a text into its parts. The mentions stand in the order of the given role ids. */
export function handleReplyContent(text: unknown, mentionIds?: string[] | null): ReplyPart[] {
  if (typeof text !== 'string') return []
  const parts: ReplyPart[] = []
  let rest = text
  for (const id of Array.isArray(mentionIds) ? mentionIds : []) {
    const mention = /@([^ \n\t]*)[ \n\t]*/.exec(rest)
    if (!mention) break
    parts.push(...splitBracketEmoji(rest.slice(0, mention.index)))
    parts.push({ type: 'que', content: `@${mention[1]!.replace(INVISIBLE, '').trim()}`, id })
    rest = rest.slice(mention.index + mention[0].length)
  }
  return [...parts, ...splitBracketEmoji(rest)]
}
