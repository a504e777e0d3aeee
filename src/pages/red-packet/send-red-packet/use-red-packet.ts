import { computed, reactive, ref, shallowRef } from 'vue'
import { chatApi } from '@/api'
import type { GroupInfo } from '@/api/records/group'
import { CurrencyType, RedPacketType } from '@/base/enums'
import { timeout } from '@/base/timing'
import type { ExclusiveReceiver } from '@/core/queries'
import { buy } from '@/features/payment/buy'
import { listen } from '@/host/events'
import { toast } from '@/host/notices'
import { page, pages, readQuery } from '@/host/pages'
import { sendRedPacketMessage } from '@/messages/kinds/red-packets/send'
import { shownByItsChat } from '@/messaging/send/unsent'
import { useChatStore } from '@/stores/chat'
import { useUserStore } from '@/stores/user'
import { emptyForm, refusalOf } from './packet-form'

const { SINGLE, GROUP_LUCKY, GROUP_EXCLUSIVE } = RedPacketType

/** In seconds: the user reads that it is sent. */
const SEEN = 0.5

/** A packet that is being filled in, paid and told of in its chat. */
export function useRedPacket() {
  const { id, query } = page('pages/red-packet/send-red-packet')
  const sender = readQuery(query.merole)
  const peer = readQuery(query.peerRole)
  const asked = Number(query.packetType ?? SINGLE)
  const groupId = asked === SINGLE ? undefined : query.sid

  const packetType = ref<number>(groupId && asked !== GROUP_EXCLUSIVE ? GROUP_LUCKY : asked)
  // An amount for everybody is not one for somebody.
  const forms = reactive({ shared: emptyForm(), exclusive: emptyForm() })
  const form = computed(() => (packetType.value === GROUP_EXCLUSIVE ? forms.exclusive : forms.shared))

  const least = ref(0)
  const group = shallowRef<GroupInfo | null>()
  chatApi.redPacketConfig().then(
    ({ data }) => (least.value = data.lowAmount),
    () => {}, // the back end refuses what is too little
  )
  if (groupId) {
    chatApi.getgroupdetails({ groupId }).then(
      ({ data }) => (group.value = data),
      () => {}, // it knows its members too
    )
  }

  const choose = (receiver: ExclusiveReceiver) => void (forms.exclusive.receiver = receiver)
  if (query.designatedUserRoleId) {
    choose({
      designatedUserRoleId: query.designatedUserRoleId,
      designatedUserRoleName: query.designatedUserRoleName ?? '',
      designatedUserRoleAvatar: query.designatedUserRoleAvatar ?? '',
      designatedUserPid: query.designatedUserPid ?? '',
      designatedUserId: query.designatedUserId ?? '',
    })
  }
  listen('selectedExclusiveMember', choose)

  function pay(bless: string) {
    const { totalAmount, totalNum, grabRedRoleLevel, receiver } = form.value
    const packet = { userRoleId: sender.id!, totalAmount: Number(totalAmount), bless }
    if (!groupId) return chatApi.redPacketSendSingle({ ...packet, toUserRoleId: peer.userRoleId! })
    if (packetType.value === GROUP_EXCLUSIVE) {
      const toUserRoleId = receiver!.designatedUserRoleId
      return chatApi.redPacketSendGroup({ ...packet, groupId, toUserRoleId, subType: GROUP_EXCLUSIVE, totalNum: 1 })
    }
    const level = grabRedRoleLevel ? { grabRedRoleLevel: Number(grabRedRoleLevel) } : {}
    return chatApi.redPacketSendGroup({ ...packet, groupId, totalNum: Number(totalNum), ...level })
  }

  /** It is paid for: should the message fail, the chat keeps it, to be sent again with the same packet. */
  function tell(redPacketId: string, bless: string) {
    const { id: userRoleId, roleHeadIcon: userHeadIcon, roleName: userRoleName, pid } = sender
    const to = groupId
      ? { toId: groupId, group: { id: groupId, groupName: group.value?.groupName ?? '' } }
      : { toId: query.peerUserId!, toRole: peer }
    sendRedPacketMessage({
      ...to,
      fromRole: { userRoleId, userHeadIcon, userRoleName, pid },
      redPacketId: String(redPacketId),
      bless,
      receiver: packetType.value === GROUP_EXCLUSIVE ? form.value.receiver : undefined,
      roleType: useChatStore().chatReplyData.roleType,
      list: shownByItsChat,
    }).catch(() => {})
  }

  const isSending = ref(false)
  async function send() {
    const refusal = refusalOf(packetType.value, form.value, { least: least.value, members: group.value?.existLimit })
    if (refusal) return toast(refusal)
    const bless = form.value.bless.trim() || '恭喜发财'
    const price = { price: Number(form.value.totalAmount), currencyType: CurrencyType.STAR }
    const purchase = await buy(price, () => pay(bless))
    if (purchase.outcome !== 'bought') return
    const { redPacketId, usableStar } = purchase.reply.data
    useUserStore().setUser({ usableStar })
    tell(redPacketId, bless)
    toast('红包发送成功')
    await timeout(SEEN)
    // The user may have left by then.
    if (pages.stack().at(-1)?.id === id) await pages.back()
  }

  return {
    ...{ sender, groupId, packetType, forms, form, least, group },
    isSending,
    async send() {
      if (isSending.value) return
      isSending.value = true
      await send().finally(() => (isSending.value = false))
    },
    chooseReceiver() {
      const senderUserId = useUserStore().user.id
      void pages.open('pages/chat/chat-choose-member', { groupId: groupId!, meRoleId: sender.id!, senderUserId })
    },
    /** Of the tabs of a group. */
    tabs: [
      { title: '拼手气红包', type: GROUP_LUCKY },
      { title: '专属红包', type: GROUP_EXCLUSIVE },
    ],
  }
}
