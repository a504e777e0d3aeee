import { CustomMessageType as Kind, FromRoleType, GameStatus, HelloSource } from '@/base/enums'
import { getCompressedUrl } from '@/base/picture-address'
import { writeExtra } from '@/base/read-extra'
import { imageInfo } from '@/host/media'
import { toast } from '@/host/notices'
import type { RoleRef } from '@/messages/roles'
import type { PickedImage, PickedVideo, Recording } from '../client/types'
import { CheckedType } from './content-check'
import type { SendContext } from './context'
import { speakerRole } from './custom-data'
import type { Draft, PushNames } from './draft'
import { createSender } from './sender'

// Every message that the app sends, by kind. A sender takes the conversation's `SendContext`, the role type and what the
// kind needs: `sendDiceMessage({ ...context, roleType, diceNumber })`.

/** A notification that shows who sent it: in groups beside the group's name. */
const push =
  (text: string) =>
  ({ sender, group }: PushNames) =>
    group === undefined ? { title: sender, description: text } : { title: group, description: `${sender}: ${text}` }

const custom = (data: string, description = '', extension = '') => ({
  element: 'Custom' as const,
  payload: { data, description, extension },
})

/** A card between two roles. */
const card = (kind: number, data: string, description: string, extra: object, announced: string): Draft => ({
  ...custom(data, description),
  kind,
  roleType: FromRoleType.SKIN_OFF,
  extra: writeExtra(extra),
  push: push(announced),
})

const sendText = createSender<{ text: string; extraData?: object }>(({ text, extraData = {} }) => ({
  element: 'Text',
  payload: { text },
  extra: JSON.stringify(extraData),
  push: push(text),
  check: { content: text, messageType: CheckedType.TEXT },
  skipsModeration: true,
  usageEvent: 'Send_message_Chat',
}))

/** Answers null for an empty text, which the composer then keeps. */
export function sendTextMessage(message: Parameters<typeof sendText>[0]) {
  const text = message.text.trim()
  if (text) return sendText({ ...message, text })
  toast('不允许发送空内容')
  return null
}

interface ImageSize {
  width: number
  height: number
}

/** Takes what `chooseChatImage` answers. */
export const sendImageMessage = createSender<{ res: PickedImage; image: ImageSize }>(({ res, image }) => {
  const url = res.tempFilePaths[0]!
  const entry = { url, imageUrl: url, width: image.width, height: image.height }
  return {
    element: 'Image',
    payload: { file: res },
    localPayload: {
      imageInfoArray: [
        { ...entry, type: 0, sizeType: 1 },
        { ...entry, type: 2, sizeType: 2 },
        { ...entry, type: 1, sizeType: 3 },
      ],
    },
    push: push('[图片]'),
    usageEvent: 'Send_Media_Chat',
  }
})

/** Takes what `chooseChatVideo` answers. */
export const sendVideoMessage = createSender<{ res: PickedVideo }>(({ res }) => ({
  element: 'Video',
  payload: { file: res },
  localPayload: { videoUrl: res.tempFilePath, snapshotUrl: res.thumbTempFilePath ?? '' },
  push: push('[视频]'),
  failure: '视频发送失败，请稍后再试',
}))

/** `duration` in seconds. */
export const sendAudioMessage = createSender<{ audioFile: Recording; duration: number }>(({ audioFile, duration }) => ({
  element: 'Audio',
  payload: { file: audioFile },
  localPayload: { remoteAudioUrl: audioFile.tempFilePath, second: duration },
  extra: writeExtra({ duration }),
  push: ({ sender }) => ({ title: sender, description: `[语音] ${duration}"` }),
}))

interface GiftReceiver {
  receiverRoleName?: string
  receiverRolePid?: string
  receiverUserId?: string
}

const giftReceiver = (fromRole: SendContext['fromRole'], receiver: GiftReceiver) => {
  const { userRoleName, pid } = speakerRole(fromRole)
  return {
    fromRoleName: userRoleName,
    formRolePid: pid, // the name under which the apps read it
    toRoleName: receiver.receiverRoleName,
    toRolePid: receiver.receiverRolePid,
    informUserId: receiver.receiverUserId,
  }
}

