import type { CollectedEmoji, OfficialEmoji } from '@/api/records/emoji'
import type { Recording } from '@/host/media'

/**
 * What the composer asks its chat page to send, or to lead to. `useSenders` has those that all chats share; what a page
 * leaves out is not offered. A text that the page has not taken stays with the user.
 */
export interface Senders {
  /** Answers whether the page has taken it. */
  text(text: string): boolean
  /** The same; -1 for a line of the user's own. Without it nobody speaks in or out of character either. */
  plotLine?(text: string, plotId: number | string): boolean
  picture(): unknown
  video?(): unknown
  voice(recording: Recording, seconds: number): unknown
  dice?(): unknown
  emoji(emoji: CollectedEmoji | OfficialEmoji): unknown
  gift?(): unknown
  redPacket?(): unknown
  /** The card of a friend or group. */
  contact?(): unknown
  /** A picture made of messages. */
  poster?(): unknown
  game?(): unknown
  /** A staged scene. */
  scene?(): unknown
  /** Between two roles of one's own: the other one speaks. */
  otherSpeaker?(): unknown
  /** "@" was typed: answers what is to follow it, nothing when the user has thought better of it. */
  mention?(): Promise<string | undefined>
}
