import { CustomMessageType as Kind } from '@/base/enums'
import type { CloudCustomData } from '@/messages/kind'
import { messageKind } from '@/messages/kinds'

/** Cards that show what became of them: each participant may write it into their `extra`. */
const changeable = new Set<number>([
  Kind.APPEARANCE_GIFT_MESSAGE,
  Kind.RED_PACKET,
  Kind.RELATIONSHIP_CARD_APPLY,
  Kind.RELATIONSHIP_CARD_CANCEL,
  Kind.APPRENTICE_CARD_APPLY,
  Kind.RED_PACKET_CUSTOM,
  Kind.GAME_NSWC_MESSAGE,
])

/** Signals that the app acts on and shows in no conversation. */
const hidden = new Set<number>([
  Kind.FRIEND_REQUEST,
  Kind.FRIEND_DELETE,
  Kind.GROUP_NOTIFICATION,
  Kind.ROLE_LEVEL_UP,
  Kind.FRIEND_LEVEL_UP,
  Kind.GLOBAL_MARQUEE,
  Kind.APP_RATE,
  Kind.ACHIEVEMENT_REACH,
  Kind.BADGE_REACH,
  Kind.IMMERSION_MODE_NOTIFICATION,
])

const PUBLISHED_NOTICE = 12

const kindOf = (data: CloudCustomData) => Number(data.imMsgZovType)

/** Kinds that steer the app come from the back end alone. */
export const isSendable = (data: CloudCustomData) =>
  messageKind(kindOf(data)).sendable && data.notifiType === undefined && data.customMsgType === undefined

export const isChangeable = (data: CloudCustomData) => changeable.has(kindOf(data))

/** How much a message asks of its receivers. */
export const Attention = { HIDDEN: 0, SHOWN: 1, UNREAD: 2 } as const

export function attentionOf(data: CloudCustomData) {
  if (data.customMsgType !== undefined || hidden.has(kindOf(data))) return Attention.HIDDEN
  if (data.imMsgZovType || data.notifiType === PUBLISHED_NOTICE) return Attention.UNREAD
  return Attention.SHOWN
}
