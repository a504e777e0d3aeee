import { genR2RSid } from '@/base/ids'
import { textPieces } from '@/components/text/text-pieces'
import { isMarkedMention, splitText } from '@/messages/emoji'
import { useUserStore } from '@/stores/user'

/**
 * Who is mentioned in a reply that is being written. The text itself is all there is to keep, also as a draft: a name in a
 * mention ends in unseen characters that stand for the role, so that a name typed by hand is none, and friends of the same
 * name are told apart.
 */
const MARKS = ['\u200B', '\u200C', '\u200D', '\u2060']

/** By role and name: roles are renamed. */
const mentions = new Map<string, string>()
const roles = new Map<string, string>()

/** The nth mark: 4 of one character, then 16 of two. */
const mark = (number: number): string =>
  (number < MARKS.length ? '' : mark(Math.floor(number / MARKS.length) - 1)) + MARKS[number % MARKS.length]!

/** What stands in the text for a role, the same every time; a blank follows it. */
export function mentionOf({ userRoleId, roleName }: { userRoleId: string; roleName: string }) {
  const name = `@${roleName.replace(/[@\n]/g, '')}`
  const key = `${userRoleId}${name}`
  const known = mentions.get(key)
  if (known) return known
  let number = 0
  while (roles.has(`${name}${mark(number)} `)) number++
  const mention = `${name}${mark(number)} `
  mentions.set(key, mention)
  roles.set(mention, userRoleId)
  return mention
}

/** In the order of the text. */
export const mentionedRoles = (text: string) =>
  splitText(text)
    .filter(isMarkedMention)
    .flatMap(({ text }) => roles.get(`${text.trimEnd()} `) ?? [])

/** A text from another time or device, whose mentions count here too; `roleIds` are those it came with. */
export const readMentions = (text: string, roleIds: string[]) =>
  textPieces(text, roleIds)
    .map((piece, index, pieces) => {
      if (piece.type !== 'mention' || !piece.id) return piece.text
      const mention = mentionOf({ userRoleId: piece.id, roleName: piece.text.slice(1) })
      // The blank at the end of a text is cut off on its way, and what is written on belongs to no name.
      return /^\s/.test(pieces[index + 1]?.text ?? '') ? mention.trimEnd() : mention
    })
    .join('')

/** Mentions are told among friends: what to say when some of these roles won't hear what this one says. */
export function unheardMention({ id, roleName }: { id: string; roleName: string }, roleIds: string[]) {
  const { areFriends } = useUserStore()
  const isUnheard = roleIds.some(role => areFriends(genR2RSid([id, role])) === false)
  return isUnheard ? `@到的人里有的不是${roleName}的好友，不会收到提醒` : ''
}
