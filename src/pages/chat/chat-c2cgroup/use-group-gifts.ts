import { GiveType, RedPacketType } from '@/base/enums'
import { openGiftPanel, showGift, type GiftReceiver } from '@/features/gifts/prompts'
import { givePacket } from '@/features/red-packets/give-packet'
import type { SendContext } from '@/messaging/send/context'
import { speakerRole } from '@/messaging/send/custom-data'
import { useChatStore } from '@/stores/chat'
import type { GroupChat } from './use-group-chat'

interface Options {
  context(action: string): SendContext | undefined
  chooseReceiver(): Promise<GiftReceiver | undefined>
}

/** Gifts to a member and red packets for all: given first, told in the group afterwards. */
export function useGroupGifts({ group, me }: GroupChat, { context, chooseReceiver }: Options) {
  async function giveGift(receiver?: GiftReceiver) {
    const to = context('赠送')
    if (!to) return
    const choice = await openGiftPanel({
      occasion: { giveType: GiveType.GIVE_GROUP_GIFT },
      chat: { ...to, roleType: useChatStore().chatReplyData.roleType },
      meRole: speakerRole(to.fromRole),
      group: { id: group.id, receiver, chooseReceiver },
      tabOptions: ['礼物', '红包', '背包'],
    })
    if (!choice?.receiver) return
    const { gift, giftCount: count } = choice
    await showGift({ gift, count, to: choice.receiver.roleName })
  }

  function giveRedPacket() {
    if (!context('赠送') || !me.value) return
    const { userroleid: id, avatar: roleHeadIcon, userrolename: roleName, userpid: pid } = me.value
    void givePacket(RedPacketType.GROUP_LUCKY, { id, roleHeadIcon, roleName, pid }, { group })
  }

  return { giveGift, giveRedPacket }
}
