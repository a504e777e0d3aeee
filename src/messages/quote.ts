import { CustomMessageType, messageTypes } from '@/base/enums'
import { readExtra } from '@/base/read-extra'
import type { GroupMessageRow, MessageRow } from '@/messaging/store/tables'

/** The message that a text answers; empty when it answers none. */
export type Quote = Partial<
  Pick<MessageRow, 'id' | 'fromUserRoleName' | 'payloadText' | 'timType' | 'imMsgZovType' | 'payload' | 'extra'>
>

const QUOTE = 'chatReferenceObj'

const toBase64 = (text: string) =>
  btoa(Array.from(new TextEncoder().encode(text), byte => String.fromCharCode(byte)).join(''))

const fromBase64 = (text: string) =>
  new TextDecoder('utf-8', { fatal: true }).decode(Uint8Array.from(atob(text), byte => byte.charCodeAt(0)))

/** What a text carries of the message it answers: `chatReferenceObj` of its extra. */
export function writeQuote(row?: Partial<MessageRow | GroupMessageRow>) {
  if (!row?.id) return ''
  const kind = Number(row.imMsgZovType)
  const isPicture = row.timType === messageTypes.MSG_IMAGE
  const isEmojiOrDie = row.timType === messageTypes.MSG_CUSTOM && kind === CustomMessageType.CUSTOM_EXPRESSION
  return toBase64(
    JSON.stringify({
      id: row.id,
      n: row.fromUserRoleName,
      t: row.payloadText ?? '',
      mt: row.timType,
      ct: row.imMsgZovType,
      ...((isPicture || isEmojiOrDie) && { p: row.payload }),
      ...(kind === CustomMessageType.GIFT_MESSAGE && { e: row.extra }),
    }),
  )
}

/** Older apps wrote it URI-encoded, with long keys and their own ways around an apostrophe. */
function readOldQuote(text: string) {
  const quote = readExtra(decodeURIComponent(text))
  return { ...quote, t: String(quote.t ?? quote.payloadText ?? '').replace(/\\'|oneQuet/g, "'") }
}

function readAnyQuote(text: string): Record<string, any> {
  try {
    return readExtra(JSON.parse(fromBase64(text)))
  } catch {
    return readOldQuote(text)
  }
}

/** The quote in the extra of a stored text; {} when there is none. */
export function handleQuoteData(extra: unknown): Quote {
  const { type, [QUOTE]: written } = readExtra(extra)
  if (type !== QUOTE || !written) return {}
  try {
    const quote = readAnyQuote(written)
    return {
      id: quote.id,
      // The sender may have put anything there.
      fromUserRoleName: String(quote.n ?? quote.fromUserRoleName ?? ''),
      payloadText: String(quote.t ?? quote.payloadText ?? ''),
      timType: quote.mt ?? quote.timType,
      imMsgZovType: quote.ct ?? quote.imMsgZovType,
      payload: quote.p ?? quote.payload,
      extra: quote.e ?? quote.extra,
    }
  } catch {
    return {}
  }
}
