import { readExtra } from '@/base/read-extra'
import type { CloudCustomData, MessageKind, Teller } from '@/messages/kind'
import { messageKind, messageKinds, stays } from '@/messages/kinds'
import { isClaim } from '@/messages/kinds/red-packets'
import type { ConversationType } from '@/messaging/client/types'

const PUBLISHED_NOTICE = 12

const kindOf = (data: CloudCustomData) => Number(data.imMsgZovType)

/** What steers the app comes from the back end alone. */
export const isSendable = (data: CloudCustomData) =>
  messageKind(kindOf(data)).sentBy === 'users' &&
  [data.notifiType, data.customMsgType, data.isRobot].every(field => field === undefined)

/** What a text quotes stands apart: the messaging service knows it, and the text is its sender's all the same. */
const QUOTE = 'chatReferenceObj'

function tellersIn(kind: MessageKind) {
  const fields = Object.entries<Teller>(kind.sentBy === 'users' ? kind.fields : {})
  const toldBy = (wanted: Teller) => fields.flatMap(([field, teller]) => (teller === wanted ? field : []))
  return {
    own: [...toldBy('sender'), ...toldBy('file')],
    files: toldBy('file'),
    mayQuote: fields.some(([field]) => field === QUOTE),
    /** The back end has to tell what is on a card of this kind. */
    isCard: toldBy('service').some(field => field !== QUOTE),
  }
}

const known = new Map(Object.entries(messageKinds).map(([number, kind]) => [Number(number), tellersIn(kind)]))
const ofOthers = tellersIn(messageKind(0))

/** Who tells what of a kind, made once: every message asks. */
export const tellersOf = (number: number) => known.get(number) ?? ofOthers

/** How much a message asks of its receivers. */
export const Attention = { HIDDEN: 0, SHOWN: 1, UNREAD: 2 } as const

export function attentionOf(data: CloudCustomData, conversationType: ConversationType) {
  const isShown = stays({ kind: kindOf(data), extra: readExtra(data.extra) })
  if (data.customMsgType !== undefined || !isShown) return Attention.HIDDEN
  // Nobody has to read what others of a group have taken.
  if (conversationType === 'GROUP' && isClaim({ kind: kindOf(data) })) return Attention.SHOWN
  if (data.imMsgZovType || data.notifiType === PUBLISHED_NOTICE) return Attention.UNREAD
  return Attention.SHOWN
}
