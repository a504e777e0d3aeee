import type { Component } from 'vue'
import { CustomMessageType as Kind, LOCAL_GROUP_NOTICE, messageTypes } from '@/base/enums'
import { previewText, UNKNOWN } from '@/messages/preview'
import { readRow, type ChatRow } from '@/messages/chat-row'
import ChatMessageAudio from './chat-message-audio.vue'
import CustomExpression from './custom-expression.vue'
import GroupNotice from './group-notice.vue'
import MessageAct from './message-act.vue'
import MessageAppearanceGift from './message-appearance-gift.vue'
import MessageContact from './message-contact.vue'
import MessageBondApply from './message-bond-apply.vue'
import MessageBondRelease from './message-bond-release.vue'
import MessageBondRestore from './message-bond-restore.vue'
import MessageBondUpgrade from './message-bond-upgrade.vue'
import MessageApprenticeApply from './message-apprentice-apply.vue'
import MessageCollectionInvite from './message-collection-invite.vue'
import MessageHouseInvite from './message-house-invite.vue'
import MessageGameInvite from './message-game-invite.vue'
import MessageGift from './message-gift.vue'
import MessageImage from './message-image.vue'
import MessagePost from './message-post.vue'
import MessageRedPacket from './message-red-packet.vue'
import MessageText from './message-text.vue'
import MessageVideo from './message-video.vue'
import RobotText from './robot-text.vue'
import UnknownMessage from './unknown-message.vue'

// The views of the message kinds. What a kind means is told in its folder in `src/messages/kinds/`, under the same number.
// Every view gets `MessageViewProps` and may emit `act`.

/** Cards: they stand in a row in place of a bubble and bring their own ground. */
export const cards: Partial<Record<number, Component>> = {
  [Kind.CUSTOM_EXPRESSION]: CustomExpression,
  [Kind.GIFT_MESSAGE]: MessageGift,
  [Kind.POST_MESSAGE]: MessagePost,
  [Kind.RED_PACKET]: MessageRedPacket,
  [Kind.RED_PACKET_CUSTOM]: MessageRedPacket,
  [Kind.APPEARANCE_GIFT_MESSAGE]: MessageAppearanceGift,
  [Kind.RECOMMEND_CONTACT_CARD]: MessageContact,
  [Kind.RELATIONSHIP_CARD_APPLY]: MessageBondApply,
  [Kind.RELATIONSHIP_CARD_CANCEL]: MessageBondRelease,
  [Kind.RELATIONSHIP_CARD_RESTORE]: MessageBondRestore,
  [Kind.RELATIONSHIP_CARD_UPGRADE]: MessageBondUpgrade,
  [Kind.APPRENTICE_CARD_APPLY]: MessageApprenticeApply,
  [Kind.COLLECTION_INVITE_EDITOR]: MessageCollectionInvite,
  [Kind.HOUSE_INVITE_VISIT]: MessageHouseInvite,
  [Kind.GAME_NSWC_MESSAGE]: MessageGameInvite,
}

/** What takes a row for itself, without a sender. */
export const wholeRows: Partial<Record<number, Component>> = {
  [LOCAL_GROUP_NOTICE]: GroupNotice,
  [Kind.IMMERSION_PLOT_CONTENT]: MessageAct,
}

const elements: Partial<Record<string, Component>> = {
  [messageTypes.MSG_IMAGE]: MessageImage,
  [messageTypes.MSG_VIDEO]: MessageVideo,
  [messageTypes.MSG_SOUND]: ChatMessageAudio,
}

const unframed: string[] = [messageTypes.MSG_IMAGE, messageTypes.MSG_VIDEO]

type Shown = Pick<ChatRow, 'timType' | 'imMsgZovType'>

const isUnknown = (chat: ChatRow) => (chat.payloadText || previewText(readRow(chat).message)) === UNKNOWN

/** Kinds without a card show their preview text. */
export function contentView(chat: ChatRow): Component {
  const { timType, imMsgZovType, isRobot } = chat
  const view = elements[timType] ?? cards[Number(imMsgZovType)]
  if (view) return view
  if (Number(isRobot) === 1) return RobotText
  return isUnknown(chat) ? UnknownMessage : MessageText
}

/** Whether a message lies in a bubble, or is a picture or card by itself. */
export const hasBubble = ({ timType, imMsgZovType }: Shown) =>
  !unframed.includes(timType) && !cards[Number(imMsgZovType)]
