import { CustomMessageType as Kind, messageTypes } from '@/base/enums'
import type { KindMessage, MessageKind, MessageRights } from './kind'

const orPeer = (roleName: unknown) => (roleName as string) || '对方'
const inBrackets = (pid: unknown) => (pid ? `(${pid})` : '')

const sender = ({ meta }: KindMessage) => orPeer(meta.fromUserRoleName)
const receiver = ({ meta }: KindMessage) => orPeer(meta.toUserRoleName)
const senderWithPid = (message: KindMessage) => sender(message) + inBrackets(message.meta.fromPid)
const hasExtra = ({ extra }: KindMessage) => Object.keys(extra).length > 0
const isMe = ({ me }: KindMessage, id: unknown) => Boolean(id) && String(id) === me

/** What was given, as its three readers see it. */
const given = (thing: (message: KindMessage) => string | undefined) => (message: KindMessage) => {
  const name = thing(message)
  if (name === undefined) return undefined
  if (message.inGroup) return `送出 ${name}`
  return message.mine ? `送给${receiver(message)} ${name}` : `送给你 ${name}`
}

const gift = given(message =>
  hasExtra(message) ? `[${message.extra.gift?.giftName || '礼物'}]x${message.extra.count || 1}` : undefined,
)

/** Who claimed whose packet; the claim's own sender is the claimer. */
function claimInGroup(message: KindMessage, packet: string) {
  const { redToUserId, redSendUserId, redSendRoleName, redSendPid } = message.extra
  const owner = orPeer(redSendRoleName) + inBrackets(redSendPid)
  if (isMe(message, redToUserId)) return `你领取了${owner}的${packet}`
  if (isMe(message, redSendUserId)) return `${senderWithPid(message)}领取了你的${packet}`
  return `${senderWithPid(message)}领取了${owner}的${packet}`
}

function redPacketClaim(message: KindMessage) {
  if (message.inGroup) return hasExtra(message) ? claimInGroup(message, '红包') : '[红包]'
  if (message.mine) return `你领取了${receiver(message)}${inBrackets(message.meta.toPid)}的红包`
  return `${senderWithPid(message)}领取了你的红包`
}

/** Only who sent or claimed the packet hears of it. */
function exclusiveClaim(message: KindMessage) {
  const { redToUserId, redSendUserId } = message.extra
  return isMe(message, redToUserId) || isMe(message, redSendUserId) ? claimInGroup(message, '专属红包') : ''
}

const bondStates: Record<string, string> = {
  2: '你与TA羁绊绑定成功',
  3: '你与TA羁绊绑定失败',
  4: '你与TA羁绊绑定超时',
  6: '你与TA羁绊解除成功',
  7: '你与TA羁绊解除失败',
  8: '你与TA羁绊解除超时',
  9: '你与TA羁绊已强制解除',
}

const apprenticeStates: Record<string, string> = {
  2: '你与TA师徒关系绑定成功',
  3: '你与TA师徒关系绑定失败',
  4: '你与TA师徒关系绑定超时',
  5: '你与TA师徒关系已解除',
}

const apprenticeRequest = (message: KindMessage) =>
  message.mine ? `你向${receiver(message)}发出了拜师申请` : `${sender(message)}向你发出了拜师申请`

function apprenticeState(message: KindMessage) {
  if (!hasExtra(message)) return '师徒关系消息更新'
  const state = String(message.extra.situationType)
  if (state === '1') return apprenticeRequest(message)
  if (state === '6') return message.mine ? `${receiver(message)}发出的拜师申请已失效` : '你发出的拜师申请已失效'
  return apprenticeStates[state] ?? '【师徒关系消息】'
}

const sceneEvents: Record<string, string> = {
  1: '开启了沉浸模式',
  2: '进入了沉浸模式',
  3: '退出了沉浸模式',
  4: '正在配置沉浸模式剧幕',
  5: '已完成沉浸模式剧幕配置',
  6: '发起开始第一幕',
  7: '发起进入下一幕',
  8: '发起结束最后一幕',
  9: '同意了开始第一幕',
  10: '同意了进入下一幕',
  11: '同意了结束最后一幕',
  12: '拒绝了开始第一幕',
  13: '拒绝了进入下一幕',
  14: '拒绝了结束最后一幕',
}

function sceneEvent({ extra, meta }: KindMessage) {
  const event = sceneEvents[extra.situationType]
  return event ? `${meta.fromUserRoleName ?? ''} ${event}` : '[沉浸模式通知消息]'
}

function bondCard({ extra }: KindMessage) {
  if (!extra.cardItem) return undefined
  return `赠羁绊：${String(extra.cardItem.name ?? '').replace(/关系$/, '')}`
}

function bondRelease(message: KindMessage) {
  if (!hasExtra(message)) return undefined
  if (Number(message.extra.rescissionType) === 2) return '[强制解除羁绊通知]'
  return `[解除羁绊申请] ${message.mine ? '你向Ta发了解除申请' : '向你发来了解除申请'}`
}

function bondUpgrade(message: KindMessage) {
  if (!hasExtra(message)) return undefined
  const { bondCardName, drillLevel } = message.extra.cardItem ?? {}
  return `[羁绊升星] “${bondCardName || '你们的羁绊关系'}”已升阶至${drillLevel || 1}星`
}

function appearanceGift(message: KindMessage) {
  if (!hasExtra(message)) return undefined
  return message.mine ? `送给${receiver(message)}一份外观礼物` : '送给你一份外观礼物'
}