/** Tells of a gift that the back end has handed over. */
export const sendGiftMessage = createSender<{
  gift: { giftName: string }
  count: number
  /** In groups. */
  receiverInfo?: GiftReceiver
}>(({ gift, count, group, fromRole, receiverInfo = {} }) => {
  const text = `${group ? '送出' : '送你'} [${gift.giftName}]x${count}`
  return {
    kind: Kind.GIFT_MESSAGE,
    element: 'Text',
    payload: { text },
    extra: writeExtra({ gift, count, type: 'gift', ...(group && giftReceiver(fromRole, receiverInfo)) }),
    push: push(`[礼物] ${text}`),
    usageEvent: 'Send_Gift_Chat',
  }
})

export const sendDiceMessage = createSender<{ diceNumber: number }>(({ diceNumber }) => ({
  ...custom('dice', String(diceNumber)),
  kind: Kind.CUSTOM_EXPRESSION,
  push: push('[骰子]'),
  check: { content: 'dice', messageType: CheckedType.DICE },
  usageEvent: 'Send_message_Chat',
}))

const sendCustomEmoji = createSender<{ emojiUrl: string } & ImageSize>(({ emojiUrl, width, height }) => {
  const emoji = { type: 'customEmoji', url: emojiUrl, w: width, h: height }
  return {
    ...custom('customEmoji', emojiUrl, JSON.stringify(emoji)),
    kind: Kind.CUSTOM_EXPRESSION,
    extra: writeExtra(emoji),
    push: push('[自定义表情]'),
    failure: '发送失败，请稍后再试',
  }
})

type CustomEmoji = Omit<Parameters<typeof sendCustomEmoji>[0], keyof ImageSize> & Partial<ImageSize>

/** Reads the picture's size where the caller does not know it. */
export async function sendCustomEmojiMessage({ width, height, ...message }: CustomEmoji) {
  if (width && height) return sendCustomEmoji({ ...message, width, height })
  const size = await imageInfo(getCompressedUrl(message.emojiUrl)).catch(() => {
    toast('发送失败，请稍后再试')
    throw new Error('获取图片信息失败')
  })
  return sendCustomEmoji({ ...message, width: size.width, height: size.height })
}

interface PacketReceiver {
  designatedUserRoleId: string
  designatedUserId: string
  designatedUserRoleName: string
  designatedUserRoleAvatar: string
  designatedUserPid: string
}

/** Tells of a packet that is paid for. After a failure call it again with the same packet: it can't arrive twice. */
export const sendRedPacketMessage = createSender<{
  redPacketId: string
  bless?: string
  /** In groups: the one member who may claim it. */
  receiver?: PacketReceiver
}>(({ redPacketId, bless = '', receiver, group }) => ({
  ...custom('red_packet', group ? '红包' : '送给你 [红包]'),
  ID: `red_packet_${redPacketId}`,
  kind: receiver ? Kind.RED_PACKET_CUSTOM : Kind.RED_PACKET,
  extra: JSON.stringify({ redPacketId, bless, ...(receiver && { isExclusive: true, ...receiver }) }),
  push: ({ sender, group }) =>
    group === undefined
      ? { title: sender, description: '送给你 [红包]' }
      : { title: group, description: `${sender} : [红包]` },
  failure: '',
}))

export const sendBondApplyMessage = createSender<{
  cardItem?: object
  positionType: unknown
  members?: object[]
  declaration: string
  bondApplyId: string
}>(({ cardItem = {}, positionType, members = [], declaration, bondApplyId }) => ({
  ...card(
    Kind.RELATIONSHIP_CARD_APPLY,
    'relationship_apply',
    '[羁绊关系申请]',
    { cardItem, positionType, members, declaration, bondApplyId },
    '[羁绊关系] 对方向你发来一个申请',
  ),
  failure: '',
}))

export const sendBondCancelMessage = createSender<{
  cardItem?: object
  bondApplyId: string
  rescissionType: number
}>(({ cardItem = {}, bondApplyId, rescissionType }) =>
  card(
    Kind.RELATIONSHIP_CARD_CANCEL,
    'relationship_cancel',
    '[羁绊关系解除]',
    { cardItem, bondApplyId, rescissionType },
    '[羁绊关系解除] 对方向你发来一个申请',
  ),
)

