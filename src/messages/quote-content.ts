/*
 * Turns the quote stored with a text into the little that is drawn for it: words, a picture or a
 * gift. The quote is read like a message row, and the first matching case wins, with plain text as
 * the last resort.
 */
import { CustomMessageType, messageTypes } from '@/base/enums'
import { parseObj } from '@/base/values'
import type { MessageRow } from '@/messaging/store/tables'
import { isCustomEmoji } from './custom-emoji'
import { fromRow } from './message'
import { pictureOf } from './pictures'
import type { Quote } from './quote'

/** What a quote shows beside its author. */
export interface QuotedContent {
  text: string
  picture?: string
  /** What a tap on the picture opens. */
  original?: string
  /**
   * The count comes from the extra beside the gift, not from the gift itself.
   */
  gift?: { giftName: string; icon: string; count: number }
}

export function quotedContent(quote: Quote): QuotedContent {
  // The cast hides that a quote holds at most seven columns of a row, so rely only on result
  // fields that derive from those.
  const { type, kind, payload, extra } = fromRow(quote as MessageRow)
  if (type === messageTypes.MSG_IMAGE) {
    const { small, original } = pictureOf(payload)
    return { text: '', picture: small, original }
  }
  // A die is a custom message too, but fails this test and reaches the last line.
  if (type === messageTypes.MSG_CUSTOM && isCustomEmoji(quote)) {
    // With || an empty address also moves on to the next source.
    return { text: '', picture: parseObj(payload.extension).url || payload.description || extra.url }
  }
  // Decided by kind alone, since a gift may travel as a text message. Without a gift in the extra,
  // the quote falls back to its text.
  if (kind === CustomMessageType.GIFT_MESSAGE && extra.gift) {
    return { text: '', gift: { ...extra.gift, count: extra.count } }
  }
  return { text: payload.data === 'dice' ? '[骰子]' : (quote.payloadText ?? '') }
}