function collectionInvite(message: KindMessage) {
  const { title, name } = message.extra.cardItem ?? {}
  const collection = `共创《${title || name || '合集'}》`
  return message.mine ? `你邀请${receiver(message)}${collection}` : `${sender(message)}邀请你${collection}`
}

const houseInvite = (message: KindMessage) =>
  message.mine ? `你邀请${receiver(message)}访问你的房屋` : `${sender(message)}邀请你访问TA的房屋`

const notice: MessageRights = { copy: false, quote: true, revoke: true, switchCharacter: false }
const text: MessageRights = { ...notice, copy: true }
const chat: MessageRights = { ...notice, switchCharacter: true }
/** What was given or asked with a card stays. */
const card: MessageRights = { ...chat, revoke: false }
const fixedCard: MessageRights = { ...notice, revoke: false }
const packet: MessageRights = { ...chat, quote: false, revoke: false }

const sent = (rights: MessageRights, preview?: MessageKind['preview']): MessageKind => ({
  preview,
  rights,
  sendable: true,
})
const pushed = (preview?: MessageKind['preview'], rights = notice): MessageKind => ({
  preview,
  rights,
  sendable: false,
})

/** Every kind of message, by its number. */
export const messageKinds: Record<Kind, MessageKind> = {
  [Kind.C2C_MESSAGE]: sent(text),
  [Kind.C2CGROUP_MESSAGE]: sent(text),
  [Kind.FRIEND_REQUEST]: pushed(),
  [Kind.NOTICE_GROUP]: pushed(),
  [Kind.NOTICE_SYSTEM]: pushed(),
  [Kind.FRIEND_DELETE]: pushed(),
  [Kind.C2C_NOTICE]: pushed(),
  [Kind.GIFT_MESSAGE]: sent(card, gift),
  [Kind.CONVERSATION_UPDATE]: pushed(),
  [Kind.GROUP_NOTIFICATION]: pushed(),
  [Kind.GAIN_BADGE]: pushed(),
  [Kind.MATCH_QUESTION]: pushed(),
  [Kind.ROLE_LEVEL_UP]: pushed(),
  [Kind.FRIEND_LEVEL_UP]: pushed(),
  [Kind.GLOBAL_MARQUEE]: pushed(),
  [Kind.RED_PACKET_RECEIVED]: pushed(redPacketClaim),
  [Kind.RELATIONSHIP_CARD_STATE_CHANGE]: pushed(message =>
    hasExtra(message) ? (bondStates[message.extra.situationType] ?? '【羁绊消息】') : '羁绊消息更新',
  ),
  [Kind.APPRENTICE_CARD_STATE_CHANGE]: pushed(apprenticeState),
  [Kind.APP_RATE]: pushed(),
  [Kind.CUSTOM_EXPRESSION]: sent(chat, '[自定义表情]'),
  [Kind.POST_MESSAGE]: sent(chat),
  [Kind.APPEARANCE_GIFT_MESSAGE]: sent(card, appearanceGift),
  [Kind.RECOMMEND_CONTACT_CARD]: sent(chat, '[推荐了一个好友/群聊]'),
  [Kind.RED_PACKET]: sent(
    packet,
    given(() => '[红包]'),
  ),
  [Kind.RELATIONSHIP_CARD_APPLY]: sent(card, bondCard),
  [Kind.RELATIONSHIP_CARD_CANCEL]: sent(fixedCard, bondRelease),
  [Kind.RELATIONSHIP_CARD_RESTORE]: pushed(undefined, fixedCard),
  [Kind.APPRENTICE_CARD_APPLY]: sent(card, apprenticeRequest),
  [Kind.RELATIONSHIP_CARD_UPGRADE]: sent(card, bondUpgrade),
  [Kind.IMMERSION_PLOT_CONTENT]: sent(notice, '[沉浸模式剧幕消息]'),
  [Kind.COLLECTION_INVITE_EDITOR]: sent(notice, collectionInvite),
  [Kind.HOUSE_INVITE_VISIT]: sent(notice, houseInvite),
  [Kind.ACHIEVEMENT_REACH]: pushed(),
  [Kind.BADGE_REACH]: pushed(),
  [Kind.SYSTEM_SAFE_REMIND]: pushed(),
  [Kind.IMMERSION_MODE_NOTIFICATION]: pushed(sceneEvent),
  [Kind.EXCLUSIVE_RED_PACKET_RECEIVE]: pushed(exclusiveClaim),
  [Kind.RED_PACKET_CUSTOM]: sent(
    { ...packet, switchCharacter: false },
    given(() => '[专属红包]'),
  ),
  [Kind.GAME_NSWC_MESSAGE]: sent(notice, ({ mine }) => (mine ? '已发送邀请，你说我猜' : '[游戏邀请 你说我猜]')),
}

const unknownKind = pushed()

/** A kind of a newer app behaves like a notice without a preview of its own. */
export const messageKind = (kind: number | string): MessageKind => messageKinds[Number(kind) as Kind] ?? unknownKind

const { MSG_TEXT, MSG_IMAGE, MSG_SOUND } = messageTypes
const movableTypes: string[] = [MSG_TEXT, MSG_IMAGE, MSG_SOUND]

/** What a message allows by its kind and its content. */
export function messageRights({ kind, type }: { kind: number | string; type: string }): MessageRights {
  const rights = messageKind(kind).rights
  return {
    copy: rights.copy && type === MSG_TEXT,
    quote: rights.quote && type !== MSG_SOUND,
    revoke: rights.revoke,
    switchCharacter: rights.switchCharacter || movableTypes.includes(type),
  }
}
