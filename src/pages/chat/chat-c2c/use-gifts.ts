import { GiveType, RedPacketType } from '@/base/enums'
import { givePacket } from '@/features/red-packets/give-packet'
import { openGiftPanel, showGift, type GiftTab } from '@/features/gifts/prompts'
import type { SendContext } from '@/messaging/send/context'
import { useChatStore } from '@/stores/chat'
import type { usePartners } from './use-partners'

const ofGreetings: GiftTab[] = ['礼物', '背包']
const ofFriends: GiftTab[] = ['礼物', '红包', '羁绊', '背包']
/** Nobody gives them to a role of one's own. */
const ofOthers: GiftTab[] = ['红包', '羁绊']

/** Gifts and red packets to the other role: given first, told in the chat afterwards. */
export function useGifts(
  { partners, isSelfRoleChat }: ReturnType<typeof usePartners>,
  context: (action: string) => SendContext | undefined,
) {
  const tabs = () =>
    (partners.isFriend ? ofFriends : ofGreetings).filter(tab => !isSelfRoleChat.value || !ofOthers.includes(tab))

  function giveRedPacket() {
    if (!context('赠送')) return
    const { me, peer: role, peerUserId: userId } = partners
    const { userRoleId = '', userHeadIcon = '', userRoleName = '', pid = '' } = me
    const giver = { id: userRoleId, roleHeadIcon: userHeadIcon, roleName: userRoleName, pid }
    void givePacket(RedPacketType.SINGLE, giver, { peer: { role, userId } })
  }

  async function giveGift() {
    const to = context('赠送')
    if (!to) return
    const { me, peer: role, peerUserId: userId } = partners
    const choice = await openGiftPanel({
      occasion: { giveType: GiveType.GIVE_FRIEND, userRoleIdTo: role.userRoleId },
      chat: { ...to, roleType: useChatStore().chatReplyData.roleType },
      meRole: me,
      peer: { role, userId },
      tabOptions: tabs(),
    })
    if (!choice) return
    const { gift, giftCount: count } = choice
    await showGift({ gift, count, to: role.userRoleName })
  }

  return { giveGift, giveRedPacket }
}
