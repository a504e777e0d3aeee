import { CustomMessageType as Kind } from '@/base/enums'
import { createDebounce } from '@/base/timing'
import { events } from '@/host/events'
import { messageKinds, stays } from '@/messages/kinds'
import { isOwnClaim } from '@/messages/kinds/red-packets'
import type { Message } from '@/messaging/client/types'
import { useChatStore } from '@/stores/chat'
import { checkRatingTrigger } from '../rating-timer'
import { scheduleUnreadSummaryRefresh } from '../unread-summary'
import { offerApprenticeship, offerBond, offerGame, settleReleases } from './applications'
import { endFriendships, refreshFriendRequests } from './friends'
import { applyGroupNotice, noticeToStore } from './group-notices'
import { settle, type Incoming } from './incoming'
import { showMarquee } from './marquee'
import { applyRoleNotices } from './role-notices'

interface Step {
  takes: (message: Incoming) => boolean
  /** What is stored of a message; without it nothing is. */
  keeps?: (message: Incoming) => Message | null
  /** What the messages cause once everything is stored. */
  then?: (messages: Incoming[]) => unknown
}

const ofKind =
  (...kinds: number[]) =>
  ({ kind }: Incoming) =>
    kinds.includes(kind)
const asItIs = ({ source }: Incoming) => source
const each = (act: (message: Incoming) => unknown) => (messages: Incoming[]) =>
  settle(messages.map(async message => act(message)))

const isControl = ({ meta }: Incoming) => 'customMsgType' in meta || 'notifiType' in meta

/** What only the back end may say, said by somebody else. */
const isForged = (message: Incoming) =>
  !message.source.fromServer && (isControl(message) || messageKinds[message.kind as Kind]?.sentBy === 'back end')

const isInOpenGame = ({ inGroup, to }: Incoming) => inGroup && useChatStore().isCurrentGameGroupMessage(to)

const claimToStore = (message: Incoming) => (isOwnClaim(message) ? message.source : null)

/** Gifts often come in quick succession: pages hear of them once. */
const giftsSoon = createDebounce()

/**
 * What becomes of received messages. Each step takes its own out of the batch and leaves the rest to the steps after it;
 * what no step takes is stored.
 */
export const steps: Step[] = [
  { takes: isForged },
  {
    takes: ({ meta }) => 'customMsgType' in meta,
    then: each(({ source, meta }) => {
      const { customMsgType, customMsgBusinessType } = meta
      events.emit('TIM_GAME_MESSAGE_NSWC', { ...source, meta, customMsgType, customMsgBusinessType })
    }),
  },
  {
    takes: isInOpenGame,
    then: messages =>
      events.emit('TIM_GAME_GROUP_MESSAGE', { data: messages.map(({ source, meta }) => ({ ...source, meta })) }),
  },
  {
    takes: message => message.meta.imMsgZovType === undefined && 'notifiType' in message.meta,
    keeps: noticeToStore,
    then: each(applyGroupNotice),
  },
  { takes: ofKind(Kind.GROUP_NOTIFICATION), then: applyRoleNotices },
  { takes: ofKind(Kind.FRIEND_LEVEL_UP), then: each(({ meta }) => events.emit('FRIEND_LEVEL_UP', { ...meta })) },
  { takes: ofKind(Kind.GLOBAL_MARQUEE), then: each(showMarquee) },
  {
    takes: ofKind(Kind.IMMERSION_MODE_NOTIFICATION),
    keeps: message => (stays(message) ? message.source : null),
    then: each(({ meta }) => events.emit('RECEIVED_IMMERSIVE_MODE_NOTIFICATION', meta)),
  },
  {
    takes: ofKind(Kind.EXCLUSIVE_RED_PACKET_RECEIVE),
    keeps: claimToStore,
    then: each(message => {
      const { redPacketId } = message.extra
      if (redPacketId && isOwnClaim(message)) events.emit('RED_PACKET_CLAIM', redPacketId)
    }),
  },
  { takes: ofKind(Kind.RED_PACKET_RECEIVED), keeps: claimToStore },
  { takes: ofKind(Kind.APP_RATE), then: each(({ extra }) => checkRatingTrigger(extra.businessType)) },
  { takes: ofKind(Kind.ROLE_LEVEL_UP), then: each(({ extra }) => events.emit('ROLE_LEVEL_UP', extra)) },
  {
    takes: ofKind(Kind.FRIEND_REQUEST, Kind.C2C_NOTICE),
    keeps: ({ kind, source }) => (kind === Kind.C2C_NOTICE ? source : null),
    then: refreshFriendRequests,
  },
  { takes: ofKind(Kind.GAME_NSWC_MESSAGE), keeps: asItIs, then: each(offerGame) },
  { takes: ofKind(Kind.RELATIONSHIP_CARD_APPLY), keeps: asItIs, then: each(offerBond) },
  { takes: ofKind(Kind.RELATIONSHIP_CARD_CANCEL), keeps: asItIs, then: settleReleases },
  {
    takes: ofKind(Kind.RELATIONSHIP_CARD_STATE_CHANGE, Kind.RELATIONSHIP_CARD_RESTORE, Kind.RELATIONSHIP_CARD_UPGRADE),
    keeps: asItIs,
    then: () => events.emit('BONDS_CHANGED'),
  },
  { takes: ofKind(Kind.APPRENTICE_CARD_APPLY), keeps: asItIs, then: each(offerApprenticeship) },
  {
    takes: ofKind(Kind.APPRENTICE_CARD_STATE_CHANGE),
    keeps: asItIs,
    then: () => events.emit('APPRENTICESHIPS_CHANGED'),
  },
  {
    takes: ofKind(Kind.ACHIEVEMENT_REACH),
    then: each(({ extra }) => {
      events.emit('RECEIVE_ACHIEVEMENT_FINISH', extra)
      scheduleUnreadSummaryRefresh()
    }),
  },
  { takes: ofKind(Kind.BADGE_REACH), then: scheduleUnreadSummaryRefresh },
  { takes: ofKind(Kind.GIFT_RECEIVED), then: () => giftsSoon(() => events.emit('GIFTS_RECEIVED'), 500) },
  { takes: ofKind(Kind.FRIEND_DELETE), then: endFriendships },
]

/** Splits a batch into what is stored and what the messages cause besides. */
export function sortOut(messages: Incoming[]) {
  let rest = messages
  const kept = new Map<Incoming, Message | null>()
  const effects: (() => unknown)[] = []
  for (const { takes, keeps, then } of steps) {
    const own = rest.filter(takes)
    if (!own.length) continue
    rest = rest.filter(message => !own.includes(message))
    own.forEach(message => kept.set(message, keeps?.(message) ?? null))
    if (then) effects.push(() => then(own))
  }
  rest.forEach(message => kept.set(message, message.source))
  const stored = messages.flatMap(message => kept.get(message) ?? [])
  return { stored, effects }
}
