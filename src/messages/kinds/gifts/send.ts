import { CustomMessageType as Kind } from '@/base/enums'
import type { SendContext } from '@/messaging/send/context'
import { speakerRole } from '@/messaging/send/custom-data'
import { card, push, withExtra } from '@/messaging/send/draft'
import { createSender } from '@/messaging/send/sender'
import type { AppearanceGiftExtra, GiftExtra } from '.'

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
export const sendGiftMessage = createSender<
  Pick<GiftExtra, 'giftLogId' | 'gift' | 'count'> & {
    /** In groups. */
    receiverInfo?: GiftReceiver
  }
>(({ giftLogId, gift, count, group, fromRole, receiverInfo = {} }) => {
  const text = `${group ? '送出' : '送你'} [${gift.giftName}]x${count}`
  return {
    ...withExtra(Kind.GIFT_MESSAGE, {
      giftLogId,
      gift,
      count,
      type: 'gift',
      ...(group && giftReceiver(fromRole, receiverInfo)),
    }),
    element: 'Text',
    payload: { text },
    push: push(`[礼物] ${text}`),
    usageEvent: 'Send_Gift_Chat',
  }
})

export const sendAppearanceGiftMessage = createSender<Omit<AppearanceGiftExtra, 'isClaimed'>>(
  ({ giftInfo, giveItemLogId, blessings }) =>
    card(
      Kind.APPEARANCE_GIFT_MESSAGE,
      'appearance_gift',
      '',
      { giftInfo, giveItemLogId, blessings },
      '[外观礼物] 送给你一份外观礼物',
    ),
)