export const sendBondUpgradeMessage = createSender<{ cardItem?: object; bondRelationId: string }>(
  ({ cardItem = {}, bondRelationId }) =>
    card(
      Kind.RELATIONSHIP_CARD_UPGRADE,
      'relationship_upgrade',
      '[羁绊关系升星]',
      { cardItem, bondRelationId },
      '[羁绊关系升星] 对方升阶了你们的羁绊',
    ),
)

export const sendApprenticeApplyMessage = createSender<{
  cardItem?: object
  declaration: string
  apprenticeApplyId: string
}>(({ cardItem = {}, declaration, apprenticeApplyId }) => ({
  ...card(
    Kind.APPRENTICE_CARD_APPLY,
    'apprentice_apply',
    '[师徒关系申请]',
    { cardItem, declaration, apprenticeApplyId },
    '[师徒关系] 对方向你发来一个申请',
  ),
  failure: '',
}))

export const sendCollectionInviteMessage = createSender<{ cardItem?: object }>(({ cardItem = {} }) =>
  card(Kind.COLLECTION_INVITE_EDITOR, 'collection_invite', '[合集共创邀请]', { cardItem }, '[合集共创邀请]'),
)

export const sendHouseInviteMessage = createSender<{
  invite: { userHouseId: string; houseName: string; appearanceImage: string; inviteId: string }
}>(({ invite }) => card(Kind.HOUSE_INVITE_VISIT, 'house_invite', '[房屋访问邀请]', invite, '[房屋访问邀请]'))

/** `giveItemLogId` is the back end's id of what was given. */
export const sendAppearanceGiftMessage = createSender<{
  giftInfo: object
  giveItemLogId: string
  blessings: string
}>(({ giftInfo, giveItemLogId, blessings }) =>
  card(
    Kind.APPEARANCE_GIFT_MESSAGE,
    'appearance_gift',
    '',
    { giftInfo, giveItemLogId, blessings },
    '[外观礼物] 送给你一份外观礼物',
  ),
)

/** Recommends a role or a group. */
export const sendContactCardMessage = createSender<{ contact: object }>(({ contact }) =>
  card(Kind.RECOMMEND_CONTACT_CARD, 'recommend_contact_card', '', contact, '[推荐了一个好友/群聊]'),
)

interface SharedPost {
  id: string
  content?: string
  video?: string
  videoImg?: string
  imgs?: string[]
  userRole?: { roleHeadIcon?: string; roleName?: string }
}

export const sendPostMessage = createSender<{ post: SharedPost }>(({ post }) => {
  const { id, content = '', video, videoImg, imgs, userRole } = post
  const author = { roleHeadIcon: userRole?.roleHeadIcon, roleName: userRole?.roleName }
  return {
    kind: Kind.POST_MESSAGE,
    roleType: FromRoleType.SKIN_OFF,
    element: 'Text',
    payload: { text: '[分享了一篇帖子]' },
    extra: writeExtra({ id, content: content.slice(0, 100), video, videoImg, imgs, userRole: author }),
    push: push('[分享了一篇帖子]'),
  }
})

/** The act that two roles play from now on. */
export const sendActMessage = createSender<{ act: { orderNum: number; actTitle: string; actContent: string } }>(
  ({ act }) => ({
    ...custom('immersion_act', '[剧幕消息]'),
    kind: Kind.IMMERSION_PLOT_CONTENT,
    extra: writeExtra(act),
    push: push('[剧幕消息]'),
  }),
)

/** Never drawn: it tells both sides that the greeting began with a match. */
export const sendMatchCardMessage = createSender(() => ({
  ...custom('kuolieMatchCard'),
  extra: JSON.stringify({ helloSource: HelloSource.KUOLIE, kuolieMatchCardMessage: true }),
  push: push('[扩列匹配卡]'),
  failure: '匹配卡发送失败，请稍后重试',
}))

export const sendGameInviteMessage = createSender<{
  gameGroupId: string
  fromRole: RoleRef
  toRole: RoleRef
}>(({ gameGroupId, fromRole, toRole }) => ({
  ...custom('game_nswc_invite'),
  kind: Kind.GAME_NSWC_MESSAGE,
  roleType: FromRoleType.SKIN_OFF,
  extra: writeExtra({
    gameGroupId,
    gameStatus: GameStatus.WAIT_ACCEPT,
    fromUserRoleId: fromRole.userRoleId,
    toUserRoleId: toRole.userRoleId,
  }),
  push: push('[游戏邀请] 邀请你一起玩你说我猜'),
}))
